// The game's music. It plays while the page shows, until the player switches it off, for good.
import { ref, watch } from 'vue'
import { resolveImageUrl } from '@/infrastructure/utils/images'
import { playSound, type Playing } from '@/platform/device/player'
import { onHide, onShow } from '@/platform/pages'
import { storage } from '@/platform/storage'

declare module '@/platform/storage' {
  interface StorageValues {
    /** True when the player has switched the treasure game's music off. */
    is_play_sound: boolean
  }
}

/** It rests while something else is to be heard. */
export function useMusic(rests: () => boolean) {
  const on = ref(false)
  let playing: Playing | undefined

  function play(wanted: boolean) {
    playing?.stop()
    playing = wanted ? playSound(resolveImageUrl('/images/video/treasure.mp3'), { loop: true }) : undefined
    on.value = wanted
  }
  onShow(() => { if (!storage.get('is_play_sound')) play(true) })
  onHide(() => play(false))

  let paused = false
  watch(rests, (quiet) => {
    if (quiet) paused = on.value
    if (paused) play(!quiet)
  })

  return {
    on,
    toggle() {
      play(!on.value)
      storage.set('is_play_sound', !on.value)
    },
  }
}
