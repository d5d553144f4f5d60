// A post station fills its shelves.
import { expect, test } from 'vitest'
import { takePhone } from './app'

test('the station chooses goods from the library, pays them and follows the purchase', async () => {
  const { page, top, open, tap } = await takePhone({ as: 'merchant' })
  await open('packages/mall/views/pages/users/post-station/index')
  await top.getByRole('button', { name: '进货订单管理' }).click()
  await tap('我要进货')
  await tap('一键进货')
  await page.getByText('请选择进货商品及进货数量').waitFor()

  // Replaces the words of the last search and returns a locator, which is resolved when it is
  // used. The filter by text therefore waits for the new results instead of taking an article of
  // the old list.
  const find = async (words: string) => {
    await top.getByRole('searchbox').fill(words)
    await top.getByRole('searchbox').press('Enter')
    return top.getByRole('article').filter({ hasText: words })
  }
  // What was ticked and counted outlasts the next search.
  const sponge = await find('洗碗海绵')
  await sponge.getByRole('checkbox').click()
  await sponge.getByRole('button', { name: '规格' }).click()
  const sheet = page.getByRole('dialog')
  await sheet.getByLabel('数量').fill('4')
  await sheet.getByRole('button', { name: '确认' }).click()
  await (await find('老式洗衣皂')).getByRole('checkbox').click()
  await tap('一键进货')
  // The 4 was typed before the search for the soap, so finding it here shows that the choice was
  // kept. The sponge was ticked first and is expected in the first field.
  await expect.poll(() => sheet.getByLabel('数量').first().inputValue()).toBe('4')
  // Counted from zero, so this is the second plus button, the one of the soap.
  await sheet.getByRole('button', { name: '增加' }).nth(1).click()
  await sheet.getByRole('button', { name: '确认' }).click()

  await top.getByRole('radio', { name: '余额支付' }).click()
  await tap('提交订单')
  await tap('查看订单')
  await top.getByRole('tab', { name: '待发货', selected: true }).waitFor()
  const purchase = top.getByRole('article').first()
  // Sponge before soap, 4 and 1, which makes 5 pieces in all. The dots don't match line breaks, so
  // the text has to come as a single line.
  expect(await purchase.textContent()).toMatch(/洗碗海绵.*x4.*老式洗衣皂.*x1.*共5件/)
  await purchase.getByText('洗碗海绵').click()
  await top.getByText('已支付').waitFor()
})
