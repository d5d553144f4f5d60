// Browsers refuse sound before the first touch. Until then videos play without it.
import { ref } from 'vue'

export const isMuted = ref(false)

export async function startVideo(video: HTMLVideoElement) {
  try {
    await video.play()
  } catch (error) {
    // Otherwise it was paused again before it began, or it can't be loaded, which it tells itself.
    if ((error as Error).name !== 'NotAllowedError' || isMuted.value) return
    isMuted.value = true
    addEventListener(
      'click',
      () => {
        isMuted.value = false
      },
      { once: true, capture: true },
    )
    video.muted = true
    await startVideo(video)
  }
}
