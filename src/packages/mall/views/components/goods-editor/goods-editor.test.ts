// Goods on their way from a seller's form to the mall.
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { merAttrListApi, updateAttrApi } from '@/api/mall/merchant-goods'
import { goBack, openPage, pressBack, topPage } from '@/platform/pages'
import { playNext } from '@/platform/device/played'
import { storage } from '@/platform/storage'
import { notice } from '@/platform/ui'
import { draftKey } from '@/views/forms/draft'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { writeLike } from '#sandbox/core/dialects'
import { createSandbox } from '#sandbox/index'
import { flatFreight } from '#sandbox/trade/freights'
import { trade, type Product } from '#sandbox/trade/records'
import { showPage } from '../../../../../../tests/show-page'
import { fieldsOf, priceContextOf, waysOf } from './fields'
import { toGoodsForm, type GoodsForm } from './goods-form'
import { stationShelf, storeShelf, type Terms } from './shelves'
import type { PriceContext } from './sku-fields'

const editor = 'packages/mall/views/pages/product/addGoods/index'
const anyPage = 'packages/pexi/views/pages/mine/follow-list'
const stationEditor = 'packages/mall/views/pages/users/post-station/addGoods/index'

const all: Terms = {
  is_authorization_share_benefit: 1,
  is_enable_explosive_integral: true,
  is_enable_auto_delivery: true,
  is_expert_sell: true,
  channel_ratio: 0,
  zones: [],
  welfareTypes: [],
  ways: ['2', '1'],
}
const record = {
  attrValue: [],
  merCateId: [],
  slider_image: [],
  attr: [],
  delivery_way: [],
  detail_images: [],
  store_name: '',
  store_info: '',
}
const blank = toGoodsForm(record as never) as GoodsForm

test.each<[form: Partial<GoodsForm>, terms: Partial<Terms>, rows: string, context: PriceContext, ways: string[]]>([
  [
    {},
    {},
    '商品专区类型 是否自动发货 是否启用奖励分配 是否启用带货佣金分配',
    { award: 0, zone_type: '', share_commission: 0 },
    ['2', '1'],
  ],
  [
    { is_expert_sell: 1 },
    {},
    '商品专区类型 是否自动发货 是否启用奖励分配 是否启用带货佣金分配 佣金类型',
    { award: 0, zone_type: '', share_commission: 1 },
    ['2', '1'],
  ],
  [
    { is_expert_sell: 1 },
    { channel_ratio: 10 },
    '商品专区类型 是否自动发货',
    { award: 0, zone_type: '', channel_ratio: 10 },
    ['2', '1'],
  ],
  [
    { zone_type: 'hot', is_share_benefit: 1 },
    { channel_ratio: 10 },
    '商品专区类型 是否自动发货 是否启用奖励分配',
    { award: 1, zone_type: 'hot' },
    ['2', '1'],
  ],
  [
    { zone_type: 'welfare', welfare_type_id: 0, is_share_benefit: 1 },
    {},
    '商品专区类型 赠送权益',
    { award: 0, zone_type: 'welfare', welfare_type_id: 0 },
    ['1'],
  ],
  [
    { zone_type: 'welfare', welfare_type_id: 3 },
    {},
    '商品专区类型 赠送权益',
    { award: 0, zone_type: 'welfare', welfare_type_id: 3 },
    ['2', '1'],
  ],
])('the zone decides: %o, %o', (changes, more, rows, context, ways) => {
  const form = { ...blank, ...changes }
  const terms = { ...all, ...more }
  expect(
    fieldsOf(form, terms, storeShelf('1'), () => {})[2]!
      .map(({ label }) => label)
      .join(' '),
  ).toBe(rows)
  expect(priceContextOf(form, terms)).toEqual(context)
  expect(waysOf(form, terms)).toEqual(ways)
})

/** What the editor writes itself, or the review, is left out. */
const known = ({
  id,
  pictures,
  specs,
  ways,
  zone,
  freight,
  refundable,
  about,
  video,
  category,
  shelf,
  unit,
  skus,
}: Product) =>
  structuredClone({
    id,
    pictures,
    specs,
    ways,
    zone,
    freight,
    refundable,
    about,
    video,
    category,
    shelf,
    unit,
    skus: skus.map(({ more: _, ...sku }) => sku),
  })

