// What Capacitor's plugins answer, as their own sources have it, on an Android phone or an iPhone.
import project from '../phones.yaml?raw'

export type Options = Record<string, unknown>
export type Answer = (options: Options) => unknown

/** What the project has to declare before the system asks its user: for Android, for iPhones. */
const declarations = {
  album: ['', 'NSPhotoLibraryAddUsageDescription'],
  camera: ['permission.CAMERA"', 'NSCameraUsageDescription'],
  location: ['permission.ACCESS_COARSE_LOCATION"', 'NSLocationWhenInUseUsageDescription'],
  /** Android's user may allow "大致位置" alone. */
  preciseLocation: ['permission.ACCESS_FINE_LOCATION"', ''],
  microphone: ['permission.RECORD_AUDIO"', 'NSMicrophoneUsageDescription'],
  notifications: ['permission.POST_NOTIFICATIONS"', ''],
}
type Permission = keyof typeof declarations

export const user = {
  /** What they have allowed the app. */
  allowed: {} as Record<Permission, 'prompt' | 'prompt-with-rationale' | 'granted' | 'denied'>,
  /** What the system has asked them by now. */
  questions: [] as string[],
  /** What they say to that, at once or after a while. */
  agrees: (_question: string): boolean | Promise<boolean> => true,
  /** Resolves when they are back from another app. */
  isBack: (): Promise<void> => new Promise((resolve) => returns.push(resolve)),
}
export const returns: (() => void)[] = []

/** What the app has written and not deleted: the content in base64, by its address. */
export const files = new Map<string, string>()
const preferences = new Map<unknown, unknown>()
const bundles = new Set<unknown>()
let asking = false
let recording = false

export interface System {
  name: 'android' | 'ios'
}
let system: System

/** Everything is allowed already. */
export function renewPhone(on: System) {
  system = on
  Object.assign(user, { questions: [], agrees: () => true })
  for (const permission of Object.keys(declarations)) user.allowed[permission as Permission] = 'granted'
  returns.length = 0
  for (const store of [files, preferences, bundles]) store.clear()
  asking = recording = false
}

const isIphone = () => system.name === 'ios'

function fail(message: string, code?: string): never {
  throw Object.assign(new Error(message), { code })
}

/** Has the system ask the user, unless they have answered for good. */
async function request(permission: Permission, question: string = permission) {
  const { allowed, questions } = user
  const declaration = declarations[permission][isIphone() ? 1 : 0]!
  if (!project.includes(declaration)) fail(`Missing the following permissions in AndroidManifest.xml: ${declaration}`)
  // Android drops a question that comes while another one is open.
  if (/granted|denied/.test(allowed[permission]) || (asking && !isIphone())) return allowed[permission]
  questions.push(question)
  asking = true
  const agrees = await user.agrees(question)
  asking = false
  // Android asks a second time.
  const refused = isIphone() || allowed[permission] !== 'prompt' ? 'denied' : 'prompt-with-rationale'
  return (allowed[permission] = agrees ? 'granted' : refused)
}

function place() {
  const { location, preciseLocation } = user.allowed
  return { coarseLocation: location, location: location === 'granted' && !isIphone() ? preciseLocation : location }
}

async function requestPlace(precise: unknown) {
  const { allowed } = user
  const wasAllowed = allowed.location === 'granted'
  if ((await request('location')) === 'granted' && precise && !isIphone()) {
    if (wasAllowed) await request('preciseLocation')
    // The first question offers both.
    else if (allowed.preciseLocation === 'prompt') allowed.preciseLocation = 'granted'
  }
  return place()
}

async function intoAlbum({ albumIdentifier }: Options) {
  if (!isIphone()) return albumIdentifier ? {} : fail('Album identifier required', 'argumentError')
  return (await request('album')) === 'granted' ? {} : fail('Access to photos not allowed by user', 'accessDenied')
}

const addressOf = ({ path, directory }: Options) =>
  String(path).startsWith('file:') ? String(path) : `file:///${String(directory)}/${String(path)}`

function keep(file: Options) {
  files.set(addressOf(file), String(file.data ?? ''))
  return { uri: addressOf(file), path: addressOf(file) }
}

