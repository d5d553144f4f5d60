// Videos and sounds stop with their page, whatever has started them.
import { onMounted, type Ref } from 'vue'
import { stopSound } from '@/platform/device/player'
import type { Life } from '@/platform/pages'

export function useSilence(frame: Ref<HTMLElement | undefined>, life: Life) {
  function silence() {
    frame.value?.querySelectorAll<HTMLMediaElement>('video, audio').forEach((player) => player.pause())
    stopSound()
  }
  /** A video can arrive, or have loaded, only after the page was left. */
  function started({ target }: Event) {
    if (!life.shown) (target as HTMLMediaElement).pause()
  }
  onMounted(() => {
    life.hooks.hide.add(silence)
    // These events don't bubble.
    frame.value!.addEventListener('play', started, { capture: true })
  })
}
