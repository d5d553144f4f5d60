// Files on their way to a server: one road for all. An upload is done when the server has taken the file and named its address.
// Whatever else happens, the user has been told by the time the promise rejects: callers only put their own things right.
import { homeApi } from '@/api/content/home'
import { sendFile } from '@/infrastructure/request/content'
import { isLost, noAnswer, tellFailure, told } from '@/infrastructure/request/failure'
import { sendMallFile } from '@/infrastructure/request/mall'
import { holdAnswer, SessionOver } from '@/infrastructure/request/session'
import { findServer, upload, watchCuts } from '@/platform/network'
import { storage } from '@/platform/storage'
import { toast } from '@/platform/ui'

/** What the reply's data hold, by operation. The first field is the address, without which the upload has failed. */
interface Stored {
  /** `image_url` is for showing, `url` for sending on to the server. */
  'post/uploadImage': { image_url: string; url: string }
  'post/uploadVideo': { video_url: string; url: string; cover_image: string }
  'v1/upload/image': { image_url: string }
  /** Takes the field `seconds`, the length of the recording. */
  'v1/upload/voice': { voice_url: string; seconds: number }
  // On the mall server
  'upload/image': { path: string }
  'upload/image/field': { path: string }
  'upload/video': { src: string; cover_image: string }
  'user/upload/lp_deposit_contract': { url: string }
}
type Operation = keyof Stored

const operations: { [Name in Operation]: { field: string; address: keyof Stored[Name]; mall?: true } } = {
  'post/uploadImage': { field: 'image', address: 'image_url' },
  'post/uploadVideo': { field: 'video', address: 'video_url' },
  'v1/upload/image': { field: 'image', address: 'image_url' },
  'v1/upload/voice': { field: 'voice', address: 'voice_url' },
  'upload/image': { field: 'field', address: 'path', mall: true },
  'upload/image/field': { field: 'field', address: 'path', mall: true },
  'upload/video': { field: 'file', address: 'src', mall: true },
  'user/upload/lp_deposit_contract': { field: 'file', address: 'url', mall: true },
}

/** How a file goes up. */
export interface UploadWay {
  /** 0 to 100, or nothing while the file waits for a network. */
  onProgress?: (percent?: number) => void
  /** Calls it off. A file that can be called off waits for a network as long as it takes. */
  signal?: AbortSignal
}

export interface UploadOptions extends UploadWay {
  /** Further fields of the form. Those without a value stay out. */
  fields?: Record<string, string | number | undefined>
  /** What the user reads when the reply names no address. */
  noAddress?: string
}

const toTexts = (fields: UploadOptions['fields'] = {}) =>
  Object.fromEntries(Object.entries(fields).flatMap(([name, value]) => (value ? [[name, String(value)]] : [])))

/**
 * What the phone has cut off goes once more, as soon as there is a way again: it was asleep, lay behind, or had no network. Some don't
 * notice that they have none. A file that arrives twice does no harm.
 */
async function acrossCuts<Result>(send: () => Promise<Result>, { onProgress, signal }: UploadWay): Promise<Result> {
  /** There was a way all the time, and still no answer. */
  let isDoubtful = false
  for (;;) {
    const wasCut = watchCuts()
    const isForUser = holdAnswer()
    try {
      return await send()
    } catch (failure) {
      if (failure instanceof SessionOver && (await isForUser())) continue
      const isCut = wasCut()
      if (!isLost(failure) || !(isCut || (signal && !isDoubtful))) throw failure
      isDoubtful = !isCut
      const isFound = await findServer({
        patience: signal && Infinity,
        isWanted: () => !signal?.aborted,
        waits() {
          isDoubtful = false
          onProgress?.()
        },
      })
      if (!isFound) throw failure
      if (!(await isForUser())) throw new SessionOver()
      onProgress?.(0)
    }
  }
}

/** Resolves with the envelope, as every operation does: `const { data } = await uploadApiFile('v1/upload/image', picked.file)`. */
export async function uploadApiFile<Name extends Operation>(
  operation: Name,
  file: Blob,
  { fields, noAddress = '上传失败，请稍后重试', ...way }: UploadOptions = {},
) {
  const { field, address, mall } = operations[operation]
  const send = mall ? sendMallFile : sendFile
  try {
    const form = { file, name: field, fields: toTexts(fields), ...way }
    const reply = await acrossCuts(async () => send<Stored[Name]>(operation, form), way)
    if (!reply.data?.[address]) throw noAddress
    return reply
  } catch (failure) {
    if (!way.signal?.aborted) tellFailure(failure)
    throw failure
  }
}

/** Why a video is not in the storage. `status` is the storage's answer, if it gave one. */
export interface VideoUploadFailure {
  reason: 'credentials' | 'refused' | 'transfer'
  status?: number
  message: string
}

function failVideo(reason: VideoUploadFailure['reason'], status?: number): never {
  const message = status ? `上传失败(${status})` : '上传失败'
  toast(message)
  throw told({ reason, status, message } satisfies VideoUploadFailure)
}

/** Videos go straight to the object storage, with a policy that the content server signs. Resolves with the video's address. */
export async function uploadVideoByPolicy(file: Blob, way: UploadWay = {}) {
  let reason: VideoUploadFailure['reason'] = 'credentials'
  const send = async () => {
    reason = 'credentials'
    const { dir, host, policy, ossAccessKeyId, signature, cdn_host } = (await homeApi.getCredentialsApi()).data
    reason = 'transfer'
    const key = `${dir}${Date.now()}${storage.get('userInfo')?.id ?? ''}`
    const fields = { key, policy, OSSAccessKeyId: ossAccessKeyId, signature, success_action_status: '200' }
    // A web view sends nothing from an encrypted page to an address without encryption.
    const url = location.protocol === 'https:' ? host.replace(/^http:/, 'https:') : host
    const { status } = await upload({ url, fields, file, ...way }).catch(() => Promise.reject(noAnswer))
    return { status, address: `${cdn_host}/${key}` }
  }
  const { status, address } = await acrossCuts(send, way).catch((failure) => {
    if (way.signal?.aborted) throw failure
    failVideo(reason)
  })
  if (status !== 200 && status !== 204) failVideo('refused', status)
  return address
}
