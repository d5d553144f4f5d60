// An order for a test that needs a certain one.
import type { World } from '#sandbox/core/world'
import { addressesOf } from '#sandbox/trade/addresses'
import { payByBalance, placeOrder } from '#sandbox/trade/orders'
import { quote } from '#sandbox/trade/quotes'
import { ordersOf, type Product } from '#sandbox/trade/records'
import { buyer } from '#sandbox/world/people'

interface Choice { number: number, pickup?: boolean, points?: boolean }

/** 林一舟 buys some pieces of a product and pays them from the balance. */
export function buy(world: World, { id, store, skus: [sku] }: Product, { number, pickup, points }: Choice) {
  const lines = [{ id: 1, product: id, sku: sku!.unique, number }]
  const wish = { lines, address: addressesOf(world, buyer)[0], pickup: pickup ? [store] : [], points }
  const group = placeOrder(world, quote(world, buyer.user_code, wish))
  payByBalance(world, buyer.user_code, `mall-${group.id}`)
  return ordersOf(world, group)[0]!
}