/** By plugin and method. Whatever stands here not, the app is refused as on a phone without the plugin. */
export const plugins = {
  // A kit of the phone project's own. Like WeChat it may say nothing.
  Alipay: { pay: () => ({ resultStatus: '9000' }) },
  App: {
    getInfo: () => ({ version: '1.2.0' }),
    minimizeApp: () => isIphone() && fail('not implemented on ios'),
  },
  AppLauncher: {
    // Apps that the project doesn't name are hidden from it.
    canOpenUrl: ({ url }) => ({ value: project.includes(String(url).replace(/:.*/, '')) }),
    openUrl: ({ url }) => (isIphone() && /[^!-~]/.test(String(url)) ? fail('Invalid URL') : { completed: true }),
  },
  Badge: {
    checkPermissions: () => ({ display: isIphone() ? user.allowed.notifications : 'granted' }),
    // Whoever answers this is never asked for alerts and sounds.
    set: async () => void (isIphone() && (await request('notifications', 'number on the icon'))),
  },
  Camera: {
    checkPermissions: () => ({ camera: user.allowed.camera }),
    requestPermissions: async () => ({ camera: await request('camera') }),
  },
  CapacitorBarcodeScanner: {
    scanBarcode: async () =>
      (await request('camera')) === 'granted'
        ? { ScanResult: 'code', format: 0 }
        : fail('Couldn’t scan because camera access wasn’t provided. Check your camera permissions and try again.'),
  },
  CapacitorHttp: { request: () => ({ status: 200, data: '' }) },
  CapacitorWechat: {
    initialize: ({ universalLink }) => isIphone() && !universalLink && fail('universalLink is required for iOS.'),
    isInstalled: () => ({ installed: true }),
    // None of these answers when the user stays there, or comes back by the phone's own keys.
    auth: () => ({ code: 'code' }),
    share: () => {},
    sendPaymentRequest: () => {},
    openMiniProgram: () => ({}),
  },
  Clipboard: { write: () => {} },
  // An iPhone answers when the file is closed.
  FileOpener: { open: () => {} },
  FilePicker: { pickImages: () => fail('pickFiles canceled.'), pickVideos: () => fail('pickFiles canceled.') },
  Filesystem: {
    getUri: (file) => ({ uri: addressOf(file) }),
    writeFile: keep,
    appendFile: (file) => void keep({ ...file, data: files.get(addressOf(file))! + String(file.data) }),
    downloadFile: keep,
    deleteFile: (file) => files.delete(addressOf(file)) || fail("'deleteFile' failed because file does not exist."),
  },
  Geolocation: {
    checkPermissions: place,
    requestPermissions: () => requestPlace(true),
    getCurrentPosition: async ({ enableHighAccuracy }) =>
      (await requestPlace(enableHighAccuracy)).coarseLocation === 'granted'
        ? { coords: { latitude: 22.5409, longitude: 113.9497 } }
        : fail('Location permission request was denied.', 'OS-PLUG-GLOC-0003'),
  },
  Haptics: { impact: () => {}, vibrate: () => {} },
  InAppBrowser: {
    open: () => {},
    openWebView: () => ({ id: 'view' }),
    executeScript: () => {},
    hide: () => {},
    show: () => {},
    close: () => {},
    clearAllCookies: () => {},
  },
  LiveUpdate: {
    ready: () => ({}),
    getBlockedBundles: () => ({ bundleIds: [] }),
    getDownloadedBundles: () => ({ bundleIds: [...bundles] }),
    downloadBundle: ({ bundleId }) =>
      void (bundles.has(bundleId) ? fail('bundle already exists.') : bundles.add(bundleId)),
    setNextBundle: ({ bundleId }) => bundles.has(bundleId) || fail('bundle not found.'),
    reload: () => {},
  },
  LocalNotifications: {
    checkPermissions: () => ({ display: user.allowed.notifications }),
    requestPermissions: async () => ({
      display: (await request('notifications')) === 'granted' ? 'granted' : 'denied',
    }),
    async schedule({ notifications }) {
      if ((await request('notifications')) !== 'granted' && !isIphone())
        fail('Notifications are not enabled on this device.', 'OS-PLUG-LNOT-0005')
      // Since Android 14 a new app may not set them: the user is led to that page of the settings, even for what has not to wait.
      const exact = (notifications as Options[]).some(({ isExactNotification = true }) => isExactNotification)
      if (exact && !isIphone()) user.questions.push('exact alarms')
    },
  },
  Media: {
    getAlbums: () => ({ albums: [{ name: 'Quvaro', identifier: 'ours' }] }),
    createAlbum: () => fail('Album already exists', 'filesystemError'),
    savePhoto: intoAlbum,
    saveVideo: intoAlbum,
  },
  // Android answers when the user is back.
  NativeSettings: { open: () => (isIphone() ? { status: true } : user.isBack().then(() => ({ status: true }))) },
  Network: { getStatus: () => ({ connected: true, connectionType: 'wifi' }) },
  Preferences: {
    keys: () => ({ keys: [...preferences.keys()] }),
    get: ({ key }) => ({ value: preferences.get(key) ?? null }),
    set: ({ key, value }) => void preferences.set(key, value),
    remove: ({ key }) => void preferences.delete(key),
  },
  PushNotifications: {
    // The address comes as an event, or never where Google's services are missing.
    register: () => {},
  },
  ScreenOrientation: { lock: () => {} },
  SystemBars: { setStyle: () => {} },
  VoiceRecorder: {
    checkPermissions: () =>
      isIphone() ? fail('not implemented on ios') : { 'voice recording': user.allowed.microphone },
    hasAudioRecordingPermission: () => ({ value: user.allowed.microphone === 'granted' }),
    requestAudioRecordingPermission: async () => ({ value: (await request('microphone')) === 'granted' }),
    startRecording() {
      if (user.allowed.microphone !== 'granted') fail('MISSING_PERMISSION')
      if (recording) fail('ALREADY_RECORDING')
      recording = true
      return { value: true }
    },
    stopRecording() {
      if (!recording) fail('RECORDING_HAS_NOT_STARTED')
      recording = false
      return { value: { recordDataBase64: 'AAAA', msDuration: 2000, mimeType: isIphone() ? 'audio/mp4' : 'audio/aac' } }
    },
  },
} satisfies Record<string, Record<string, Answer>>