test.each([
  ['a store', editor, { mer_id: 1 }, 0, '提交审核（通过后，自动上架）', { brokerage: 3.5 }],
  ['a post station', stationEditor, { welfare_post_id: 1 }, 1, '提交审核', { welfare_post_commission: '2' }],
] as const)('what %s leaves untouched stays as it is', async (_, route, seller, station, submit, more) => {
  const { sandbox, waitFor, type, tap, text } = await showPage(anyPage, {}, { as: 'merchant' })
  const product = trade(sandbox.world).products.find(
    (one) => one.store === 1 && one.station === station && one.specs.length,
  )!
  // No field of the editor shows this.
  product.skus[0]!.more = more
  const before = known(product)
  await openPage(route, { ...seller, product_id: product.id })
  await waitFor(submit)
  await type('最多输入60个汉字', '换了名字的商品')
  await tap(submit)
  await vi.waitFor(() => expect(notice.text).toBe('提交成功'))
  expect(product).toMatchObject({ name: '换了名字的商品', review: 'waiting' })
  expect(known(product)).toEqual(before)
  expect(product.skus[0]!.more).toMatchObject(more)
  await tap('返回')
  expect(text()).not.toContain('退出不会保存')
})

test.each([
  ['a store', editor, { mer_id: 1 }, storeShelf('1'), 0],
  ['a post station', stationEditor, { welfare_post_id: 1 }, stationShelf('1'), 1],
] as const)(
  'new goods of %s are there once, although the answer gets lost',
  async (_, route, seller, shelf, station) => {
    const { world, tap, waitFor } = await showPage(anyPage, {}, { as: 'merchant' })
    const { products } = trade(world)
    const similar = products.find((one) => one.store === 1 && one.station === station && !one.specs.length)!
    storage.set(draftKey('addGoodsFormData', shelf.seller), {
      ...toGoodsForm(await shelf.product(String(similar.id))),
      store_name: '新来的',
    } as never)
    await openPage(route, seller)
    await waitFor(shelf.submitText)
    // Not all servers count their lists.
    writeLike(world, 'least')
    disturbNext(world, station ? 'POST welfare/product/add' : 'POST server/:mer_id/product/create', { lost: true })
    await tap(shelf.submitText)
    await vi.waitFor(() => expect(notice.text).toBe('提交成功'))
    expect(products.filter(({ name }) => name === '新来的')).toHaveLength(1)
  },
)

test('what has been written is there again, until it is given up', async () => {
  const { type, tap, waitFor, view } = await showPage(editor, { mer_id: 1 }, { as: 'merchant' })
  const title = () => view().querySelector<HTMLInputElement>('[placeholder=最多输入60个汉字]')!.value
  const again = async () => {
    await openPage(editor, { mer_id: 1 })
    await waitFor('多规格')
  }
  await waitFor('多规格')
  await type('最多输入60个汉字', '写到一半')
  await tap('价格 请设置价格')
  await type('请填写售价', '30')
  await tap('保存')
  expect(notice.text).toBe('请输入成本价')
  await tap('关闭')
  await tap('提交审核（通过后，自动上架）')
  expect(notice.text).toBe('请上传商品图片')

  await goBack()
  await again()
  expect(title()).toBe('写到一半')
  await tap('价格 请设置价格')
  expect(view().querySelector<HTMLInputElement>('[placeholder=请填写售价]')!.value).toBe('30')
  await tap('关闭')
  await tap('返回')
  await tap('退出')
  await again()
  expect(title()).toBe('')
})

test('new goods let go of a freight template that is thrown away', async () => {
  storage.set(draftKey('addGoodsFormData', 'store 1'), {
    delivery_way: ['2'],
    delivery_free: 0,
    temp_id: 99,
    tempName: '不要了的模板',
  } as never)
  const { text, waitFor } = await showPage(editor, { mer_id: 1 }, { as: 'merchant' })
  await waitFor('请选择运费模板')
  expect(text()).not.toContain('不要了的模板')
})

