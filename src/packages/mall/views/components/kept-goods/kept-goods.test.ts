// What sellers do with their goods in the lists, and what the mall makes of it.
import { expect, test, vi } from 'vitest'
import { openPage } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { wait } from '@/platform/wait'
import { disturbNext } from '#sandbox/core/controls'
import { trade, type Product } from '#sandbox/trade/records'
import { showPage } from '../../../../../../tests/show-page'

const catalogue = 'packages/mall/views/pages/product/index'
type Shown = Awaited<ReturnType<typeof showPage>>

/**
 * Post stations hold goods of the same name, so those with a station are passed over. Tests keep
 * the record to see what the mall has made of it, and one also changes its stock.
 */
const productIn = ({ sandbox }: Shown, name: string) =>
  trade(sandbox.world).products.find((product) => product.name === name && !product.station)!
/** The last button of that name: sheets that have been closed still lie below. */
async function tapLast(name: string, within: ParentNode = document) {
  // Buttons that show only an icon are known by their label. The whole name has to match, so a
  // longer one that contains it is not pressed.
  const isMeant = (one: Element) =>
    [one.textContent, one.getAttribute('aria-label')].some((text) => text?.trim() === name)
  ;[...within.querySelectorAll('button')].findLast(isMeant)!.click()
  await wait(0)
}
/** A button in the card of some goods. */
const tapIn = ({ view }: Shown, name: string, button: string) =>
  tapLast(
    button,
    [...view().querySelectorAll('article')].find(({ textContent }) => textContent.includes(name)),
  )

test('goods change their price and stock, leave the shelf and are thrown away', async () => {
  const page = await showPage(catalogue, { mer_id: 1 }, { as: 'merchant' })
  const { waitFor, tap, type } = page
  const name = '藤编收纳筐 三只套'
  await waitFor(name)
  const product = productIn(page, name)
  const [sku] = product.skus
  const { stock } = sku!

  await tapIn(page, name, '改售价')
  await waitFor('售价 (A)')
  await type('请填写售价', '20')
  await tapLast('确认')
  // 20 is below the cost of this SKU, so the price is refused. The sheet stays open, and the next
  // price goes into the same field.
  expect(notice.text).toBe('成本价不能大于售价')
  await type('请填写售价', '49.5')
  await tapLast('确认')
  await vi.waitFor(() => expect(sku!.price).toBe(49.5))

  // Sold since the list was loaded.
  sku!.stock = stock - 5
  await tapIn(page, name, '改库存')
  // The list was loaded with the old number, so the sheet has to learn the stock anew when it
  // opens.
  await waitFor(String(stock - 5))
  await tap('减')
  // More than there is: with a stock of 100 at first, 95 are left and 105 are typed. The amount is
  // cut to 95, and the stock afterwards shows as 0.
  await type('库存数量', String(stock + 5))
  await waitFor('0')
  await type('库存数量', '30')
  const sheet = document.querySelector('[aria-label=修改库存]')!
  // And while somebody is typing.
  sku!.stock = 20
  await tapLast('确认', sheet)
  // 30 no longer fits the 20 that are left, so the first press only cuts the field to 20. Had it
  // taken them, the 15 typed next could not leave 20 - 15 = 5.
  await vi.waitFor(() => expect(sheet.querySelector('input')!.value).toBe('20'))
  await type('库存数量', '15')
  await tapLast('确认', sheet)
  await vi.waitFor(() => expect(sku!.stock).toBe(5))

  await tapIn(page, name, '下架')
  await waitFor('下架选中的商品')
  await tapLast('确认')
  // The number in the tab counts these goods too, so waiting for it makes sure that they have
  // moved before the tab is opened.
  await waitFor('仓库中(3)')
  await tap('仓库中(3)')
  await waitFor(name)
  await tapIn(page, name, '删除')
  await tapLast('确认')
  await waitFor('回收站(2)')
  expect(product).toMatchObject({ shown: false, recycled: true })
})

test('the categories of a store narrow its goods down', async () => {
  const page = await showPage(catalogue, { mer_id: 1 }, { as: 'merchant' })
  await page.waitFor('全部店铺分类')
  await page.tap('全部店铺分类')
  await page.waitFor('清洁纸品')
  await page.tap('清洁纸品')
  await page.tap('确定')
  // The cards are matched with the records by their titles to learn the shelf of the goods. A set
  // drops repeats, so a single entry means that nothing of another category is left.
  const shelves = () =>
    new Set(
      [...page.view().querySelectorAll('article .title')].map(({ textContent }) => productIn(page, textContent).shelf),
    )
  await vi.waitFor(() => expect(shelves()).toEqual(new Set(['清洁纸品'])))
  await page.tap('清除店铺分类')
  await vi.waitFor(() => expect(shelves().size).toBeGreaterThan(1))
})

