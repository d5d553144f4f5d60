// The road from goods to money back, as the app's catalogue walks it.
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, test } from 'vitest'
import {
  addCartApi,
  buyNowApi,
  addPackageApi,
  getBrandListApi,
  getCategoriesApi,
  getDiscountsListApi,
  getFavouriteGoodsApi,
  getHistoryApi,
  getProductDetailApi,
  getProductShowApi,
  getShareCommandApi,
  getSpuListApi,
  getStoreCouponsApi,
  logVisitApi,
  noticeArrivalApi,
  readShareCommandApi,
  receiveCouponApi,
  createRelationApi,
} from '@/api/mall/products'
import {
  changeCartApi,
  checkOrderApi,
  createOrderApi,
  deleteCartApi,
  getCartCountApi,
  getCartListApi,
  getOrderPayStatusApi,
  payOrderApi,
  type OrderCheckRequest,
} from '@/api/mall/checkout'
import { getIntegralInfoApi, getMemberInfoApi } from '@/api/mall/balance'
import { buySvipApi } from '@/api/mall/memberships'
import {
  applyOrderReceiptApi,
  applyRefundApi,
  cancelOrderApi,
  cancelRefundApi,
  getGroupOrderDetailApi,
  getInvoiceApi,
  getOrderCountsApi,
  getOrderDetailApi,
  getOrderExpressApi,
  getOrderListApi,
  getRefundApplyInfoApi,
  getRefundDetailApi,
  getRefundListApi,
  getUnpaidGroupsApi,
  reviewAtOnceApi,
  takeOrderApi,
} from '@/api/mall/orders'
import { getShootMerchantListApi } from '@/api/mall/stores'
import { getAddressListApi, getMallUserApi, getReceiptListApi } from '@/api/mall/user'
import { Cache } from '@/infrastructure/request/mall-cache'
import { connect } from '../../tests/connect'
import { createToken } from '../core/tokens'
import { createSandbox, type Sandbox } from '../index'
import { systemNotices } from '../content/chats/news'
import { cents, yuan } from '../core/amounts'
import { day } from '../core/world'
import { ship } from '../trade/orders'
import { productsForSale, stockOf } from '../trade/products'
import { storeBy, trade, type OrderLine } from '../trade/records'
import { askRefund } from '../trade/refunds'
import { pay } from '../trade/wallets'
import { buyer } from '../world/people'

/**
 * Walks the app's own api functions through a sandbox that is made anew for each test, so what one
 * test buys or changes never reaches the next. Most purchases take the same three steps: put makes
 * a cart line, check has it priced, and order places exactly what was checked. Where the buyer has
 * no call for something, such as shipping, emptying the shelves or letting time pass, the tests
 * act on the sandbox's world directly.
 */
let sandbox: Sandbox
/**
 * The token is made in the current sandbox's world, so this can only run once that sandbox exists.
 */
const logIn = () => Cache.set('LOGIN_STATUS_TOKEN', createToken(sandbox.world, buyer.user_code, 'mall').token)

beforeEach(() => {
  // The order counts: the api functions must be connected to the new sandbox before a test calls
  // them, and the login needs its world.
  sandbox = createSandbox()
  connect(sandbox)
  setActivePinia(createPinia())
  logIn()
})

/**
 * Picks plain goods of a shop that have no station and more than five pieces of their first sku,
 * enough for the small numbers bought here. A second product of the same shop is had with at = 1.
 */
const goodsOf = (shop: number, at = 0) =>
  productsForSale(sandbox.world).filter(
    ({ store, station, kind, skus }) => store === shop && !station && kind === 'goods' && skus[0]!.stock > 5,
  )[at]!

/**
 * With is_new 1 the goods are bought at once, with 0 they go into the cart. Both give a cart id,
 * made a string here because the check takes strings.
 */
