import { expect, test } from 'vitest'
import { follows } from '#sandbox/content/follows'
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
