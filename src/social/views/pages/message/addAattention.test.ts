import { expect, test, vi } from 'vitest'
import type { Post } from '@/api/shared'
import { usePostsStore } from '@/store/modules/posts'
import { accounts } from '#sandbox/world/people'
import { showPage } from '../../../../../tests/show-page'

test('whoever is followed back here is followed on their posts too', async () => {
  const { world, view } = await showPage('packages/pexi/views/pages/message/addAattention')
  const offer = () => [...view().querySelectorAll('button')].find(({ textContent }) => textContent?.trim() === '回关')!
  await vi.waitFor(() => expect(offer()).toBeDefined())
  const button = offer()
  const author = accounts(world).find(({ nickname }) => button.closest('li')!.textContent!.includes(nickname))!
  const post = usePostsStore().hold({ id: 1, user_id: author.id } as Post)
  button.click()
  await vi.waitFor(() => expect(button.textContent?.trim()).toBe('已关注'))
  expect(post.isAttention).toBe(true)
})
