// When an advert comes in between: at every fifth video, ten times at most until a day has gone by without one.
import { storage } from '@/platform/storage'

declare module '@/platform/storage' {
  interface StorageValues {
    /** Adverts shown among the videos, and when the last of them was. */
    'draw-ad': { value: number; timestamp: number }
  }
}

const day = 86_400_000

/** Tells whether an advert comes now, and counts it. */
export function takeAdvert(at: number) {
  const last = storage.get('draw-ad')
  const shown = last && Date.now() - last.timestamp <= day ? last.value : 0
  if (at % 5 || shown >= 10) return false
  storage.set('draw-ad', { value: shown + 1, timestamp: Date.now() })
  return true
}
