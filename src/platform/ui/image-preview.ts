// Pictures in full screen above the pages. To a page it is no hide and no show.
import { shallowRef } from 'vue'
import { localFile } from '../device/files'
import { download } from '../network'
import { toast, whileLoading } from './index'

export interface Preview {
  images: readonly string[]
  start: number
}

export const preview = shallowRef<Preview>()

export function previewImages(images: readonly string[], start = 0) {
  if (images.length) preview.value = { images, start }
}

export function closePreview() {
  preview.value = undefined
}

export const savePicture = (address: string) =>
  whileLoading('', async () => {
    // The first screen does without it.
    const { saveToAlbum } = await import('../device/media')
    await saveToAlbum(localFile(address) ?? (await download(address)), address)
  }).then(
    () => toast('图片已保存'),
    () => toast('保存失败'),
  )