test('several go at once, and only those that were chosen', async () => {
  const page = await showPage(catalogue, { mer_id: 1, type: 2 }, { as: 'merchant' })
  const { waitFor, tap } = page
  await waitFor('批量操作')
  // Goods of store 1 itself that are off the shelf but not thrown away, which are those the list
  // should offer here.
  const isWaiting = ({ store, station, shown, recycled }: Product) => store === 1 && !station && !shown && !recycled
  const waiting = () => trade(page.sandbox.world).products.filter(isWaiting)
  // The test needs exactly two of them at the start: one is chosen, and at the end the other has
  // to be all that still waits.
  const [one, other] = waiting()
  await tap('批量操作')
  await tap('批量上架')
  // Without a choice there is only a notice; no question is asked and nothing moves.
  expect(notice.text).toBe('请选择商品')
  await tapIn(page, one!.name, `选择${one!.name}`)
  await tap('批量上架')
  await waitFor('上架选中的商品')
  await tapLast('确认')
  await vi.waitFor(() => expect(waiting()).toEqual([other]))
})

test('what a store sells is sorted into its own categories, and what sending it costs is written down', async () => {
  const { waitFor, tap, type, sandbox } = await showPage(catalogue, { mer_id: 1, key: 1 }, { as: 'merchant' })
  await waitFor('添加分类')
  await tap('添加分类')
  await waitFor('上级分类')
  await type('请输入分类', '换季清仓')
  await tap('确定')
  await waitFor('换季清仓')

  await tap('运费模版')
  await waitFor('新增运费模板')
  await tap('新增运费模板')
  await waitFor('保存')
  await type('填写模板名称', '大件物流')
  await type('填写运费说明', '送货上楼')
  await tap('保存')
  // A template without a region is refused, so the amounts have to be filled in first.
  expect(notice.text).toBe('请编辑配送区域及运费')
  await tap('去编辑')
  for (const [holder, text] of [
    ['请填写首件数量', '1'],
    ['请填写运费金额', '30'],
    ['请填写续件数量', '1'],
    ['请填写续费金额', '12.5'],
  ] as const)
    await type(holder, text)
  // The sheet for the region has a 保存 of its own above that of the page, so the last one is meant.
  await tapLast('保存')
  await waitFor('1个区域，去编辑')
  await tap('保存')
  await waitFor('大件物流')
  // What was typed as text is kept as numbers: "12.5" becomes 12.5.
  expect(trade(sandbox.world).stores[0]!.freights.at(-1)).toMatchObject({
    name: '大件物流',
    region: [{ first: 1, first_price: 30, continue_price: 12.5 }],
  })
})

test('a post station takes goods off the shelf and on again, and offers them to other stations', async () => {
  const page = await showPage(
    'packages/mall/views/pages/users/post-station/stage',
    { welfare_post_id: 1 },
    { as: 'merchant' },
  )
  const { waitFor, sandbox, text } = page
  const name = '藤编收纳筐 三只套'
  await waitFor(name)
  // The store sells goods of the same name, so the station is part of the search.
  const product = trade(sandbox.world).products.find((one) => one.name === name && one.station === 1)!
  await tapIn(page, name, '下架')
  await waitFor('确定要下架该商品么？')
  await tapLast('确认')
  await vi.waitFor(() => expect(text()).not.toContain(name))
  expect(product.shown).toBe(false)

  await openPage('packages/mall/views/pages/users/post-station/goodsOnSale/index', { welfare_post_id: 1, type: 2 })
  await waitFor(name)
  // No 确认 follows, as the keeper of a station has no question for going on the shelf.
  await tapIn(page, name, '上架')
  await vi.waitFor(() => expect(product.shown).toBe(true))

  await openPage('packages/mall/views/pages/users/post-station/sales_goods', { welfare_post_id: 1 })
  await waitFor(name)
  await tapIn(page, name, '上架到驿站商品库')
  // One call is answered with a refusal. The dialog has to survive it, so that the second 确定 gets
  // through without starting again.
  disturbNext(sandbox.world, 'POST welfare/product/change/:id', { reply: { status: 400, message: '操作频繁' } })
  await tapLast('确定')
  await waitFor('操作频繁')
  await tapLast('确定')
  await waitFor('取消卖货')
  expect(product.offered).toBe(true)
})
