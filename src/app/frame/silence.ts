// Videos and sounds stop with their page, whatever has started them. Those that nobody could start again go on when it shows.
import { onMounted, type Ref } from 'vue'
import { stopSound } from '@/platform/device/player'
import type { Life } from '@/platform/pages'

export function useSilence(frame: Ref<HTMLElement | null>, life: Life) {
  let stopped: HTMLMediaElement[] = []
  function silence() {
    const players = [...frame.value!.querySelectorAll<HTMLMediaElement>('video, audio')]
    stopped = players.filter(({ paused, controls }) => !paused && !controls)
    for (const player of players) player.pause()
    stopSound()
  }
  function goOn() {
    for (const player of stopped) if (player.isConnected) player.play().catch(() => {})
  }
  /** A video can arrive, or have loaded, only after the page was left. */
  function started({ target }: Event) {
    if (!life.shown) (target as HTMLMediaElement).pause()
  }
  onMounted(() => {
    life.hooks.hide.add(silence)
    life.hooks.enter.add(goOn)
    // These events don't bubble.
    frame.value!.addEventListener('play', started, { capture: true })
  })
}