test('an interrupted change of goods on sale goes on, with their stock and prices of today and what the editor has no field for', async () => {
  const { id: product_id } = trade(createSandbox().world).products.find(
    (one) => one.store === 1 && !one.station && !one.specs.length,
  )!
  const { sandbox, type, tap, waitFor, view } = await showPage(editor, { mer_id: 1, product_id }, { as: 'merchant' })
  const product = trade(sandbox.world).products.find(({ id }) => id === product_id)!
  await waitFor('多规格')
  await type('最多输入60个汉字', '写到一半')
  await tap(view().querySelector('[aria-label^="价格 "]')!.getAttribute('aria-label')!)
  await type('请填写售价', '999')
  await tap('保存')
  await goBack()

  Object.assign(product.skus[0]!, { stock: 3, price: 32 })
  product.more = { ...product.more, brand: { brand_id: 7, brand_name: '禾木' } }
  disturbNext(sandbox.world, 'GET h5/product/getWelfareList', { status: 500 })
  await openPage(editor, { mer_id: 1, product_id })
  await waitFor('继续编辑')
  await tap('继续编辑')
  await tap('提交审核（通过后，自动上架）')
  await vi.waitFor(() => expect(product.name).toBe('写到一半'))
  expect(product.skus[0]).toMatchObject({ stock: 3, price: 32 })
  const sent = callLog(sandbox.world).findLast(
    ({ operation }) => operation === 'POST server/:mer_id/product/update/:id',
  )!
  expect(sent.data).toMatchObject({ brand_id: 7, product_id })
})

test('a template that has got another colour brings it, and nothing has to be written again', async () => {
  const world = createSandbox().world
  const { id: product_id } = trade(world).products.find(
    (one) => one.store === 1 && !one.station && one.specs.length === 1,
  )!
  const { sandbox, tap, waitFor, view } = await showPage(editor, { mer_id: 1, product_id }, { as: 'merchant' })
  const product = trade(sandbox.world).products.find(({ id }) => id === product_id)!
  const before = product.skus.map(({ values, price, stock }) => ({ values, price, stock }))
  await waitFor('多规格')
  const { data } = await merAttrListApi(1, { page: 1, limit: 999, keyword: '' })
  const { attr_template_id: id, ...template } = data.list.find(
    ({ template_value: [first] }) => first!.detail.join() === product.specs[0]!.values.join(),
  )!
  template.template_value[0]!.detail.push('樱花粉')
  await updateAttrApi(1, id, template)

  const row = (name: string) => view().querySelector(`[aria-label^="${name} "]`)!.getAttribute('aria-label')!
  await tap(row('选择规格'))
  await waitFor('请选择规格')
  // Its name stands in the row behind the sheet as well.
  const onSheet = [...view().querySelectorAll<HTMLElement>('[aria-modal] *')]
  onSheet.findLast(({ textContent }) => textContent === template.template_name)!.click()
  await nextTick()
  expect(row('价格')).toBe('价格 请设置价格')
  await tap('价格 请设置价格')
  await waitFor('设置价格-多规格')
  await tap('保存')
  expect(notice.text).toBe('请输入售价')
  for (const [label, text] of [
    ['售价', '30'],
    ['成本价', '20'],
    ['原价', '40'],
    ['库存', '5'],
  ] as const) {
    const field = [...view().querySelectorAll<HTMLInputElement>(`[placeholder*="${label}"]`)].at(-1)!
    field.value = text
    field.dispatchEvent(new Event('input', { bubbles: true }))
  }
  await tap('保存')
  await tap('提交审核（通过后，自动上架）')
  await vi.waitFor(() => expect(notice.text).toBe('提交成功'))
  expect(product.skus.map(({ values, price, stock }) => ({ values, price, stock }))).toEqual([
    ...before,
    { values: ['樱花粉'], price: 30, stock: 5 },
  ])
})

test('a category is taken once all its levels are chosen, and half of it stays on the sheet', async () => {
  const { tap, waitFor, view } = await showPage(editor, { mer_id: 1 }, { as: 'merchant' })
  const pills = () => [...view().querySelectorAll<HTMLElement>('[aria-modal] .choice-pills button')]
  await waitFor('多规格')
  await tap('平台商品分类 请选择平台分类')
  await waitFor('选择一级类目')
  await tap('本地美食')
  await tap('确认')
  expect(notice.text).toBe('请选择到三级类目')
  for (const level of ['二', '三']) {
    await waitFor(`选择${level}级类目`)
    pills()[0]!.click()
  }
  await tap('确认')
  expect(view().querySelector('[aria-label^="平台商品分类 本地美食-"]')).toBeTruthy()
})

