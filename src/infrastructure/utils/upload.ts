// Files on their way to a server: one road for all. An upload is done when the server has taken the file and named its address.
// Whatever else happens, the user has been told by the time the promise rejects: callers only put their own things right.
import { homeApi } from '@/api/content/home'
import { sendFile } from '@/infrastructure/request/content'
import { tellFailure, told } from '@/infrastructure/request/failure'
import { sendMallFile } from '@/infrastructure/request/mall'
import { upload } from '@/platform/network'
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

export interface UploadOptions {
  /** Further fields of the form. Those without a value stay out. */
  fields?: Record<string, string | number | undefined>
  /** 0 to 100. */
  onProgress?: (percent: number) => void
  /** What the user reads when the reply names no address. */
  noAddress?: string
}

const toTexts = (fields: UploadOptions['fields'] = {}) =>
  Object.fromEntries(Object.entries(fields).flatMap(([name, value]) => (value ? [[name, String(value)]] : [])))

/** Resolves with the envelope, as every operation does: `const { data } = await uploadApiFile('v1/upload/image', picked.file)`. */
export async function uploadApiFile<Name extends Operation>(
  operation: Name,
  file: Blob,
  { fields, onProgress, noAddress = '上传失败，请稍后重试' }: UploadOptions = {},
) {
  const { field, address, mall } = operations[operation]
  const send = mall ? sendMallFile : sendFile
  try {
    const reply = await send<Stored[Name]>(operation, { file, name: field, fields: toTexts(fields), onProgress })
    if (!reply.data?.[address]) throw noAddress
    return reply
  } catch (failure) {
    tellFailure(failure)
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
export async function uploadVideoByPolicy(file: Blob, onProgress?: (percent: number) => void) {
  const {
    data: { dir, host, policy, ossAccessKeyId, signature, cdn_host },
  } = await homeApi.getCredentialsApi().catch(() => failVideo('credentials'))
  const key = `${dir}${Date.now()}${storage.get('userInfo')?.id ?? ''}`
  const fields = { key, policy, OSSAccessKeyId: ossAccessKeyId, signature, success_action_status: '200' }
  const { status } = await upload({ url: host, fields, file, onProgress }).catch(() => failVideo('transfer'))
  if (status !== 200 && status !== 204) failVideo('refused', status)
  return `${cdn_host}/${key}`
}
