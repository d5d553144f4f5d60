// Goods that a store sells together for less.
import type { addPackageApi, DiscountPackage, getDiscountsListApi } from '@/api/mall/products'
import { cents, sum, yuan } from '../../core/amounts'
import { answer, operations, type Fields } from '../../core/server'
import type { World } from '../../core/world'
import { priceOf } from '../../trade/products'
import { sellBy } from '../../trade/quotes'
import { byId, deny, trade, type Product } from '../../trade/records'
import { toAttributes, toSku } from './as-sent'
import { addLine } from './cart'

/** Names of the goods. In a fixed package all are bought, in the others what the buyer likes with the first. */
const packages = [
  {
    id: 1,
    title: '第一次露营',
    fixed: false,
    names: ['三分钟速开帐篷 双人', '折叠露营椅 承重 120 公斤', '轻量防泼水双肩包 20 升'],
  },
  {
    id: 2,
    title: '上山三件套',
    fixed: true,
    names: ['防滑登山鞋 中帮 透气', '羊毛徒步袜 两双 不磨泡', '速干遮阳帽 后颈帘'],
  },
  {
    id: 3,
    title: '搬新家',
    fixed: false,
    names: ['竹浆本色抽纸 24 包 整箱', '家用工具箱 36 件', '藤编收纳筐 三只套', '软毛扫把簸箕 立得住'],
  },
  {
    id: 4,
    title: '好好睡觉',
    fixed: true,
    names: ['水洗棉四件套 1.5 米床', '白鹅绒枕 高低两面', '月亮小夜灯 触摸三档'],
  },
]

const together = (price: number) => cents(price * 0.88)
const goodsOf = (world: World, { names }: (typeof packages)[number]) =>
  names.flatMap((name) => trade(world).products.find((product) => product.name === name && !product.station) ?? [])

sellBy(10, (_, { id }, { price, stock }) => {
  byId(packages, id, '套餐已结束')
  return { price: together(price), stock }
})

function toPackage(world: World, one: (typeof packages)[number]): DiscountPackage {
  const goods = goodsOf(world, one)
  const part = (product: Product, at: number) => {
    const named = { image: product.pictures[0]!, store_name: product.name }
    const skus = product.skus.map((sku) => [
      sku.values.join(','),
      { ...toSku(sku), price: yuan(together(sku.price)), ot_price: yuan(sku.price) },
    ])
    return {
      ...named,
      discount_product_id: one.id * 10 + at,
      product_id: product.id,
      product: {
        ...named,
        price: yuan(together(priceOf(product))),
        ot_price: yuan(priceOf(product)),
        sku: Object.fromEntries(skus),
        attr: toAttributes(product),
      },
    }
  }
  return {
    discount_id: one.id,
    title: one.title,
    type: one.fixed ? 0 : 1,
    count: goods.length,
    is_time: 0,
    stop_time: 0,
    is_limit: 0,
    limit_num: 0,
    max_price: yuan(sum(goods.map((product) => priceOf(product) - together(priceOf(product))))),
    discountsProduct: goods.map(part),
  }
}

export default operations({
  'GET discounts/lst': answer<typeof getDiscountsListApi>(({ world, data }) => {
    const list = packages
      .filter((one) => goodsOf(world, one).some(({ id }) => id === Number(data.product_id)))
      .map((one) => toPackage(world, one))
    return { list, count: list.length }
  }),
  'POST user/cart/batchCreate': answer<typeof addPackageApi>((call) => {
    const one = byId(packages, call.data.discount_id, '套餐已结束')
    const chosen: Fields[] = call.data.data ?? []
    const goods = goodsOf(call.world, one)
    const ids = chosen.map(({ product_id }) => Number(product_id))
    const isWhole =
      goods.every(({ id }, at) => ids.includes(id) || (!one.fixed && at > 0)) &&
      ids.every((id) => goods.some((product) => product.id === id))
    if (!isWhole || ids.length < 2) throw deny('请先选择套餐商品')
    return {
      cart_id: chosen.map((part) => addLine(call, { ...part, cart_num: 1, is_new: 1 }, { kind: 10, id: one.id }).id),
    }
  }),
})
