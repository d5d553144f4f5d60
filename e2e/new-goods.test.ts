// From a merchant's idea to a buyer's screen.
import { expect, test } from 'vitest'
import { control, takePhone } from './app'

/**
 * Follows goods from the merchant's forms to the buyer's search, with a phone for each of the two.
 * The first test writes a specification, uses it in new goods, and lets a day pass before the
 * buyer finds and chooses them. The second changes a price and then takes the goods off the shelf,
 * and expects the next search to show it without such a wait. Locators such as `sheet` and `card`
 * are looked up at each use, so one constant serves a series of dialogs.
 */
const pages = 'packages/mall/views/pages'

/** The next picture that the merchant picks. */
async function pick() {
  // `page.evaluate` sends this function's source into the page, so it can use nothing else from
  // this file. The picture is drawn there rather than read from the disk.
  const canvas = Object.assign(document.createElement('canvas'), { width: 900, height: 900 })
  const pen = canvas.getContext('2d')!
  pen.fillStyle = 'goldenrod'
  pen.fillRect(0, 0, 900, 900)
  const photo = await new Promise<Blob | null>((done) => {
    canvas.toBlob(done, 'image/jpeg')
  })
  window.quvaro!.playNext('pickImages', { value: [new File([photo!], 'basket.jpg', { type: 'image/jpeg' })] })
}

test('goods in two sizes and two colours are written, passed and found', async () => {
  const merchant = await takePhone({ as: 'merchant' })
  const { page, top, open, tap, hears } = merchant
  const sheet = page.getByRole('dialog').last()

  await open(`${pages}/product/addGoods/specificationProperties`, { mer_id: 1 })
  await top.getByPlaceholder('填写规格名称').fill('竹篮')
  for (const [name, values] of [
    ['大小', '小号\n大号'],
    ['颜色', '原色\n烟熏色\n'],
  ] as const) {
    await tap('添加规格属性')
    await sheet.getByPlaceholder(/^输入规格名称/).fill(name)
    await sheet.getByPlaceholder(/^请填写规格属性/).fill(values)
    await sheet.getByRole('button', { name: '保存' }).click()
    await top.getByRole('heading', { name }).waitFor()
  }
  await tap('保存')
  await hears('添加成功')

  await open(`${pages}/product/addGoods/index`, { mer_id: 1 })
  await top.getByPlaceholder('最多输入60个汉字').fill('手编竹篮 双提手')
  await top.getByPlaceholder('请填写商品简介').fill('村里老人一篾一篾编的，能装二十斤苹果。')
  await top.getByPlaceholder('请填写商品单位').fill('只')
  // Must come before the tap: `playNext` sets up the answer that the next `pickImages` gets.
  await page.evaluate(pick)
  await tap('添加图片')
  await tap('上传')
  await top.getByText('图片（1/5）').waitFor()

  await tap(/^平台商品分类/)
  for (const name of ['家居日用', '家居日用分类', '收纳厨房', '确认'])
    await sheet.getByRole('button', { name, exact: true }).click()
  await top.getByRole('button', { name: '平台商品分类 家居日用-家居日用分类-收纳厨房' }).waitFor()
  await tap('多规格')
  await tap(/^选择规格/)
  await sheet.getByRole('button', { name: '竹篮' }).click()
  await tap(/^价格/)
  await sheet.getByRole('button', { name: '批量设置' }).click()
  await sheet.getByRole('checkbox', { name: '全选' }).click()
  await sheet.getByRole('button', { name: '批量修改' }).click()
  for (const [label, text] of [
    ['售价', '68'],
    ['成本价', '30'],
    ['原价', '88'],
    ['库存', '12'],
  ] as const)
    await sheet.getByLabel(label, { exact: true }).fill(text)
  await sheet.getByRole('button', { name: '确认' }).click()
  // While the dialog for the batch is still on its way out it may be the last one, and `sheet`
  // would look for the prices in it.
  await page.getByRole('heading', { name: '批量修改' }).waitFor({ state: 'hidden' })
  // Two sizes by two colours make four rows, 0 to 3, so this is the last one: 大号 with 烟熏色, which
  // the buyer chooses below and finds at 98.5. The other three keep 68 from the batch, hence the
  // range ¥68-¥98.5.
  await sheet.getByLabel('售价', { exact: true }).nth(3).fill('98.5')
  await sheet.getByRole('button', { name: '保存' }).click()
  await top.getByRole('button', { name: '价格 ¥68-¥98.5 修改价格' }).waitFor()
  await tap(/^提交审核/)
  await hears('提交成功')

  const buyer = await takePhone({ as: 'buyer' })
  const found = buyer.top
  const search = () => buyer.open(`${pages}/columnGoods/goods_search_con/index`, { searchValue: '手编竹篮' })
  await search()
  await found
    .getByText(/暂无|没有/)
    .first()
    .waitFor()
  // Counted after the notice of an empty result; before it, a list still loading would give 0 as
  // well.
  expect(await found.getByText('手编竹篮 双提手').count()).toBe(0)
  // Whoever looks through new goods has a day for it.
  await control('advance', { ms: 86_400_000 })
  await search()
  await found.getByText('手编竹篮 双提手').click()
  await buyer.tap('立即购买')
  const choice = buyer.page.getByRole('dialog').last()
  for (const name of ['大号', '烟熏色']) await choice.getByRole('radio', { name }).click()
  await choice.getByText('98.5').first().waitFor()
})

test('what a merchant changes in the list, buyers see at once', async () => {
  const [merchant, buyer] = [await takePhone({ as: 'merchant' }), await takePhone({ as: 'buyer' })]
  const name = '藤编收纳筐 三只套'
  const card = merchant.top.locator('article').filter({ hasText: name })
  const sheet = merchant.page.getByRole('dialog').last()
  const found = buyer.top
  const search = () => buyer.open(`${pages}/columnGoods/goods_search_con/index`, { searchValue: '藤编收纳筐' })

  await merchant.open(`${pages}/product/index`, { mer_id: 1, flag: 1 })
  await card.getByRole('button', { name: '改售价' }).click()
  await sheet.getByLabel('售价 (A)').fill('47.3')
  await sheet.getByRole('button', { name: '确认' }).click()
  await card.getByText('47.30').waitFor()
  await search()
  await found.getByText(name).first().waitFor()
  await found.getByText('47.30').first().waitFor()

  await card.getByRole('button', { name: '下架' }).click()
  await merchant.page.getByRole('button', { name: '确认' }).last().click()
  await card.waitFor({ state: 'detached' })
  await search()
  await found
    .getByText(/暂无|没有/)
    .first()
    .waitFor()
  expect(await found.getByText(name).count()).toBe(0)
})
