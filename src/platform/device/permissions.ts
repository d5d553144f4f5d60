// What the user lets the app do. The system asks by itself when a facility is first used; this is for asking earlier.
import { dialog } from '@/platform/ui'
import { holdForeground } from '../foreground'
import { DeviceError } from './outcome'
import { attempt } from './played'
import { system } from './system'

/** Choosing from the album and dialling need none on today's phones. */
export type Permission = 'location' | 'camera' | 'microphone'

/** 1 granted; 0 not granted, the system can ask (again); -1 refused for good, only the system's settings can change it. */
export type PermissionState = 1 | 0 | -1

const states: Record<string, PermissionState> = { granted: 1, limited: 1, denied: -1 }

async function microphone(ask: boolean): Promise<string> {
  const { VoiceRecorder } = await import('@independo/capacitor-voice-recorder')
  const { value } = ask
    ? await VoiceRecorder.requestAudioRecordingPermission()
    : await VoiceRecorder.hasAudioRecordingPermission()
  if (value) return 'granted'
  // An iPhone asks only once.
  if (system.name === 'ios') return ask ? 'denied' : 'prompt'
  const every = VoiceRecorder as unknown as { checkPermissions: () => Promise<Record<string, string>> }
  return Object.values(await every.checkPermissions())[0] ?? 'prompt'
}

/** A rough place will do. Android's users can allow that alone, and would be asked for more each time. */
async function place(ask: boolean) {
  const { Geolocation } = await import('@capacitor/geolocation')
  const { coarseLocation } = await Geolocation.checkPermissions()
  return ask && coarseLocation !== 'granted' ? (await Geolocation.requestPermissions()).coarseLocation : coarseLocation
}

async function onPhone(permission: Permission, ask: boolean): Promise<string> {
  if (permission === 'microphone') return microphone(ask)
  if (permission === 'camera') {
    const { Camera } = await import('@capacitor/camera')
    return (ask ? await Camera.requestPermissions({ permissions: ['camera'] }) : await Camera.checkPermissions()).camera
  }
  // With the phone's location switched off it can't say.
  return place(ask).catch(() => 'prompt')
}

/** Only the microphone is a browser's business: it asks for the place by itself, and the chooser of files needs no leave. */
async function inBrowser(permission: Permission, ask: boolean): Promise<string> {
  if (permission !== 'microphone' || !navigator.mediaDevices) return 'granted'
  if (!ask)
    return navigator.permissions.query({ name: 'microphone' as PermissionName }).then(
      ({ state }) => state,
      () => 'prompt',
    )
  return navigator.mediaDevices.getUserMedia({ audio: true }).then(
    (stream) => {
      for (const track of stream.getTracks()) track.stop()
      return 'granted'
    },
    (error: Error) => (error.name === 'NotAllowedError' ? 'denied' : 'prompt'),
  )
}

let last: Promise<unknown> = Promise.resolve()

/** For whatever makes the system ask: Android drops a question that comes while another one is open. */
export function inTurn<Answer>(ask: () => Promise<Answer>) {
  const answer = last.then(() => holdForeground(ask()))
  last = answer.catch(() => {})
  return answer
}

async function stateOf(permission: Permission, ask: boolean): Promise<PermissionState> {
  const look = () => (system.native ? onPhone(permission, ask) : inBrowser(permission, ask))
  return states[await (system.native && ask ? inTurn(look) : look())] ?? 0
}

/** Asks the user, unless they have answered for good. */
export const askPermission = (permission: Permission) => attempt('askPermission', () => stateOf(permission, true))

/** Unasked for: whoever has said no is asked again only when they need it. The second no is for good on Android. */
export const askPermissionOnce = (permission: Permission) =>
  attempt('askPermission', async () => {
    if (system.native && (await onPhone(permission, false)) === 'prompt-with-rationale') return 0
    return stateOf(permission, true)
  })

let askForCamera = () => askPermission('camera')
/** Lets the app explain the camera permission in words of its own. */
export const askForCameraBy = (way: typeof askForCamera) => {
  askForCamera = way
}

/** Asks for the camera before it opens. Without the permission it rejects like a choice that was cancelled. */
export async function needCamera() {
  if ((await askForCamera()) !== 1) throw new DeviceError('cancelled')
}

/** Reads the state without asking the user. */
export const permissionState = (permission: Permission) => attempt('permissionState', () => stateOf(permission, false))

/** Opens the system's settings of this app, or on Android those of the location service. True when the user has been led there. */
export async function openSettings(page: 'app' | 'location' = 'app') {
  if (!system.native) {
    await dialog({
      title: '手机会打开系统设置',
      content: page === 'app' ? '应用信息：Quvaro' : '定位服务',
      showCancel: false,
    })
    return false
  }
  const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings')
  await NativeSettings.open({
    optionAndroid: page === 'app' ? AndroidSettings.ApplicationDetails : AndroidSettings.Location,
    optionIOS: IOSSettings.App,
  })
  return true
}

/** For whoever has refused for good: then the system doesn't ask any more. */
export async function offerSettings(content = '操作权限已被拒绝，请手动前往设置') {
  if (await dialog({ title: '提示', content, confirmText: '立即设置' })) await openSettings()
}