async function put(product_id: number, unique: string, is_new: 0 | 1 = 1, cart_num = 1) {
  const { data } = await (is_new ? buyNowApi : addCartApi)({
    product_id,
    cart_num,
    product_attr_unique: unique,
    product_type: 0,
  })
  return String(data.cart_id)
}

/**
 * Ships to the first address of the buyer. What is in more comes last and so replaces the
 * defaults; the request is returned too, because the order has to repeat it.
 */
async function check(cart_id: string[], more: Partial<OrderCheckRequest> = {}) {
  const [home] = (await getAddressListApi()).data.list
  const request = { cart_id, address_id: home!.address_id, takes: [], use_coupon: {}, use_integral: false, ...more }
  return { request, ...(await checkOrderApi(request)).data }
}

/**
 * Sends the checked request again with the key from its answer. The mark is filed under shop 2, so
 * it belongs to that shop's order alone.
 */
const order = ({ request, key }: Awaited<ReturnType<typeof check>>, pay_type: string) =>
  createOrderApi({
    ...request,
    key,
    pay_type,
    order_type: 0,
    mark: { 2: '放门口' },
    receipt_data: {},
    extend: [],
    post: { real_name: '', phone: '' },
    return_url: '',
  })

it('two shops, coupons and points, paid from the balance; each order goes its own way', async () => {
  const fruit = goodsOf(2)
  const lamp = goodsOf(9)
  const cart = [await put(fruit.id, fruit.skus[0]!.unique, 0, 2), await put(lamp.id, lamp.skus[0]!.unique, 0)]
  const before = (await getMallUserApi()).data
  // Empty lists turn coupons down for this check, while the empty object in the next one leaves
  // the choice to the mall.
  const plain = await check(cart, { use_coupon: { 0: [], 2: [], 9: [] } })
  const best = await check(cart, { use_integral: true })
  // The second check uses points as well, yet total_coupon alone must explain the whole difference
  // in price.
  expect(Number(best.order_price)).toBeCloseTo(Number(plain.order_price) - Number(best.total_coupon), 2)
  expect(best.order.map(({ mer_id }) => mer_id)).toEqual([2, 9])

  const reply = await order(best, 'balance')
  expect(reply).toMatchObject({ message: '支付成功', data: { status: 'balance' } })
  expect((await getOrderPayStatusApi(reply.data.result.order_id)).data).toMatchObject({
    paid: 1,
    pay_type: 0,
    pay_price: best.order_price,
  })
  const after = (await getMallUserApi()).data
  expect(Number(before.now_money) - Number(after.now_money)).toBeCloseTo(Number(best.order_price), 2)
  // The points taken must be exactly those that the check announced.
  expect(Number(before.integral) - Number(after.integral)).toBe(best.order_total_integral)
  const { list } = (await getOrderListApi({ page: 1, limit: 20, status: 0 })).data
  // One payment has made two orders, one for each shop. They are sorted because their order among
  // themselves does not matter.
  expect(
    list
      .slice(0, 2)
      .map(({ mer_id }) => mer_id)
      .sort(),
  ).toEqual([2, 9])
  expect(list.find(({ mer_id }) => mer_id === 2)).toMatchObject({ mark: '放门口', pay_type_text: '余额支付' })
  // The key is used up by the first order: sending it again is answered with ORDER_EXIST instead
  // of a second purchase.
  expect(await order(best, 'balance')).toMatchObject({ data: { status: 'ORDER_EXIST' } })
})

