// Tells when the whole app leaves the front and when it comes back. A picker, a scanner or a permission dialog of the system
// covers the app too, but only for a moment and at the app's own wish: whoever opens one holds the foreground meanwhile.
import { DeviceError } from './device/outcome'
import { system } from './device/system'

type Handler = () => void
const handlers = { front: new Set<Handler>(), back: new Set<Handler>() }

/** An answer can arrive a little before the app is visible again. */
const returnMs = 1000

let visible = true
let told = true
let holds = 0

function tell() {
  if (visible === told || (!visible && holds)) return
  told = visible
  for (const handler of [...handlers[visible ? 'front' : 'back']]) handler()
}

function change(now: boolean) {
  visible = now
  tell()
}

/** While this promise is open, being covered counts as staying in front. Gives back the promise's own outcome. */
export async function holdForeground<Result>(covered: Promise<Result>) {
  holds += 1
  try {
    return await covered
  } finally {
    setTimeout(() => {
      holds -= 1
      tell()
    }, returnMs)
  }
}

/** How long a screen of the system may take to come. */
const comingMs = 3000
let opened = -Infinity

/**
 * For album, camera and scanner. A second tap, while the screen is on its way, would open another one, and their plugins answer only one
 * of the two: the other would count as open for ever.
 */
export async function openOnce<Result>(open: () => Promise<Result>) {
  if (performance.now() - opened < comingMs) throw new DeviceError('cancelled')
  opened = performance.now()
  try {
    return await open()
  } finally {
    opened = -Infinity
  }
}

function subscribe(handler: Handler, all: Set<Handler>) {
  all.add(handler)
  return () => void all.delete(handler)
}

/** The returned function ends the subscription. */
export const onForeground = (handler: Handler) => subscribe(handler, handlers.front)
export const onBackground = (handler: Handler) => subscribe(handler, handlers.back)

export const isInFront = () => told

/** Resolves when the app is in front: at once, or when it comes back. */
export const inFront = () =>
  new Promise<void>((resolve) => {
    if (told) return resolve()
    const stop = onForeground(() => {
      stop()
      resolve()
    })
  })

document.addEventListener('visibilitychange', () => change(document.visibilityState === 'visible'))

if (system.native) {
  void import('@capacitor/app').then(({ App }) => {
    if (system.name === 'ios') {
      // On iOS `appStateChange` also comes with every alert.
      App.addListener('pause', () => change(false))
      App.addListener('resume', () => change(true))
    } else {
      // On Android `pause` also comes with every dialog.
      App.addListener('appStateChange', ({ isActive }) => change(isActive))
    }
  })
}
