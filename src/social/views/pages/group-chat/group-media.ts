// Pictures and videos on their way into a group chat.
import { watch } from 'vue'
import { uploadApiFile, uploadVideoByPolicy } from '@/infrastructure/utils/upload'
import { pickImages, pickVideo, videoCover } from '@/platform/device/media'
import { toast, whileLoading } from '@/platform/ui'
import { useGroupStore, type UnderwayVideo } from '@/store/modules/group'
import type { Said } from './group-talk'

const mb = 1024 * 1024
type Send = (said: Said) => boolean

export async function sendPictures(send: Send) {
  const picked = await pickImages({ count: 9, source: 'album' })
  await whileLoading('上传中', async () => {
    for (const { file, size } of picked) {
      if (size > 5 * mb) return toast('图片大小不能超过5MB')
      const { data } = await uploadApiFile('v1/upload/image', file)
      send({ msg_type: 'image', content: '', warn_users: [], attachments: [data.image_url] })
    }
  })
}

/** The server names the cover when it has taken it, while the video is still being uploaded. */
const named = (video: UnderwayVideo) =>
  new Promise<number>((resolve, reject) => {
    const patience = setTimeout(reject, 20_000, '上传失败')
    watch(
      () => video.msg_id,
      (msg_id) => {
        if (!msg_id) return
        clearTimeout(patience)
        resolve(msg_id)
      },
      { immediate: true },
    )
  })

/** Goes on when the chat is left: its store keeps the cover until the video is there. */
export async function sendVideo(group_id: number, created_at: string, send: Send) {
  const picked = await pickVideo({ seconds: 30, maxMb: 100 })
  if (picked.size > 100 * mb) return toast('视频大小不能超过100MB')
  const store = useGroupStore()
  const {
    data: { image_url },
  } = await whileLoading('', async () => uploadApiFile('v1/upload/image', await videoCover(picked.address)))
  const id = crypto.randomUUID()
  store.underway_video.push({ id, group_id, cover_image: image_url, progress: 0, created_at })
  const video = store.underway_video.at(-1)!
  try {
    send({ msg_type: 'video_cover_image', content: id, warn_users: [], attachments: [image_url] })
    const video_url = await uploadVideoByPolicy(picked.file, {
      onProgress(percent = 0) {
        video.progress = Math.min(98, Math.round(percent))
      },
    })
    await store.v1MessageVideo({ msg_id: await named(video), video_url })
  } finally {
    store.underway_video = store.underway_video.filter((one) => one.id !== id)
  }
}
