import { expect, test, vi } from 'vitest'
import { territoryAt } from '#sandbox/content/earning/territories'
import { bills, payBill } from '#sandbox/core/bills'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { merchant } from '#sandbox/world/people'
import { playNext } from '@/platform/device/played'
import { forgetPlace, showPage } from '../../../../../../tests/show-page'

test('a district that is refused leaves the one before in sight', async () => {
  const { sandbox, tap, waitFor } = await showPage('packages/save-money/views/pages/territory/index')
  await waitFor('南山区')
  await tap('切换领地')
  await waitFor('宝安区')
  disturbNext(sandbox.world, 'GET landlord/detail', { reply: { code: 500, message: '该区域暂未开放' } })
  await tap('保存')
  await waitFor('该区域暂未开放')
  await waitFor('南山区')
})

test('who pays for a district that somebody else has just bought reads so', async () => {
  const route = 'packages/save-money/views/pages/territory/index'
  const { sandbox, tap, waitFor } = await showPage(route, { area_code: '440306' })
  const { world } = sandbox
  await waitFor('我要成为领主')
  await tap('已阅读并同意Quvaro')
  await tap('我要成为领主')
  await waitFor('支付宝')
  playNext('pay', 'done')
  await tap('支付宝')
  await vi.waitFor(() => bills(world).get('earning-20001')!.state)
  territoryAt(world, '440306').owner = merchant.user_code
  payBill(world, 'earning-20001')
  await waitFor('宝安区没有买到，您的付款会退回')
})

test('whoever can’t be found buys a district all the same', async () => {
  const { sandbox, tap, waitFor } = await showPage(
    'packages/save-money/views/pages/territory/my-territory',
    {},
    { as: 'newcomer' },
  )
  await forgetPlace()
  // On the way to the page, as it opens, and once more for the order.
  for (let times = 0; times < 3; times++) playNext('locate', { value: null })
  await waitFor('购买领地')
  await tap('购买领地')
  await waitFor('获取位置失败')
  await tap('取消')
  await tap('已阅读并同意Quvaro')
  await tap('我要成为领主')
  await waitFor('支付宝')
  playNext('pay', 'done')
  await tap('支付宝')
  const orders = () => callLog(sandbox.world).filter(({ operation }) => operation === 'POST landlord/createOrder')
  await vi.waitFor(() => expect(orders()).toHaveLength(1))
  expect(orders()[0]!.data).toEqual({ area_code: '440305', location_area_code: '' })
})
