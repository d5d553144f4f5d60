import { expect, test, vi } from 'vitest'
import { openPage } from '@/platform/pages'
import { setBlocked } from '#sandbox/content/blacklist'
import { follows } from '#sandbox/content/follows'
import { posts } from '#sandbox/content/posts/record'
import { accounts, buyer, idOf } from '#sandbox/world/people'
import { showPage } from '../../../../../tests/show-page'
import { placeText } from './person'

const route = 'packages/pexi/views/pages/mine/user-page'

test('whoever is followed here is followed on the server', async () => {
  const { view, waitFor, world } = await showPage(route, { user_id: idOf('苏小满') })
  const isFollowed = () =>
    follows(world).some(
      ({ follower, followed }) => follower === buyer.user_code && followed === accounts(world)[3]!.user_code,
    )
  await waitFor('苏小满')
  const before = isFollowed()
  view().querySelector<HTMLElement>('.follow')!.click()
  await vi.waitFor(() => expect(isFollowed()).toBe(!before))
  await vi.waitFor(() => expect(view().querySelector('.follow')!.textContent).toBe(before ? '关注' : '已关注'))
})

test('what people keep to themselves is not shown', async () => {
  const { tap, waitFor } = await showPage(route, { user_id: idOf('梁老师') })
  await waitFor('粉丝')
  await tap('粉丝')
  await waitFor('该用户已设置粉丝列表不可见')
})

test('nobody sees the posts of somebody who has shut them out', async () => {
  const { waitFor, text, world } = await showPage(route, { user_id: idOf('苏小满') })
  const [me, other] = [accounts(world)[0]!, accounts(world)[3]!]
  const { title } = posts(world).find(({ author }) => author === other.user_code)!
  await waitFor(title)
  setBlocked(world, other, me, true)
  await openPage(route, { user_id: other.id })
  await waitFor('你已被对方拉黑，无法查看TA的内容')
  expect(text()).not.toContain(title)
})

test("one's own posts are told apart by their review", async () => {
  const { waitFor, text, tap } = await showPage(route)
  await waitFor('转让一辆骑了两年的车')
  await tap('未通过 1')
  await vi.waitFor(() => expect(text()).not.toContain('早餐车'))
  await waitFor('转让一辆骑了两年的车')
  await tap('收藏')
  await vi.waitFor(() => expect(text()).not.toContain('未通过 1'))
})

test.each([
  ['广东省', '深圳市', '广东·深圳'],
  ['广东省', '', '广东省'],
  ['', '深圳市', ''],
])('a place is named by %s and %s', (ip_region, ip_city, name) => {
  expect(placeText({ ip_region, ip_city })).toBe(name)
})