// The status need not repeat the method: hfWxLite is answered with shengWxLite.
test.each([
  ['weixin', 'weixinApp'],
  ['alipay', 'alipayApp'],
  ['hfWxLite', 'shengWxLite'],
  ['hfAlipay', 'hfAlipay'],
  ['adapayAlipay', 'adapayAlipay'],
  ['sand', 'sand'],
])('%s is answered with %s, and a paid bill makes a paid order', async (method, status) => {
  const mug = goodsOf(1)
  const { data } = await order(await check([await put(mug.id, mug.skus[0]!.unique)]), method)
  expect(data.status).toBe(status)
  const { order_id } = data.result
  expect((await getGroupOrderDetailApi(order_id)).data.group_order_id).toBe(order_id)
  // Choosing a way to pay does not pay yet; the order stays unpaid until the cashier is called
  // below.
  expect((await getOrderPayStatusApi(order_id)).data.paid).toBe(0)
  // In the end the buyer takes another way: the cashier.
  await payOrderApi(order_id, { type: 'shengAlipay' })
  // The cashier knows the bill by the word mall and the id of the order group.
  await sandbox.app.request(`/sandbox/cashier/pay/mall-${order_id}`, { method: 'POST' })
  // The pay type is 5 in every row of the table, since it follows the way chosen last and not the
  // method the order was made with.
  expect((await getOrderPayStatusApi(order_id)).data).toMatchObject({ paid: 1, pay_type: 5 })
  await expect(cancelOrderApi(order_id)).rejects.toBe('订单已支付，不能取消')
})

it('points of an order that is cancelled count neither as spent nor as gained', async () => {
  const figures = async () => (await getIntegralInfoApi()).data
  const before = await figures()
  const mug = goodsOf(1)
  const best = await check([await put(mug.id, mug.skus[0]!.unique)], { use_integral: true })
  const { data } = await order(best, 'alipay')
  // Compared with the bare number and not with a difference, so this counts on no points having
  // been spent before.
  expect((await figures()).deductionIntegral).toBe(best.order_total_integral)
  await cancelOrderApi(data.result.order_id)
  // All figures are compared, so a cancelled order may leave no trace in any of them.
  expect(await figures()).toEqual(before)
})

it('the cart adds up, changes and empties', async () => {
  const [one, other] = [goodsOf(12), goodsOf(12, 1)]
  const count = async () => (await getCartCountApi()).data[0]!.count
  const start = await count()
  const first = await put(one.id, one.skus[0]!.unique, 0, 2)
  // The same sku again joins the line that is there and gives back its id, which now holds 2 + 1 =
  // 3 pieces.
  expect(await put(one.id, one.skus[0]!.unique, 0)).toBe(first)
  await put(other.id, other.skus[0]!.unique, 0)
  // Pieces are counted, not lines: 2 + 1 of the first product and 1 of the other make 4.
  expect(await count()).toBe(start + 4)
  await changeCartApi(first, { cart_num: 1 })
  await expect(changeCartApi(first, { cart_num: 9999 })).rejects.toBe(`${one.name}库存不足`)
  // Goods taken off the shelf move from their shop's list to the failed ones, so only the first
  // product's line, changed to 1, is left for shop 12.
  other.shown = false
  const { list, fail } = (await getCartListApi()).data
  expect(list.find(({ mer_id }) => mer_id === 12)!.list.map(({ cart_num }) => cart_num)).toEqual([1])
  expect(fail!.map(({ product_id }) => product_id)).toContain(other.id)
  // Failed lines are still in the cart and have to be deleted by their ids like the others.
  await deleteCartApi({ cart_id: [first, ...fail!.map(({ cart_id }) => cart_id)] })
  expect((await getCartListApi()).data.list.some(({ mer_id }) => mer_id === 12)).toBe(false)
})

