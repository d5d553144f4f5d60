import { expect, test } from 'vitest'
import { setTopMerchantApi } from '@/api/mall/stores'
import { openPage } from '@/platform/pages'
import { disturbNext } from '#sandbox/core/controls'
import { showPage } from '../../../../../../tests/show-page'

const route = 'packages/mall/views/pages/index/index'

test('tabs in the head lead to further pages and back', async () => {
  const { tap, waitFor, text } = await showPage(route)
  await waitFor('猜你喜欢')
  await tap('鲜果季')
  await waitFor('今天的果子')
  expect(text()).not.toContain('猜你喜欢')
  await tap('推荐')
  await waitFor('猜你喜欢')
})

test.each([
  ['come after those of a pinned store', 'combination', '禾木生活馆'],
  ['stand by themselves where no store has a place', 'unheard-of', ''],
])('goods of the design %s', async (_, name, store) => {
  const { sandbox, waitFor, text } = await showPage('packages/pexi/views/pages/mall-home/index')
  await setTopMerchantApi({ mer_id: 1 })
  const value = { 1: { name, timestamp: 1 }, 2: { name: 'titles', timestamp: 2, titleConfig: { value: '好货' } } }
  disturbNext(sandbox.world, 'GET diy', { reply: { status: 200, message: '', data: { data: { id: 5, title: '', value } } } })
  await openPage(route)
  await waitFor('好货')
  expect(text().split('好货')[0]).toContain(store)
  expect(text().includes('禾木生活馆')).toBe(Boolean(store))
})
