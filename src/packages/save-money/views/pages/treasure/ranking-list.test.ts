/*
 * Tells a failed load of the leaderboard's activities from an empty one. Both tests open another
 * page first, to queue the answer before the list asks for it.
 */
import { expect, test } from 'vitest'
import { disturbNext } from '#sandbox/core/controls'
import { openPage } from '@/platform/pages'
import { showPage } from '../../../../../../tests/show-page'

test('activities that fail to load wait for a tap to try again', async () => {
  const { sandbox, waitFor, tap } = await showPage('packages/save-money/views/pages/treasure/competition/index')
  // Only the next request fails, so the tap on retry gets the real list.
  disturbNext(sandbox.world, 'GET hunt/game/activity', { status: 500 })
  await openPage('packages/save-money/views/pages/treasure/ranking-list')
  await waitFor('加载失败，点击重试')
  await tap('加载失败，点击重试')
  await waitFor('深圳美食寻宝季')
})

test('a city without activities is no failure', async () => {
  const { sandbox, waitFor, text } = await showPage('packages/save-money/views/pages/treasure/competition/index')
  // A successful answer may carry null instead of a list, which has to read as an empty one.
  disturbNext(sandbox.world, 'GET hunt/game/activity', { reply: { code: 200, data: null } })
  await openPage('packages/save-money/views/pages/treasure/ranking-list')
  await waitFor('没有更多了')
  expect(text()).not.toContain('加载失败')
})