it('the lists of the buyer show every point of the way, and their buttons work', async () => {
  const counts = async () => (await getOrderCountsApi()).data
  const page = { page: 1, limit: 20 }
  const before = await counts()
  // The new world must already hold something at every stage, or the steps below would have
  // nothing to work on.
  expect(Object.values(before).every((count) => Number(count) > 0)).toBe(true)
  const [group] = (await getUnpaidGroupsApi(page)).data.list
  // An unpaid purchase is cancelled as a whole group, not order by order.
  await cancelOrderApi(group!.group_order_id)
  const [sent] = (await getOrderListApi({ ...page, status: 1 })).data.list
  expect((await getOrderExpressApi(sent!.order_id)).data.express[0]!.express.length).toBeGreaterThan(1)
  // Taking the goods has to come before the review, which moves the order on to status 3.
  await takeOrderApi(sent!.order_id)
  await reviewAtOnceApi({ order_id: sent!.order_id, content: '很好' })
  expect((await getOrderDetailApi(sent!.order_id)).data.status).toBe(3)
  // One order left the unpaid and one the sent. The latter went into the orders to be reviewed and
  // out again, so that count is the same as before.
  expect(await counts()).toMatchObject({
    noPay: before.noPay - 1,
    noDeliver: before.noDeliver - 1,
    noComment: before.noComment,
  })
})

it('a refund is asked for, shown and taken back', async () => {
  const { list } = (await getOrderListApi({ page: 1, limit: 20, status: 0 })).data
  // Any order that may still be refunded will do; its lines are then all asked back together.
  const bought = list.find(({ refund_status }) => refund_status)!
  const ids = bought.orderProduct.map(({ order_product_id }) => order_product_id).join()
  const { data: info } = await getRefundApplyInfoApi(bought.order_id, { ids, type: 2 })
  // The full sum is the goods and the postage together, written with two decimals so that it can
  // be compared with the answer as text.
  const refund_price = (Number(info.total_refund_price) + Number(info.postage_price)).toFixed(2)
  const ask = (price: string) =>
    applyRefundApi(bought.order_id, {
      type: '2',
      refund_type: '1',
      num: '',
      ids,
      mark: '',
      refund_price: price,
      pics: ['a'],
    })
  // A sum that is too high is refused before anything is recorded, so the same lines can be asked
  // back right after it.
  await expect(ask('99999')).rejects.toContain('退款金额不能超过')
  const { refund_order_id } = (await ask(refund_price)).data
  expect((await getOrderDetailApi(bought.order_id)).data.orderProduct.every(({ is_refund }) => is_refund === 1)).toBe(
    true,
  )
  expect((await getRefundDetailApi(refund_order_id)).data).toMatchObject({ status: 0, refund_price })
  await cancelRefundApi(refund_order_id)
  // Taking a refund back does not delete it: it stays in the list with status -2.
  expect((await getRefundListApi({ page: 1, limit: 15, type: 2 })).data.list[0]).toMatchObject({
    refund_order_id,
    status: -2,
  })
})

it('what is refunded is neither invoiced nor promised points for', async () => {
  // Both products come from shop 1, so that they end up in one order with two lines, of which one
  // can go back.
  const mug = goodsOf(1)
  const lamp = goodsOf(1, 1)
  await order(
    await check([await put(mug.id, mug.skus[0]!.unique), await put(lamp.id, lamp.skus[0]!.unique)]),
    'balance',
  )
  // The order just placed is the last in the world's list.
  const made = trade(sandbox.world).orders.at(-1)!
  const [kept, back] = made.lines as [OrderLine, OrderLine]
  const coming = async () => (await getIntegralInfoApi()).data.lockIntegral
  const before = Number(await coming())
  // The seller starts this refund, and its amount counts at once for the points and the invoice.
  const refund = askRefund(sandbox.world, made, 'seller', { pieces: [{ line: back.id, number: 1 }] })
  const rest = cents(made.amount - refund.amount)
  // Points are rounded down from the order's whole sum. With 100.50 paid and 30.70 refunded, 100
  // becomes 69, a loss of 31, where rounding the refund by itself would give 30.
  expect(Number(await coming())).toBe(before - Math.floor(made.amount) + Math.floor(rest))

  // The buyer can only take what is on its way, and shipping is the seller's part, so it is done
  // in the world itself.
  ship(sandbox.world, made, [{ type: 3, name: '', number: '', remark: '' }])
  await takeOrderApi(made.id)
  await applyOrderReceiptApi(made.id, (await getReceiptListApi()).data[0]!)
  // The invoice is looked at a day after it was asked for, when it has to be there.
  sandbox.world.advance(day)
  const { data: invoice } = await getInvoiceApi(made.id)
  expect(invoice).toMatchObject({ status: 1, order_price: yuan(rest) })
  const paper = await (await sandbox.app.request(invoice.invoice_url)).text()
  // The paper must name the line that was kept and the reduced sum, and must not mention the line
  // that went back.
  expect([kept.name, back.name, rest.toFixed(2)].map((words) => paper.includes(words))).toEqual([true, false, true])
})

