// Half a minute with videos is worth gold coins, for the video that is on the screen by then.
import { onBeforeUnmount } from 'vue'
import type { Post } from '@/api/shared'
import { reportTask } from '@/infrastructure/utils/task-reward'
import { onEnter, onHide } from '@/platform/pages'

const enoughMs = 30_000

/** Whoever leaves earlier has to begin anew; with `once` the visit then counts no more. */
export function useWatched(current: () => Post | undefined, { once = false } = {}) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let visited = false
  const stop = () => clearTimeout(timer)
  onEnter(() => {
    if (once && visited) return
    visited = true
    stop()
    timer = setTimeout(() => {
      const video = current()
      if (video) void reportTask('task_browse_video', String(video.id))
    }, enoughMs)
  })
  onHide(stop)
  onBeforeUnmount(stop)
}
