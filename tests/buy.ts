// An order for a test that needs a certain one.
import type { World } from '#sandbox/core/world'
import { addressesOf } from '#sandbox/trade/addresses'
import { payByBalance, placeOrder, reprice } from '#sandbox/trade/orders'
import { quote } from '#sandbox/trade/quotes'
import { ordersOf, type Order, type Product } from '#sandbox/trade/records'
import { buyer } from '#sandbox/world/people'

interface Choice {
  number: number
  pickup?: boolean
  /** What the seller asks for all pieces. */ price?: number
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
