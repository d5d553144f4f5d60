// The lessons for beginners: posts of the platform in categories of their own.
import { operations } from '../../core/server'
import { lessonCategories } from '../../world/texts'
import { page } from './as-sent'
import { one, videoBatch } from './feeds'
import { posts } from './record'

export default operations({
  'GET teach/post/category': () => lessonCategories.map((name, at) => ({ id: at + 1, name })),
  'GET teach/post/list': (call) => page(call, posts(call.world).filter(({ lesson }) => lesson === Number(call.data.category_id))),
  'GET teach/post/detail': (call) => one(call, true),
  'GET teach/post/videoDetailRandom': (call) => videoBatch(call, posts(call.world).filter(({ type, lesson }) => lesson && type === 3)),
})
