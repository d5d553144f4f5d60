// The lessons for beginners: posts of the platform in categories of their own.
import type { teachApi } from '@/api/content/teach'
import { answer, operations } from '../../core/server'
import { lessonCategories } from '../../world/texts'
import { page } from './as-sent'
import { askedPost, videoBatch } from './feeds'
import { posts } from './record'

export default operations({
  'GET teach/post/category': answer<typeof teachApi.postCategoryApi>(() =>
    lessonCategories.map((name, at) => ({ id: at + 1, name })),
  ),
  'GET teach/post/list': answer<typeof teachApi.postlistApi>((call) =>
    page(
      call,
      posts(call.world).filter(({ lesson }) => lesson === Number(call.data.category_id)),
    ),
  ),
  'GET teach/post/detail': answer<typeof teachApi.postDetailApi>((call) => askedPost(call, true)),
  'GET teach/post/videoDetailRandom': answer<typeof teachApi.videoDetailRandomApi>((call) =>
    videoBatch(
      call,
      posts(call.world).filter(({ type, lesson }) => lesson && type === 3),
    ),
  ),
})
