import { expect, test, vi } from 'vitest'
import { getSeckillBlockApi } from '@/api/mall/design'
import { setTopMerchantApi } from '@/api/mall/stores'
import { openPage } from '@/platform/pages'
import { callLog, disturbNext } from '#sandbox/core/controls'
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

/** A phone whose mall home, once it is opened, has these blocks. */
async function design(...blocks: object[]) {
  const value = Object.fromEntries(blocks.map((block, at) => [at, { timestamp: at, ...block }]))
  const phone = await showPage('packages/mall/views/pages/notice/index')
  disturbNext(phone.sandbox.world, 'GET diy', {
    reply: { status: 200, message: '', data: { data: { id: 5, title: '', value } } },
  })
  return phone
}
const heading = { name: 'titles', titleConfig: { value: '好货' } }

test.each([
  ['come after those of a pinned store', 'combination', '禾木生活馆'],
  ['stand by themselves where no store has a place', 'unheard-of', ''],
])('goods of the design %s', async (_, name, store) => {
  const { waitFor, text } = await design({ name }, heading)
  await setTopMerchantApi({ mer_id: 1 })
  await openPage(route)
  await waitFor('好货')
  expect(text().split('好货')[0]).toContain(store)
  expect(text().includes('禾木生活馆')).toBe(Boolean(store))
})

test('goods of the design are sorted by sales from the start again after 综合', async () => {
  const { sandbox, tap, waitFor } = await design({ name: 'goodList' })
  await openPage(route)
  await waitFor('销量')
  const order = () => callLog(sandbox.world).findLast(({ operation }) => operation === 'GET product/spu/lst')?.data
  for (const [name, expected] of [
    ['销量', 'sales_desc'],
    ['综合', 'price_asc'],
    ['销量', 'sales_desc'],
  ] as const) {
    await tap(name)
    await vi.waitFor(() => expect(order()).toMatchObject({ order: expected }))
  }
})

test('three tiles turn through all goods of a sale, and a list without goods leaves no gap', async () => {
  const { sandbox, waitFor, view } = await design(
    { name: 'seckill', tabConfig: { tabVal: 2 }, titleShow: { val: 1 } },
    { name: 'goodList' },
    heading,
  )
  disturbNext(sandbox.world, 'GET product/spu/lst', {
    reply: { status: 200, message: '', data: { list: [], count: 0 } },
  })
  await openPage(route)
  await waitFor('限时秒杀')
  const { data } = await getSeckillBlockApi({ diy_id: 5, unique: 0, mer_id: '', limit: 12 })
  expect(data.list.length).toBeGreaterThan(3)
  for (const { store_name } of data.list)
    expect(view().querySelector('.three-tiles')!.textContent).toContain(store_name)
  await vi.waitFor(() => expect(view().querySelector('.good-list')).toBeNull())
})
