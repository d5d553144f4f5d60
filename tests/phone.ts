// A phone for the app to run on: the far side of Capacitor's bridge. It writes down what the app asks of the plugins, answers as they
// do when all goes well, and lets something happen to them. Import it before anything of the app, which looks once what it runs on.
import { beforeEach, vi } from 'vitest'

type Answer = (options: Record<string, unknown>) => unknown

/** By plugin and method. Whatever stands here not, the app is refused as on a phone without the plugin. */
const usual = {
  AppLauncher: { openUrl: () => ({ completed: true }) },
  App: { getInfo: () => ({ version: '1.2.0' }), getLaunchUrl: () => undefined },
  Camera: { checkPermissions: () => ({ camera: 'granted' }), requestPermissions: () => ({ camera: 'granted' }) },
  CapacitorHttp: { request: () => ({ status: 200, data: '' }) },
  CapacitorWechat: {
    initialize: () => {},
    isInstalled: () => ({ installed: true }),
    auth: () => ({ code: 'code' }),
    sendPaymentRequest: () => {},
  },
  FilePicker: { pickVideos: () => ({ files: [] }) },
  FileTransfer: { downloadFile: ({ path }) => ({ path }) },
  Filesystem: {
    getUri: ({ path }) => ({ uri: `file:///${String(path)}` }),
    writeFile: () => {},
    appendFile: () => {},
    deleteFile: () => {},
  },
  InAppBrowser: {
    openWebView: () => ({ id: 'view' }),
    executeScript: () => {},
    hide: () => {},
    show: () => {},
    close: () => {},
  },
  LiveUpdate: { ready: () => ({}) },
  Media: { getAlbums: () => ({ albums: [{ name: 'Quvaro', identifier: 'ours' }] }), savePhoto: () => ({}) },
  NativeSettings: { open: () => {} },
  Network: { getStatus: () => ({ connected: true, connectionType: 'wifi' }) },
  Preferences: { keys: () => ({ keys: [] }), get: () => ({ value: null }), set: () => {}, remove: () => {} },
  PushNotifications: { checkPermissions: () => ({ receive: 'granted' }), register: () => {} },
  SystemBars: { setStyle: () => {} },
} satisfies Record<string, Record<string, Answer>>

type Plugins = typeof usual
type Call = { [Plugin in keyof Plugins]: `${Plugin}.${string & keyof Plugins[Plugin]}` }[keyof Plugins]

const answers = new Map<string, Answer>()
let calls: { call: Call; options: Record<string, unknown> }[] = []
const listeners = new Map<string, { event: string; tell: (detail: unknown) => void }>()

/** What crosses the bridge is JSON. */
const cross = (value: unknown): never =>
  value === undefined ? (undefined as never) : (JSON.parse(JSON.stringify(value)) as never)

async function ask(plugin: string, method: string, options: Record<string, unknown> = {}) {
  const call = `${plugin}.${method}` as Call
  calls.push({ call, options: cross(options) })
  return cross(await answers.get(call)!(options))
}

let count = 0
function listen(
  plugin: string,
  method: string,
  { eventName, callbackId }: Record<string, string>,
  tell: (detail: unknown) => void,
) {
  if (method === 'removeListener') return void listeners.delete(callbackId!)
  const id = String(++count)
  listeners.set(id, { event: `${plugin}.${eventName}`, tell })
  return Promise.resolve(id)
}

Object.assign(globalThis, {
  androidBridge: {},
  Capacitor: {
    isNativePlatform: () => true,
    getPlatform: () => 'android',
    convertFileSrc: (path: string) => path,
    PluginHeaders: Object.entries(usual).map(([name, methods]) => ({
      name,
      methods: [
        ...Object.keys(methods).map((method) => ({ name: method, rtype: 'promise' })),
        { name: 'addListener', rtype: 'callback' },
        { name: 'removeListener' },
      ],
    })),
    nativePromise: ask,
    nativeCallback: listen,
  },
})

beforeEach(() => {
  calls = []
  for (const [plugin, methods] of Object.entries(usual)) {
    for (const [method, answer] of Object.entries(methods)) answers.set(`${plugin}.${method}`, answer)
  }
})

export const phone = {
  /** Until the end of the test. It may reject, as plugins do. */
  answer: (call: Call, answer: Answer) => void answers.set(call, answer),
  /** The options of each such call so far. */
  asked: (call: Call) => calls.filter((one) => one.call === call).map(({ options }) => options),
  waitForCall: (call: Call) =>
    vi.waitFor(() => {
      const options = phone.asked(call).at(-1)
      if (!options) throw new Error(`the app has not asked for ${call}`)
      return options
    }),
  /** An event of a plugin, such as `InAppBrowser.pageLoadError`. */
  happen(event: string, detail: object = {}) {
    for (const listener of [...listeners.values()]) if (listener.event === event) listener.tell(cross(detail))
  },
}
