import { expect, test, vi } from 'vitest'
import { follows } from '#sandbox/content/follows'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { showPage } from '../../../../../tests/show-page'

test('whoever is unfollowed is no longer followed on the server either', async () => {
  const { tap, waitFor, sandbox } = await showPage('packages/pexi/views/pages/mine/follow-list')
  const mine = () => follows(sandbox.world).filter(({ follower }) => follower === 'A10001').length
  const before = mine()
  await waitFor('已关注')
  await tap('已关注')
  await tap('确定')
  await waitFor('关注')
  expect(mine()).toBe(before - 1)
})

test('a slow follow is sent once and holds up no other', async () => {
  const { view, waitFor, world } = await showPage('packages/pexi/views/pages/mine/vermicelli-list')
  await waitFor('我的粉丝')
  const offers = () => [...view().querySelectorAll('button')].filter(({ textContent }) => textContent === '回关')
  await vi.waitFor(() => expect(offers().length).toBeGreaterThan(2))
  const before = offers().length
  disturbNext(world, 'POST user/attention', { delay: 100 })
  const [first, second] = offers()
  for (const button of [first!, first!, second!]) button.click()
  await vi.waitFor(() => expect(offers()).toHaveLength(before - 2))
  const sent = callLog(world).filter(({ operation }) => operation === 'POST user/attention')
  expect(sent).toHaveLength(2)
})
