// The game's music. It plays while the page shows, until the player switches it off, for good.
import { computed, ref, watch } from 'vue'
import { resolveImageUrl } from '@/infrastructure/utils/images'
import { playSound, type Playing } from '@/platform/device/player'
import { storage } from '@/platform/storage'
import { useShown } from '@/views/page/timing'

declare module '@/platform/storage' {
  interface StorageValues {
    /** True when the player has switched the treasure game's music off. */
    is_play_sound: boolean
  }
}

/** It rests while something else is to be heard. */
export function useMusic(rests: () => boolean) {
  const wanted = ref(!storage.get('is_play_sound'))
  const shown = useShown()
  const on = computed(() => wanted.value && shown.value && !rests())
  let playing: Playing | undefined
  watch(
    on,
    (starts) => {
      playing?.stop()
      playing = starts ? playSound(resolveImageUrl('/images/video/treasure.mp3'), { loop: true }) : undefined
    },
    { flush: 'sync' },
  )

  return {
    on,
    toggle() {
      wanted.value = !on.value
      storage.set('is_play_sound', !wanted.value)
    },
  }
}
