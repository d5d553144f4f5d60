// Feels how the phone moves, and makes it shake by itself.
import { onPlayed } from './played'
import { system } from './system'

/** Acceleration along the phone's axes in m/s², gravity included: about 9.8 in all while it lies still. */
export interface Reading {
  x: number
  y: number
  z: number
}

type AskingEvent = typeof DeviceMotionEvent & { requestPermission?: () => Promise<string> }

/** The returned function ends it. A phone without the sensor stays silent. */
export function watchMotion(handler: (reading: Reading) => void) {
  const listen = ({ accelerationIncludingGravity: now }: DeviceMotionEvent) => {
    if (now?.x != null && now.y != null && now.z != null) handler({ x: now.x, y: now.y, z: now.z })
  }
  // An iPhone asks its user first, and only after a touch.
  const ask = () =>
    void (globalThis.DeviceMotionEvent as AskingEvent | undefined)?.requestPermission?.().catch(() => {})
  const stopPlay = onPlayed('motion', handler)
  addEventListener('devicemotion', listen)
  addEventListener('click', ask, { once: true })
  return () => {
    stopPlay()
    removeEventListener('devicemotion', listen)
    removeEventListener('click', ask)
  }
}

/** A short buzz answers a touch, a long one calls for attention. */
export async function vibrate(how: 'short' | 'long' = 'short') {
  const duration = how === 'short' ? 15 : 400
  if (!system.native) return void navigator.vibrate?.(duration)
  const { Haptics } = await import('@capacitor/haptics')
  await (how === 'short' ? Haptics.impact() : Haptics.vibrate({ duration }))
}