test('goods without specifications are bought with the cover that they have now', async () => {
  const { id: product_id } = trade(createSandbox().world).products.find(
    (one) => one.store === 1 && !one.station && !one.specs.length && one.pictures.length > 1,
  )!
  const { sandbox, tap, waitFor } = await showPage(editor, { mer_id: 1, product_id }, { as: 'merchant' })
  const product = trade(sandbox.world).products.find(({ id }) => id === product_id)!
  const [, next] = product.pictures
  await waitFor('多规格')
  await tap('删除')
  await tap('提交审核（通过后，自动上架）')
  await vi.waitFor(() => expect(product.pictures[0]).toBe(next))
  expect(product.skus[0]!.picture).toBe(next)
})

test('a seller whose freight goes by weight finds the weight with the prices, and is asked for it once', async () => {
  const { sandbox, tap, type, waitFor } = await showPage(anyPage, {}, { as: 'merchant' })
  const { products, stores } = trade(sandbox.world)
  const product = products.find((one) => one.store === 1 && !one.station && one.specs.length)!
  const store = stores.find(({ id }) => id === 1)!
  store.freights.push({ ...flatFreight(777, '重货', '', 8), type: 1 })
  Object.assign(product, { freight: 777, ways: ['express'] })
  for (const sku of product.skus) sku.more = { ...sku.more, weight: 2.5 }
  product.skus[0]!.more!.weight = 0
  await openPage(editor, { mer_id: 1, product_id: product.id })
  const submit = '提交审核（通过后，自动上架）'
  await waitFor(submit)
  await tap(submit)
  await waitFor('没有填写重量')
  await tap('去填写')
  await type('请填写商品重量', '3')
  await tap('保存')
  await tap(submit)
  await waitFor('提交成功')
  expect(Number(product.skus[0]!.more!.weight)).toBe(3)
})

test('whoever goes back while their goods are sent is not told that they would be lost', async () => {
  const { sandbox, tap, waitFor } = await showPage(anyPage, {}, { as: 'merchant' })
  const product = trade(sandbox.world).products.find((one) => one.store === 1 && !one.station)!
  await openPage(editor, { mer_id: 1, product_id: product.id })
  await waitFor('提交审核（通过后，自动上架）')
  disturbNext(sandbox.world, 'GET server/:mer_id/product/detail/:id', { delay: 500 })
  await tap('提交审核（通过后，自动上架）')
  pressBack()
  await vi.waitFor(() => expect(topPage()!.route).toBe(anyPage))
  await waitFor('提交成功')
})

test('a list that comes late is not offered on the sheet of another one', async () => {
  const { world, tap, waitFor, text } = await showPage(editor, { mer_id: 1 }, { as: 'merchant' })
  const templates = 'GET server/:mer_id/attr/lst'
  const answered = () => callLog(world).filter(({ operation }) => operation === templates).length
  await waitFor('多规格')
  await tap('多规格')
  await tap('选择规格 去选择')
  await waitFor('竹浆本色抽纸 规格')
  const before = answered()
  disturbNext(world, templates, { delay: 300 })
  await openPage('packages/pexi/views/pages/publish/agreement')
  await goBack()
  await tap('关闭')
  await tap('商品专区类型 普通商品')
  await waitFor('选择商品专区类型')
  await vi.waitFor(() => expect(answered()).toBe(before + 1))
  await merAttrListApi(1, { page: 1, limit: 1 })
  expect(text()).not.toContain('竹浆本色抽纸 规格')
})

test('goods are not submitted without the video that is still on its way', async () => {
  const { id: product_id } = trade(createSandbox().world).products.find(
    (one) => one.store === 1 && !one.station && !one.video,
  )!
  const { sandbox, tap, waitFor } = await showPage(editor, { mer_id: 1, product_id }, { as: 'merchant' })
  const product = trade(sandbox.world).products.find(({ id }) => id === product_id)!
  await waitFor('添加视频')
  playNext('pickVideo', { value: new File(['film'], 'film.mp4', { type: 'video/mp4' }) })
  disturbNext(sandbox.world, 'POST upload/video', { delay: 800 })
  await tap('添加视频')
  await tap('从相册选择')
  await waitFor('正在上传...')
  await tap('提交审核（通过后，自动上架）')
  expect(notice.text).toBe('视频上传中，请稍候')
  await waitFor('上传成功')
  await tap('提交审核（通过后，自动上架）')
  await waitFor('提交成功')
  expect(product.video).toMatch(/\.mp4$/)
})