it('goods are found, liked, looked at and shared', async () => {
  const page = { page: 1, limit: 30 }
  const { list } = (await getSpuListApi({ ...page, keyword: '登山', order: 'price_asc' })).data
  const shoe = list.at(-1)!
  // Prices arrive as texts and are compared as numbers, since as text 100 would come before 20.
  // The sort works on a fresh array, not on the list itself.
  expect(list.map(({ price }) => Number(price))).toEqual(list.map(({ price }) => Number(price)).sort((a, b) => a - b))
  // The word is typed without the space that the name has, and must be found all the same.
  expect((await getSpuListApi({ ...page, keyword: 'T恤' })).data.list[0]!.store_name).toContain('T 恤')
  // 服饰鞋包 is a category, too.
  expect((await getSpuListApi({ ...page, keyword: '鞋' })).data.list.map(({ store_name }) => store_name)).not.toContain(
    '植鞣皮钥匙扣',
  )
  const { data: detail } = await getProductDetailApi(shoe.product_id)
  // Every combination of values has its sku: three colours in four sizes would make 12.
  expect(Object.keys(detail.sku)).toHaveLength(
    detail.attr.reduce((all, { attr_values }) => all * attr_values.length, 1),
  )
  expect((await getProductShowApi(shoe.product_id)).data.merchant!.mer_id).toBe(shoe.mer_id)
  const [leaf] = (await getCategoriesApi()).data.list[0]!.children![0]!.children!
  expect((await getSpuListApi({ ...page, cate_pid: leaf!.store_category_id })).data.count).toBe(5)

  await createRelationApi({ type: 0, type_id: shoe.product_id })
  // The visit is logged as a page address; which product was looked at has to be read from its id.
  await logVisitApi({ page: `/packages/mall/views/pages/goods_details/index?id=${shoe.product_id}` })
  // A shop on holiday keeps its goods.
  const shop = storeBy(sandbox.world, shoe.mer_id)
  shop.open = false
  expect((await getFavouriteGoodsApi(page)).data.list[0]).toMatchObject({
    type_id: shoe.product_id,
    spu: { status: 1 },
  })
  // Opened again, so that the steps after this do not depend on the holiday.
  shop.open = true
  expect((await getHistoryApi(page)).data.list[0]!.list[0]!.spu!.product_id).toBe(shoe.product_id)
  const { str } = (await getShareCommandApi({ id: shoe.product_id, product_type: 0 })).data
  expect(str).toMatch(/^(\/@[1-9]).*\*\//)
  expect((await readShareCommandApi({ key: str })).data).toMatchObject({
    data: { product_id: shoe.product_id },
    user: { uid: buyer.mall_uid },
  })
})

it('guests may narrow down goods and shops', async () => {
  // Every test starts logged in, so a guest has to drop the token first.
  Cache.clear('LOGIN_STATUS_TOKEN')
  expect((await getBrandListApi({ keyword: '登山鞋' })).data.list.map(({ brand_name }) => brand_name)).toEqual([
    '山行者户外',
  ])
  const nearby = {
    page: 1,
    limit: 5,
    u_long: 114.05,
    u_lat: 22.54,
    city: '',
    industry_id: '',
    manage_id: '',
    order: '',
  } as const
  // As many shops as the limit allows, so there must be at least five to choose from.
  expect((await getShootMerchantListApi(nearby)).data.list).toHaveLength(5)
})

it('a coupon is taken once and then applies by itself; a package has its own price', async () => {
  const [coupon] = (await getStoreCouponsApi(10)).data
  await receiveCouponApi(coupon!.coupon_id)
  await expect(receiveCouponApi(coupon!.coupon_id)).rejects.toBe('您已领取过该优惠券')
  const tent = productsForSale(sandbox.world).find(({ name }) => name.includes('帐篷'))!
  const {
    order: [store],
  } = await check([await put(tent.id, tent.skus[0]!.unique)])
  // The check names no coupon, so the one that is ticked was chosen by the mall. Exactly one is
  // expected, even if more would fit.
  expect(store!.coupon.filter(({ checked }) => checked)).toHaveLength(1)

  const [camp] = (await getDiscountsListApi({ product_id: tent.id })).data.list
  // Each product of the package needs a sku of its own, here the first that has stock.
  const data = camp!.discountsProduct.map(({ product_id, product }) => ({
    product_id,
    cart_num: 1,
    product_attr_unique: Object.values(product.sku).find(({ stock }) => stock)!.unique,
  }))
  const { cart_id } = (await addPackageApi({ is_new: 1, discount_id: camp!.discount_id, data })).data
  const { order_price, order_type } = await check(cart_id.map(String))
  // Only the order type is fixed here; that the price is a number is all this line asks, as its
  // size is judged below.
  expect([order_type, Number(order_price)]).toEqual([10, expect.any(Number)])
  // The sum of the ordinary prices of the package's products, which the package has to beat.
  const apart = camp!.discountsProduct.reduce((sum, { product }) => sum + Number(product.ot_price), 0)
  expect(Number(order_price)).toBeLessThan(apart)
})

it('who waits for goods is told when there are some again', async () => {
  const lamp = goodsOf(9)
  // While there is stock, there is nothing to wait for and the request is refused.
  await expect(noticeArrivalApi({ unique: lamp.skus[0]!.unique, type: 0, product_id: lamp.id })).rejects.toContain(
    '有货',
  )
  // All skus have to be empty, as one with stock would be enough for the product to have some.
  for (const sku of lamp.skus) sku.stock = 0
  await noticeArrivalApi({ unique: '', type: 0, product_id: lamp.id })
  // Nobody fills the shelves by hand: letting two days pass must bring the new stock and the
  // notice with it.
  sandbox.world.advance(2 * day)
  expect(stockOf(lamp)).toBeGreaterThan(0)
  // Only notices addressed to somebody are counted, and the wait must give exactly one, however
  // much time was skipped in one go.
  expect(systemNotices(sandbox.world).filter(({ to, content }) => to && content.includes(lamp.name))).toHaveLength(1)
})

it('what members do brings them double growth, which stays when their membership has run out', async () => {
  const growth = async () => (await getMemberInfoApi()).data.member_value!
  // Pays five points straight into the wallet. The two calls differ in their cause, so they are
  // two separate sign-ins.
  const signIn = (cause: string) =>
    pay(sandbox.world, buyer.user_code, 'points', 5, { cause: `sign-in ${cause}`, title: '每日签到' })
  const before = await growth()
  signIn('before')
  // The clock moves on before and after the purchase, so that one sign-in is clearly earlier than
  // the membership and the other clearly within it.
  sandbox.world.advance(1000)
  await buySvipApi(1, 'balance')
  sandbox.world.advance(1000)
  signIn('as a member')
  // The same five points bring 2 before the membership and 4 during it.
  expect(await growth()).toBe(before + 2 + 4)
  sandbox.world.advance(8 * day)
  // A new token is made after the jump of eight days, so the question does not depend on how long
  // the first one lasts.
  logIn()
  // At least, not exactly: the days in between may add growth, but the doubled 4 must not shrink
  // back to 2.
  expect(await growth()).toBeGreaterThanOrEqual(before + 2 + 4)
})
