// The heights of cover pictures. Servers don't send them, and without them cards would jump while their pictures load.
import { shallowReactive, watch } from 'vue'
import type { Post } from '@/api/shared'
import { resolveImageUrl } from '@/infrastructure/utils/images'
import { imageSize } from '@/platform/device/media'

/** Height of each picture for a width of 1. */
const heights = new Map<string, number>()
const usual = 4 / 3
/** As tall as a video. Of a longer picture, such as a screenshot of a chat, the card shows a part. */
const tallest = 16 / 9

export const coverHeight = (post: Pick<Post, 'cover_image'>) =>
  Math.min(heights.get(post.cover_image) ?? usual, tallest)

/** A picture that takes too long counts as one of the usual shape. */
async function measure({ cover_image, width, height }: Post) {
  if (heights.has(cover_image)) return
  const size = imageSize(resolveImageUrl(cover_image)).then(
    (picture) => picture.height / picture.width,
    () => usual,
  )
  const patience = new Promise<number>((resolve) => {
    setTimeout(resolve, 600, width && height ? height / width : usual)
  })
  heights.set(cover_image, (await Promise.race([size, patience])) || usual)
}

/** The posts of a list, once the size of their covers is known. */
export function useMeasured(list: () => readonly Post[]) {
  const known = shallowReactive({
    posts: [] as readonly Post[],
    /** There are posts, but the sizes of their covers are still unknown. */
    waiting: false,
  })
  watch(
    () => [...list()],
    async (posts, _, onCleanup) => {
      let isNewest = true
      onCleanup(() => {
        isNewest = false
      })
      // Fewer or the same ones: nothing to wait for.
      if (!posts.every(({ cover_image }) => heights.has(cover_image))) {
        known.waiting = !known.posts.length
        await Promise.all(posts.map(measure))
      }
      if (isNewest) Object.assign(known, { posts, waiting: false })
    },
    { immediate: true },
  )
  return known
}
