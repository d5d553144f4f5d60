// Pictures that people add to reviews, complaints, shops and goods of the mall.
import { pickImages } from '@/platform/device/media'
import { toast, whileLoading } from '@/platform/ui'
import { uploadApiFile } from './upload'

/** Lets the user pick up to `count` pictures and stores them. Returns the addresses of those that got there. */
export async function pickMallImages({ count = 1, maxMb = Infinity } = {}) {
  const picked = await pickImages({ count })
  const fitting = picked.filter(({ size }) => size <= maxMb * 2 ** 20)
  const stored = await whileLoading('上传中', () =>
    Promise.allSettled(fitting.map(async ({ file }) => (await uploadApiFile('upload/image', file)).data.path)),
  )
  if (fitting.length < picked.length) toast(`图片不能超过${maxMb}MB`)
  return stored.flatMap((outcome) => (outcome.status === 'fulfilled' ? outcome.value : []))
}
