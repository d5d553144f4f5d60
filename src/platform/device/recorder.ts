// Records the user's voice.
import { attempt } from './played'
import { DeviceError, toDeviceError } from './outcome'
import { system } from './system'

export interface Recording {
  /** Ends it; the sound follows. */
  stop: () => void
  /** Ends it and drops the sound. */
  cancel: () => void
  /** Settles after the end, by `stop` or by the limit. Rejects when it was cancelled. */
  sound: Promise<Blob>
}

type Finish = () => Promise<Blob>

const longestMs = 60_000

/** In AAC, which phones of both kinds play; a web view on Android would record what iPhones don't. */
async function recordOnPhone(): Promise<Finish> {
  const { VoiceRecorder } = await import('@independo/capacitor-voice-recorder')
  await VoiceRecorder.startRecording().catch((error: Error) => {
    // Mostly by a phone call: Android says the first, an iPhone the second.
    throw /BEING_USED|CANNOT_RECORD/.test(error.message)
      ? new DeviceError('failed', '麦克风正被占用，请稍后再试')
      : error
  })
  return async () => {
    const { value } = await VoiceRecorder.stopRecording()
    return (await fetch(`data:${value.mimeType};base64,${value.recordDataBase64}`)).blob()
  }
}

/** A call pauses the recording for good. */
async function onCall(handler: () => void) {
  const { VoiceRecorder } = await import('@independo/capacitor-voice-recorder')
  return VoiceRecorder.addListener('voiceRecordingInterrupted', handler)
}

async function recordInBrowser(): Promise<Finish> {
  const stream = await navigator.mediaDevices.getUserMedia({ audio: true })
  const recorder = new MediaRecorder(stream)
  const parts: Blob[] = []
  recorder.ondataavailable = ({ data }) => parts.push(data)
  recorder.start()
  return () =>
    new Promise((resolve) => {
      recorder.onstop = () => resolve(new Blob(parts, { type: recorder.mimeType }))
      recorder.stop()
      for (const track of stream.getTracks()) track.stop()
    })
}

/**
 * Resolves when the microphone is on. The user may have let go of the button by then, the first time because the system asked
 * for permission: then `cancel` at once.
 */
export async function startRecording(): Promise<Recording> {
  const finish = await attempt('startRecording', () => (system.native ? recordOnPhone() : recordInBrowser()))
  let end!: (wanted: boolean) => void
  const ended = new Promise<boolean>((resolve) => {
    end = resolve
  })
  const limit = setTimeout(() => end(true), longestMs)
  const listener = system.native ? onCall(() => end(false)) : undefined
  const sound = ended.then(async (wanted) => {
    clearTimeout(limit)
    void listener?.then(({ remove }) => remove())
    const recorded = await finish().catch(toDeviceError)
    if (!wanted) throw new DeviceError('cancelled')
    if (recorded instanceof DeviceError) throw recorded
    return recorded
  })
  // Otherwise a cancelled recording would be an unhandled rejection.
  sound.catch(() => {})
  return { stop: () => end(true), cancel: () => end(false), sound }
}
