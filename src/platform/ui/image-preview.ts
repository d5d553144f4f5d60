// Pictures in full screen above the pages. To a page it is no hide and no show.
import { shallowRef } from 'vue'
import { localFile } from '../device/files'
import { download } from '../network'
import { toast, whileLoading } from './index'

export interface PreviewAction {
  name: string
  run: (address: string) => unknown
}

export interface Preview {
  images: readonly string[]
  start: number
  /** What a long press offers. */
  actions: readonly PreviewAction[]
}

export const preview = shallowRef<Preview>()

const save: PreviewAction = {
  name: '保存图片',
  run: (address) =>
    whileLoading('', async () => {
      // The first screen does without it.
      const { saveToAlbum } = await import('../device/media')
      await saveToAlbum(localFile(address) ?? (await download(address)), address)
    }).then(
      () => toast('图片已保存'),
      () => toast('保存失败'),
    ),
}

/** A long press offers to save the picture, or the page's own actions. */
export function previewImages(images: readonly string[], start = 0, actions: readonly PreviewAction[] = [save]) {
  if (images.length) preview.value = { images, start, actions }
}

export function closePreview() {
  preview.value = undefined
}
