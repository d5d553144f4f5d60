// An order for a test that needs a certain one.
import type { World } from '#sandbox/core/world'
import { describeActivity } from '#sandbox/mall/orders/as-sent'
import { addressesOf } from '#sandbox/trade/addresses'
import { payByBalance, placeOrder, reprice } from '#sandbox/trade/orders'
import { productsForSale } from '#sandbox/trade/products'
import { quote, sellBy } from '#sandbox/trade/quotes'
import { ordersOf, type Order, type Product } from '#sandbox/trade/records'
import { buyer } from '#sandbox/world/people'

interface Choice {
  number: number
  pickup?: boolean
  /** What the seller asks for all pieces. */
  price?: number
}

/** 林一舟 buys some pieces of a product and pays them from the balance. */
export function buy(world: World, { id, store, skus: [sku] }: Product, { number, pickup, price }: Choice) {
  const lines = [{ id: 1, product: id, sku: sku!.unique, number }]
  const wish = { lines, address: addressesOf(world, buyer)[0], pickup: pickup ? [store] : [] }
  const group = placeOrder(world, quote(world, buyer.user_code, wish))
  const [order] = ordersOf(world, group) as [Order]
  if (price) reprice(world, order, { goods: price, coupon: 0, freight: 0 })
  payByBalance(world, buyer.user_code, `mall-${group.id}`)
  return order
}

/** 林一舟 pays 10 of 50 yuan in advance, and can pay the rest. */
export function payDeposit(world: World) {
  const terms = {
    presell_type: 2,
    delivery_type: 1,
    delivery_day: 3,
    store_name: '',
    final_start_time: '',
    final_end_time: '',
  } as const
  sellBy(2, () => ({ price: 50, stock: 5, deposit: { price: 10, from: world.now(), until: world.now() + 86_400_000 } }))
  describeActivity(2, () => ({ productPresell: terms }))
  const goods = productsForSale(world).find(({ store, kind }) => store === 1 && kind === 'goods')!
  const line = {
    id: 1,
    product: goods.id,
    sku: goods.skus[0]!.unique,
    number: 1,
    activity: { kind: 2 as const, id: 1 },
  }
  const wish = { lines: [line], coupons: { 0: [], 1: [] }, address: addressesOf(world, buyer)[0] }
  const group = placeOrder(world, quote(world, buyer.user_code, wish))
  payByBalance(world, buyer.user_code, `mall-${group.id}`)
  return ordersOf(world, group)[0]!
}
