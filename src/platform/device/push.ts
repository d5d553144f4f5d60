// Messages that the server pushes, notifications of the app's own, and the number on its icon.
import { dialog } from '@/platform/ui'
import { storage } from '../storage'
import { DeviceError } from './outcome'
import { inTurn } from './permissions'
import { attempt, onPlayed, play } from './played'
import { hasPlugin, system } from './system'

export interface Notification {
  title: string
  content: string
  payload: Record<string, unknown>
}

export interface PushMessage extends Notification {
  /** `receive` while the app is in front; `click` when the user taps a notification, pushed or the app's own. */
  type: 'receive' | 'click'
}

/** Pushed values are texts; records among them come as JSON. */
const toPayload = (data: Record<string, unknown> = {}) =>
  Object.fromEntries(
    Object.entries(data).map(([key, value]) => {
      try {
        return [key, typeof value === 'string' && /^[[{]/.test(value) ? JSON.parse(value) : value]
      } catch {
        return [key, value]
      }
    }),
  )

/** For the whole run of the app. A tap that has started it is told as well. */
export async function onPush(handler: (message: PushMessage) => void) {
  onPlayed('push', handler)
  if (!system.native || !hasPlugin('PushNotifications')) return
  const [{ PushNotifications }, { LocalNotifications }] = await Promise.all([
    import('@capacitor/push-notifications'),
    import('@capacitor/local-notifications'),
  ])
  const pushed = (
    type: PushMessage['type'],
    { title = '', body = '', data }: { title?: string; body?: string; data?: Record<string, unknown> },
  ) => handler({ type, title, content: body, payload: toPayload(data) })
  await Promise.all([
    PushNotifications.addListener('pushNotificationReceived', (message) => pushed('receive', message)),
    PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
      pushed('click', notification),
    ),
    LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) =>
      pushed('click', { ...notification, data: notification.extra }),
    ),
  ])
}

/** Who has said no isn't asked again. An iPhone asks once only, for the number on the icon too. */
async function mayNotify() {
  const { LocalNotifications } = await import('@capacitor/local-notifications')
  const { display } = await LocalNotifications.checkPermissions()
  return (
    (display === 'prompt' ? await inTurn(() => LocalNotifications.requestPermissions()) : { display }).display ===
    'granted'
  )
}

/** It changes when a phone is restored or its system renewed. */
let address: string | undefined
let listening: Promise<unknown> | undefined
let heard = (_failure?: DeviceError) => {}

async function register() {
  if (!hasPlugin('PushNotifications')) throw new DeviceError('missing')
  const { PushNotifications } = await import('@capacitor/push-notifications')
  await mayNotify()
  await (listening ??= Promise.all([
    PushNotifications.addListener('registration', ({ value }) => {
      address = value
      heard()
    }),
    PushNotifications.addListener('registrationError', ({ error }) =>
      heard(new DeviceError('failed', undefined, error)),
    ),
  ]))
  return new Promise<void>((resolve, reject) => {
    heard = (failure) => (failure ? reject(failure) : resolve())
    PushNotifications.register().catch(reject)
  })
}

let registered: Promise<void> | undefined

/** What the server addresses this phone by. */
export const pushClientId = () =>
  attempt('pushClientId', async () => {
    if (system.native) {
      await (registered ??= register().catch((error) => {
        registered = undefined
        throw error
      }))
      return address!
    }
    const phone = storage.get('played_phone')
    const pushId = phone?.pushId ?? `browser-${Math.random().toString(36).slice(2)}`
    storage.set('played_phone', { ...phone, pushId })
    return pushId
  })

/** New at each start, or a notification would take the place of an older one that is still unread. */
let nextId = Math.floor(Date.now() / 1000) % 2 ** 31

/** Shows a notification. A tap on it comes back as a `click` with the same payload. */
export const notify = (notification: Notification) =>
  attempt('notify', async () => {
    const { title, content, payload } = notification
    if (system.native) {
      if (!(await mayNotify())) throw new DeviceError('refused')
      const { LocalNotifications } = await import('@capacitor/local-notifications')
      // Otherwise Android leads its user to the settings for exact alarms.
      const now = { isExactNotification: false }
      await LocalNotifications.schedule({
        notifications: [{ id: nextId++, title, body: content, extra: payload, ...now }],
      })
      return
    }
    void dialog({ title, content, confirmText: '查看', cancelText: '忽略' }, null).then((opened) => {
      if (opened) play('push', { type: 'click', ...notification })
    })
  })

/** The number on the app's icon; 0 takes it away. */
export async function setBadge(count: number) {
  if (!system.native) return void navigator.setAppBadge?.(count).catch(() => {})
  const { Badge } = await import('@capawesome/capacitor-badge')
  // An iPhone would ask its user for this alone, and never again: messages would come without a word and a sound.
  if (system.name === 'ios' && (await Badge.checkPermissions()).display !== 'granted') return
  await Badge.set({ count })
}
