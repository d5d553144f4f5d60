// Other apps answer whoever comes back by their own button. By the phone's keys people come back without an answer, or with a late one.
import { onBackground, onForeground } from '../foreground'
import { DeviceError } from './outcome'

/** Nobody knows how it has ended. */
export class Silence extends DeviceError {
  constructor(
    /** The answer, should it still come. */
    readonly late: Promise<unknown>,
  ) {
    super('cancelled')
  }
}

const answerMs = 3000

/** Waits for the answer of an app that has been opened, but not for one that has said nothing once its user is back for good. */
export async function unlessSilent<Result>(asked: Promise<Result>) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let stops: (() => void)[] = []
  const silence = new Promise<never>((_, reject) => {
    const giveUp = () => reject(new Silence(asked))
    stops = [
      onForeground(() => {
        timer = setTimeout(giveUp, answerMs)
      }),
      onBackground(() => clearTimeout(timer)),
    ]
  })
  try {
    return await Promise.race([asked, silence])
  } finally {
    clearTimeout(timer)
    stops.forEach((stop) => stop())
  }
}
