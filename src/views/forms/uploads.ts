// Pictures and videos of a form on their way to the server, one after another. Each is a tile that is there from the start. Without a
// network it waits: cameras keep no picture of their own. One that fails goes again, and the user learns which it was.
import { computed, reactive, watch } from 'vue'
import type { MediaTile } from '@/app/storage-keys'
import { failureText } from '@/infrastructure/request/failure'
import { uploadApiFile, type UploadWay } from '@/infrastructure/utils/upload'
import { freeLocalAddress, toLocalAddress } from '@/platform/device/files'
import type { Picked } from '@/platform/device/media'
import { storedFiles } from '@/platform/stored-files'
import { toast } from '@/platform/ui'
import type { Check } from './checks'

let last = 0
const newId = () => `${Date.now()}-${(last += 1)}`

/** What is on the server already: from the library, or from a post that is being edited. */
export const storedTile = (url: string, more: Partial<MediaTile> = {}): MediaTile => ({
  url,
  sendUrl: url,
  status: 'success',
  message: '',
  type: 'image',
  ...more,
})

/** The tiles of a form that are still on their way, wherever in it they lie. */
export function uploadingIn(form: unknown): MediaTile[] {
  if (typeof form !== 'object' || !form) return []
  return (form as MediaTile).status === 'uploading' ? [form as MediaTile] : Object.values(form).flatMap(uploadingIn)
}
export const isUploading = (form: unknown) => uploadingIn(form).length > 0

// For `holds`. The server takes no address of the phone's own.
export const noneWaits = (form: unknown): Check => [
  !uploadingIn(form).some(({ waits }) => waits),
  '没有网络，连上后会继续上传',
]
export function allUploaded(form: unknown): Check {
  const waiting = noneWaits(form)
  return waiting[0] ? [!isUploading(form), '图片正在上传中，请稍等'] : waiting
}

/** The same without what was on its way when the app ended, but for what goes on. */
export const withoutUploading = <Form>(form: Form, goesOn: (tile: MediaTile) => boolean) =>
  JSON.parse(JSON.stringify(form), (_, value) =>
    Array.isArray(value) ? value.filter((one) => one?.status !== 'uploading' || goesOn(one)) : value,
  ) as Form

export type Send = (file: File, way: UploadWay) => Promise<Partial<MediaTile>>

export const sendPostPicture: Send = async (file, way) => {
  const { data } = await uploadApiFile('post/uploadImage', file, way)
  return { url: data.image_url, sendUrl: data.url, type: 'image' }
}

/** For pages of the mall, which has a store of its own. */
export const sendMallPicture: Send = async (file, way) => {
  const {
    data: { path },
  } = await uploadApiFile('upload/image', file, way)
  return { url: path, sendUrl: path, type: 'image' }
}

/** Brings up the file of one tile. `tiles` gives the list in which it stands, if it hasn't been taken out. */
async function bring(tiles: () => MediaTile[], send: Send, id: string, { file, address }: Picked, place = '') {
  const find = () => tiles().find((tile) => tile.id === id)
  if (!find()) return
  const calling = new AbortController()
  const stop = watch(
    () => !find(),
    () => calling.abort(),
  )
  const onProgress = (percent?: number) =>
    Object.assign(find() ?? {}, { progress: percent?.toString(), waits: percent === undefined })
  try {
    const sent = await send(file, { onProgress, signal: calling.signal })
    Object.assign(find() ?? {}, { status: 'success', message: '', progress: undefined, ...sent })
    freeLocalAddress(address)
  } catch (failure) {
    if (takeOut(tiles(), id) && place) toast(`${place}上传失败：${failureText(failure)}`)
  } finally {
    stop()
  }
}

function takeOut(tiles: MediaTile[], id: string) {
  const at = tiles.findIndex((tile) => tile.id === id)
  return at >= 0 && tiles.splice(at, 1).length > 0
}

/** The list in a form that holds this tile. */
function listOf(form: unknown, id: string): MediaTile[] | undefined {
  if (typeof form !== 'object' || !form) return undefined
  if (Array.isArray(form) && form.some((one) => one?.id === id)) return form
  for (const part of Object.values(form)) {
    const list = listOf(part, id)
    if (list) return list
  }
  return undefined
}

export const tellLost = (what: '图片' | '视频') => toast(`上次没有传完的${what}，请重新添加`)

/** Goes on with pictures that have come back with their form, wherever in it they lie and whether or not that is on the page. */
export async function resumeUploads(form: object, left: readonly MediaTile[], send: Send) {
  const found = left.map(async (tile) => {
    // Its address has ended with the app.
    Object.assign(tile, { url: '', waits: false })
    const id = tile.id!
    const tiles = () => listOf(form, id) ?? []
    const file = await storedFiles.get(id).catch(() => undefined)
    const back = tiles().find((one) => one.id === id)
    if (!back) return undefined
    if (!file) {
      takeOut(tiles(), id)
      tellLost('图片')
      return undefined
    }
    back.url = toLocalAddress(file)
    return () => bring(tiles, send, id, { file, address: back.url, size: file.size })
  })
  for (const go of await Promise.all(found)) await go?.()
}

/** `tiles` gives the form's own list, which is changed in place. */
export function useUploads(tiles: () => MediaTile[], send: Send = sendPostPicture) {
  let queue = Promise.resolve()

  return reactive({
    /** When everything that was on its way is there, or has failed. */
    settled: () => queue,
    busy: computed(() => isUploading(tiles())),
    add(picked: readonly Picked[], type: MediaTile['type'] = 'image') {
      for (const [at, one] of picked.entries()) {
        const id = newId()
        tiles().push({ id, url: one.address, status: 'uploading', message: '上传中', type })
        const place = picked.length > 1 ? `第${at + 1}张图片` : ''
        queue = queue.then(() => bring(tiles, send, id, one, place))
      }
      return queue
    },
  })
}

/** Drops files that are too large, and says so. */
export function fitting(picked: readonly Picked[], maxMb: number, otherwise: string) {
  const small = picked.filter(({ size }) => size <= maxMb * 2 ** 20)
  if (small.length < picked.length) toast(otherwise)
  return small
}
