// Addresses from the first to the last: written, changed, made the default, chosen for an order, deleted.
import { expect, test, vi } from 'vitest'
import { disturbNext } from '#sandbox/core/controls'
import { addressesOf } from '#sandbox/trade/addresses'
import { openPage, pagesSettled, topPage } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { newcomer } from '#sandbox/world/people'
import { showPage } from '../../../../../../../tests/show-page'

const list = 'packages/mall/views/pages/users/user_address_list/index'
const editor = 'packages/mall/views/pages/users/user_address/index'

test('a first address is written once and becomes the default', async () => {
  const app = await showPage(list, {}, { as: 'newcomer' })
  await app.waitFor('暂无地址')
  await app.tap('添加新地址')
  await app.waitFor('立即保存')
  await app.type('请输入姓名', '柚子')
  await app.type('请输入联系电话', '12800000003')
  await app.tap('立即保存')
  await vi.waitFor(() => expect(notice.text).toBe('请输入正确的手机号码'))

  await app.type('请输入联系电话', '13800000003')
  await app.tap('请选择地址')
  for (const name of ['广东省', '深圳市', '南山区', '粤海街道']) {
    await app.waitFor(name)
    await app.tap(name)
  }
  await app.waitFor('广东省/深圳市/南山区/粤海街道')
  await app.type('请填写具体地址', '学府路1号')
  disturbNext(app.world, 'POST user/address/create', { lost: true })
  await app.tap('立即保存')
  await vi.waitFor(() => expect(topPage()?.route).toBe(list))
  await app.waitFor('广东省深圳市南山区粤海街道学府路1号')
  await app.waitFor('默认')
  expect(addressesOf(app.world, newcomer)).toHaveLength(1)
})

test('an address that could not be loaded is not saved over', async () => {
  const app = await showPage(editor, { id: 999 })
  await app.waitFor('地址不存在，点击重试')
  expect(app.text()).not.toContain('立即保存')
})

test('an order takes the address that is tapped; a deleted one is gone', async () => {
  const app = await showPage(list, { cartId: '3,4' })
  await app.waitFor('林妈妈')
  const gone = app.view().querySelector('.card .note')!.textContent
  await app.tap('删除')
  await app.tap('确定')
  await vi.waitFor(() => expect(app.text()).not.toContain(gone))
  await openPage(list, { cartId: '3,4' })
  await app.waitFor('林妈妈')
  expect(app.text()).not.toContain(gone)
  await app.tap('林妈妈')
  await pagesSettled()
  expect(topPage()).toMatchObject({
    route: 'packages/mall/views/pages/users/order_confirm/index',
    query: { cartId: '3,4', is_address: '1' },
  })
})
