// What somebody hands in for a task: pictures, and perhaps a text. It is kept on the phone until it has been sent.
import { computed, reactive, watch } from 'vue'
import type { RewardTaskEntry, TaskStep } from '@/api/earning/reward'
import type { MediaTile } from '@/app/storage-keys'
import { resolveImageUrl } from '@/infrastructure/utils/images'
import { uploadApiFile } from '@/infrastructure/utils/upload'
import { pickImages } from '@/platform/device/media'
import { toast } from '@/platform/ui'
import { useDraft } from '@/views/forms/draft'
import { storedTile, useUploads, type Send } from '@/views/forms/uploads'
import { typeOf } from './steps'

declare module '@/platform/storage' {
  interface StorageValues {
    /** Proof for a task that has not been handed in yet. */
    reward_proof: { imgList: MediaTile[]; content: string }
  }
}

export const canHandIn = ({ status }: Pick<RewardTaskEntry, 'status'>) => status === 1 || status === 4

const sendPicture: Send = async (file, way) => {
  const { data } = await uploadApiFile('post/uploadImage', file, way)
  return { url: data.image_url, sendUrl: data.image_url, type: 'image' }
}

export function useProof(entry: () => RewardTaskEntry, verify: () => readonly TaskStep[]) {
  const draft = useDraft('reward_proof', { imgList: [], content: '' }, { of: entry().id, sendPicture })
  const uploads = useUploads(() => draft.data.imgList, sendPicture)

  watch(
    entry,
    (present) => {
      // What can't be handed in now is not kept as a draft.
      if (!canHandIn(present)) draft.clear()
      const { images, verify_text } = present
      draft.fill({
        imgList: images.map((url) => storedTile(url, { url: resolveImageUrl(url) })),
        content: verify_text,
      })
    },
    { immediate: true },
  )

  const wanted = computed(() => ({
    pictures: verify().filter((step) => typeOf(step) === 5).length,
    text: verify().some((step) => typeOf(step) === 6),
  }))
  return reactive({
    form: draft.data,
    wanted,
    /** What has still to be added, in words. */
    missing: computed(() => {
      const pictures = wanted.value.pictures - draft.data.imgList.length
      return [pictures > 0 && `${pictures}张图片`, wanted.value.text && !draft.data.content.trim() && '核验信息']
        .filter(Boolean)
        .join('和')
    }),
    async add() {
      const room = wanted.value.pictures - draft.data.imgList.length
      if (room <= 0) return toast(`该任务只能上传${wanted.value.pictures}张图片`)
      await uploads.add(await pickImages({ count: room }))
    },
    /** As the server takes it. */
    sent: () => ({
      images: draft.data.imgList.map(({ sendUrl, url }) => sendUrl ?? url),
      verify_text: draft.data.content,
    }),
    send: draft.send,
    clear: draft.clear,
  })
}
