// The cart, and what is bought past it.
import type { CartLine, deleteCartApi, getCartCountApi, getCartListApi } from '@/api/mall/checkout'
import type { buyAgainApi } from '@/api/mall/orders'
import type { addCartApi } from '@/api/mall/products'
import { answer, operations, saying, type Call, type Fields } from '../../core/server'
import type { World } from '../../core/world'
import { isMember } from '../../trade/coupons'
import { isForSale, skuOf, stockOf } from '../../trade/products'
import { checkLine, goodsBehind } from '../../trade/quotes'
import {
  deny,
  newId,
  piecesIn,
  productBy,
  storeBy,
  trade,
  type Activity,
  type CartLine as StoredLine,
} from '../../trade/records'
import { toAttributes, toBrief, toSku } from './as-sent'

/**
 * Keeps the lines of all buyers in one list, where `at_once` marks those bought past the cart.
 * Both sorts are made by `addLine`, which has them checked before they are stored. The list, the
 * count and the search for equal SKUs leave out the lines bought at once, while `ownLine` finds
 * either sort by its id. Every look-up of stored lines also compares the buyer, so an id of
 * somebody else's line counts as missing.
 */
const linesOf = ({ world, me }: Call) =>
  trade(world).cart.filter((line) => line.buyer === me.user_code && !line.at_once)

/** Puts goods into the cart, or beside it when they are bought at once. */
export function addLine(
  call: Call,
  { product_id, product_attr_unique = '', cart_num, is_new }: Fields,
  activity?: Activity,
): StoredLine {
  const { world, me } = call
  const product = productBy(world, product_id)
  const sku = skuOf(product, product_attr_unique)
  if (!sku) throw deny('请选择商品规格')
  // The flag may come as text or as a number.
  const at_once = Number(is_new) === 1
  if (!at_once && product.kind !== 'goods') throw deny('该商品不支持加入购物车')
  // A line bought at once never joins one in the cart, so its number stays what was asked for.
  const before = at_once ? undefined : linesOf(call).find((line) => line.sku === sku.unique)
  // The check below has to judge the total: 3 more beside 2 in the cart are checked as 5.
  const number = Number(cart_num) + (before?.number ?? 0)
  const line: StoredLine = {
    id: newId(world),
    buyer: me.user_code,
    product: product.id,
    sku: sku.unique,
    number,
    at_once,
    activity,
  }
  // Its result isn't used, so it refuses by throwing. It has to come before the two steps below,
  // or a refused number would already be stored.
  checkLine(world, me.user_code, line)
  // Changes the stored line in place, so it keeps its id and its position; the new line with its
  // fresh id is dropped.
  if (before) return Object.assign(before, { number })
  trade(world).cart.unshift(line)
  return line
}

export function ownLine({ world, me }: Call, id: unknown) {
  const line = trade(world).cart.find((one) => one.id === Number(id) && one.buyer === me.user_code)
  if (!line) throw deny('购物车中没有该商品')
  return line
}

function toLine(world: World, { id, number, product: product_id, sku: unique, buyer }: StoredLine): CartLine {
  const product = productBy(world, product_id)
  // A SKU may be gone since the line was stored; the first one stands in so that the line can
  // still be shown.
  const sku = product.skus.find((one) => one.unique === unique) ?? product.skus[0]!
  return {
    cart_id: id,
    cart_num: number,
    product_id: product.id,
    product: {
      ...toBrief(product),
      stock: stockOf(product),
      unique: product.specs.length ? '' : sku.unique,
      once_min_count: product.least,
      once_max_count: product.most,
    },
    productAttr: { ...toSku(sku), show_svip_price: isMember(world, buyer) },
    attr: toAttributes(product),
    attrValue: product.skus.map(toSku),
    spu: { spu_id: product.id },
  }
}

/**
 * Decides between the stores' lists and `fail`. A SKU that isn't found counts as having no stock.
 */
const isValid = (world: World, line: StoredLine) => {
  const product = productBy(world, line.product)
  return isForSale(world, product) && (skuOf(product, line.sku)?.stock ?? 0) > 0
}

export default operations({
  'GET user/cart/lst': answer<typeof getCartListApi>((call) => {
    const { world } = call
    const lines = linesOf(call)
    const valid = lines.filter((line) => isValid(world, line))
    // A set keeps the order in which things were added, so the store of the newest valid line
    // comes first.
    const stores = [...new Set(valid.map((line) => productBy(world, line.product).store))]
    return {
      list: stores.map((id) => ({
        mer_id: id,
        mer_name: storeBy(world, id).name,
        hasCoupon: trade(world).offers.filter(({ store, left }) => store === id && left > 0).length,
        list: valid.filter((line) => productBy(world, line.product).store === id).map((line) => toLine(world, line)),
      })),
      fail: lines.filter((line) => !valid.includes(line)).map((line) => toLine(world, line)),
    }
  }),
  'GET user/cart/count': answer<typeof getCartCountApi>((call) => [{ count: piecesIn(linesOf(call)) }]),
  'POST user/cart/create': answer<typeof addCartApi>((call) => {
    const { product_type, group_buying_id, product_id } = call.data
    const kind = Number(product_type ?? 0) as Activity['kind']
    // Kind 0, or none, is an ordinary purchase. For any other kind `product_id` is the id of the
    // activity, and `goodsBehind` finds the goods for it.
    if (!kind) return { cart_id: addLine(call, call.data).id }
    const activity = { kind, id: Number(product_id), group: Number(group_buying_id) || undefined }
    return { cart_id: addLine(call, { ...call.data, product_id: goodsBehind(call.world, activity) }, activity).id }
  }),
  'POST user/cart/change/:id': (call) => {
    const line = ownLine(call, call.params.id)
    // A copy is checked, so a refused change leaves the stored line as it was.
    const wanted = { ...line, number: Number(call.data.cart_num), sku: call.data.product_attr_unique ?? line.sku }
    checkLine(call.world, line.buyer, wanted)
    // `addLine` counts on one line per SKU. The line itself is left out, or changing only its
    // number would be denied.
    const same = linesOf(call).find((other) => other !== line && other.sku === wanted.sku)
    if (same) throw deny('购物车中已有该规格')
    Object.assign(line, wanted)
  },
  'POST user/cart/delete': answer<typeof deleteCartApi>((call) => {
    // All ids are looked up before anything is removed, so one unknown id stops the whole request
    // with the cart untouched.
    const gone = (call.data.cart_id as unknown[]).map((id) => ownLine(call, id))
    const state = trade(call.world)
    // This puts a new array in place of the old one, so a reference to the earlier `cart` would no
    // longer follow changes.
    state.cart = state.cart.filter((line) => !gone.includes(line))
    return saying('删除成功')
  }),
  'POST user/cart/again': answer<typeof buyAgainApi>((call) => ({
    cart_id: (call.data.data as Fields[]).map((line) => addLine(call, { ...line, is_new: 1 }).id),
  })),
})
