import { expect, test } from 'vitest'
import { homeApi } from '@/api/content/home'
import type { Post } from '@/api/shared'
import { loginAs } from '@/app/dev-tools'
import { usePostsStore } from '@/store/modules/posts'
import { showPage } from '../../../tests/show-page'
import { useReactions } from './reactions'

test('who logs in on a feed takes no like back that they have given long ago', async () => {
  await showPage('packages/pexi/views/pages/home/revision-index', {}, { as: 'guest' })
  const load = async () => (await homeApi.postDetail({ id: 62 })).data as Post
  const post = usePostsStore().hold(await load())
  expect(post.is_like).toBe(0)
  await loginAs('buyer')
  await useReactions().like(post)
  expect([post.is_like, (await load()).is_like]).toEqual([1, 1])
})
