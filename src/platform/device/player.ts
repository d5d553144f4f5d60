// Plays one sound at a time: voice messages and music. A new one ends the one before.
import { DeviceError } from './outcome'
import { attempt } from './played'

export interface Playing {
  /** Resolves at its end, when it is stopped and when another sound takes its place. Rejects when it can't be played. */
  over: Promise<void>
  stop: () => void
}

let current: Playing | undefined

function run(address: string, loop: boolean, onStop: (stop: () => void) => void) {
  return new Promise<void>((resolve, reject) => {
    const audio = Object.assign(new Audio(address), { loop })
    const play = () =>
      audio.play().catch((error: Error) => {
        // Before the first touch browsers refuse to play; then the touch starts it.
        if (error.name === 'NotAllowedError') addEventListener('pointerdown', play, { once: true })
        else fail()
      })
    const fail = () => reject(new DeviceError('failed', '声音无法播放', audio.error))
    audio.onended = () => resolve()
    audio.onerror = fail
    onStop(() => {
      removeEventListener('pointerdown', play)
      audio.pause()
      resolve()
    })
    void play()
  })
}

export function playSound(address: string, { loop = false } = {}): Playing {
  current?.stop()
  let stop = () => {}
  const over = attempt('playSound', () =>
    run(address, loop, (stopAudio) => {
      stop = stopAudio
    }),
  )
  // A failure of music needs no message.
  over.catch(() => {})
  current = { over, stop: () => stop() }
  return current
}

/** Silence, before something is recorded for example. */
export const stopSound = () => current?.stop()
