import { expect, test } from 'vitest'
import { toRouteText } from '@/platform/pages'
import { pageOfPost, type PostContext } from './open-post'

test.each<[1 | 2 | 3, PostContext, string]>([
  [1, {}, 'essay?id=7'],
  [2, { type: 'teaching' }, 'article?id=7&type=teaching'],
  [3, { ofUser: true }, 'video-detail?id=7&user_id=4'],
  [1, { recover: 12 }, 'essay?id=7&recover=12'],
  [2, { isMyEnter: true }, 'article?id=7&isMyEnter=true'],
  // An own video has its figures on the note page, unless it stands among the favourites.
  [3, { isMyEnter: true, typeIndex: 1, ofUser: true }, 'essay?id=7&myVideo=true&isMyEnter=true'],
  [3, { isMyEnter: true, typeIndex: 2 }, 'video-detail?id=7&isMyEnter=true'],
])('a post of kind %i, opened with %o, leads to %s', (type, context, address) => {
  const [route, query] = pageOfPost({ id: 7, type, user_id: 4 }, context)
  expect(toRouteText(route!, query)).toBe(`/packages/pexi/views/pages/home/${address}`)
})
