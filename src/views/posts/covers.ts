// How high covers are. Servers don't tell, and without it cards would jump while their pictures come in.
import { shallowRef, watch } from 'vue'
import type { Post } from '@/api/shared'
import { resolveImageUrl } from '@/infrastructure/utils/images'
import { imageSize } from '@/platform/device/media'

/** Height of each picture for a width of 1. */
const heights = new Map<string, number>()
const usual = 4 / 3

export const coverHeight = (post: Pick<Post, 'cover_image'>) => heights.get(post.cover_image) ?? usual

/** A picture that takes long is taken for a usual one. */
async function measure({ cover_image, width, height }: Post) {
  if (heights.has(cover_image)) return
  const size = imageSize(resolveImageUrl(cover_image)).then((picture) => picture.height / picture.width, () => usual)
  const patience = new Promise<number>((resolve) => { setTimeout(resolve, 600, width && height ? height / width : usual) })
  heights.set(cover_image, await Promise.race([size, patience]) || usual)
}

/** The posts of a list as far as the size of their covers is known. */
export function useMeasured(list: () => readonly Post[]) {
  const known = shallowRef<readonly Post[]>([])
  watch(() => [...list()], async (posts) => {
    // Fewer or the same ones: nothing to wait for.
    if (!posts.every(({ cover_image }) => heights.has(cover_image))) await Promise.all(posts.map(measure))
    if (posts.length === list().length) known.value = posts
  }, { immediate: true })
  return known
}
