import { expect, inject, test } from 'vitest'
import { openPhone } from '../scripts/phone.mjs'

test('from a product by its SKU into the cart, where it gets another one, and on to the checkout', async () => {
  const { page, problems, open, tap, close } = await openPhone(inject('url'), { as: 'newcomer' })
  const sheet = page.locator('[aria-modal]:visible')
  const inSheet = (role: 'radio' | 'button', name: string) => sheet.getByRole(role, { name, exact: true }).click()
  const onTop = page.locator('.page:not([inert])')

  await open('packages/mall/views/pages/goods_details/index', { id: 1091 })
  await tap('加入购物车')
  await inSheet('radio', '42')
  await inSheet('button', '增加')
  await sheet.getByRole('textbox', { name: '数量' }).fill('3')
  await inSheet('button', '加入购物车')
  await page.getByText('添加购物车成功').waitFor()
  await sheet.waitFor({ state: 'hidden' })

  await tap(/^购物车/)
  await onTop.getByText('全选(3)').waitFor()
  await tap('焦糖棕,42')
  await inSheet('radio', '44')
  await inSheet('button', '确定')
  await onTop.getByText('全选(0)').waitFor()
  await onTop.getByRole('button', { name: '焦糖棕,44' }).waitFor()
  await onTop.getByRole('checkbox', { name: '全选' }).click()
  await onTop.getByText('1287').waitFor()

  await tap('去结算')
  await onTop.getByText('提交订单').first().waitFor()
  expect(problems).toEqual([])
  await close()
})
