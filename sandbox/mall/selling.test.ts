// One order from both sides of the counter.
import { beforeEach, expect, it, test } from 'vitest'
import {
  createProductApi,
  getMerchantProductDetailApi,
  getProductTabsApi,
  merProductDeleteApi,
  merProductListApi,
  merProductPriceApi,
  merProductStockApi,
} from '@/api/mall/merchant-goods'
import {
  answerRefundApi,
  computeRefundApi,
  createRefundApi,
  getMerchantOrdersApi,
  getMerchantRefundsApi,
  getMerchantStatisticsApi,
  getOrderByCodeApi,
  getOrderNumberApi,
  getTurnoverApi,
  orderDetailAdminApi,
  orderPriceListApi,
  refundConfirmApi,
  shipOrderApi,
  writeOffApi,
} from '@/api/mall/merchant-orders'
import { applySubmitApi, getShopInfoApi, getUserServicesApi, setShopInfoApi, switchShopApi } from '@/api/mall/merchant'
import { createSettleApi } from '@/api/mall/merchant-finance'
import { getSplitAccountApi } from '@/api/mall/merchant-payments'
import { checkPurchaseApi, createPurchaseApi } from '@/api/mall/checkout'
import { getOrderDetailApi, takeOrderApi } from '@/api/mall/orders'
import { getProductDetailApi, getSpuListApi } from '@/api/mall/products'
import { getLibraryApi, getPurchaseOrderListApi, getStationsApi } from '@/api/mall/stations'
import { getLocalStoreListApi, getStoreDetailApi, getStoreListApi } from '@/api/mall/stores'
import { getStoreCustomersApi } from '@/api/mall/store-customers'
import { getAddressListApi } from '@/api/mall/user'
import { Cache } from '@/infrastructure/request/mall-cache'
import { connect } from '../../tests/connect'
import { systemNotices } from '../content/chats/news'
import { smsInbox } from '../content/sms'
import { createToken } from '../core/tokens'
import { day } from '../core/world'
import { createSandbox, type Sandbox } from '../index'
import { applications } from '../trade/applications'
import { groupBy, trade } from '../trade/records'
import { buyer, merchant, newcomer, personBy, secondMerchant, type Person } from '../world/people'

let sandbox: Sandbox
const as = (person: Person) =>
  Cache.set('LOGIN_STATUS_TOKEN', createToken(sandbox.world, person.user_code, 'mall').token)

beforeEach(() => {
  sandbox = createSandbox()
  connect(sandbox)
  as(merchant)
})

const page = { page: 1, limit: 10 }
const parcel = {
  delivery_type: 1,
  is_split: 0,
  split: [] as [],
  delivery_info: [{ delivery_name: 'SF', delivery_id: 'SF100', remark: '' }],
} as const
const first = async (query: { status?: number; is_verify?: 1 }) =>
  (await getMerchantOrdersApi(1, { ...page, ...query })).data.list[0]!

it('what the store sends is on its way for the buyer', async () => {
  const { list } = (await getMerchantOrdersApi(1, { ...page, status: 2 })).data
  const { order_id } = list.find(({ order_type, refunding }) => !order_type && !refunding)!
  await shipOrderApi(1, order_id, { ...parcel, delivery_info: [...parcel.delivery_info] })
  const { buyer: code } = trade(sandbox.world).orders.find(({ id }) => id === order_id)!
  as(personBy(sandbox.world, 'user_code', code)!)
  expect((await getOrderDetailApi(order_id)).data).toMatchObject({
    status: 1,
    delivery_name: '顺丰速运',
    delivery_id: 'SF100',
  })
})

it('goods are handed over for the code, once', async () => {
  const { verify_code, order_id, orderProduct } = await first({ is_verify: 1 })
  expect((await getOrderByCodeApi(1, verify_code)).data.order_id).toBe(order_id)
  const data = orderProduct.map(({ order_product_id, refund_num }) => ({ id: order_product_id, num: refund_num }))
  await writeOffApi(1, order_id, { verify_code, data })
  await expect(writeOffApi(1, order_id, { verify_code, data })).rejects.toBe('订单不能核销')
  expect((await orderDetailAdminApi(1, order_id)).data.status).toBe(2)
})

it('goods wait where the store has said, those of its post station there', async () => {
  const { data: shop } = await getShopInfoApi({ mer_id: 1 })
  await setShopInfoApi({
    ...shop,
    mer_id: 1,
    merCertificate: ['licence.png'],
    servicesType: 0,
    lat: shop.lat!,
    long: shop.long!,
    mer_take_location_val: '',
    mer_take_address: '20 号后门',
    mer_take_day: [1, 2, 3, 4, 5, 6],
    mer_take_time: ['08:30:00', '21:00:00'],
  })
  const { orders } = trade(sandbox.world)
  const takeAt = async (station: number) => {
    const order = orders.find((one) => one.store === 1 && one.station === station && one.way === 'pickup')!
    as(personBy(sandbox.world, 'user_code', order.buyer)!)
    return (await getOrderDetailApi(order.id)).data.take
  }
  expect(await takeAt(0)).toMatchObject({
    mer_take_address: '20 号后门',
    mer_take_day: [1, 2, 3, 4, 5, 6],
    mer_take_time: ['08:30', '21:00'],
  })
  expect(await takeAt(1)).toMatchObject({ mer_take_name: '景田北街驿站', mer_take_time: ['08:30', '22:00'] })
})

it('who only helps in a store decides nothing about its money or the store itself', async () => {
  as(personBy(sandbox.world, 'mobile', '13800000040')!)
  const mer_id = 1
  expect((await getMerchantOrdersApi(mer_id, page)).data.list).not.toHaveLength(0)
  for (const step of [
    switchShopApi({ mer_id, switch: 0 }),
    createSettleApi({ mer_id, settle_price: '37' }),
    getSplitAccountApi({ mer_id }),
  ])
    await expect(step).rejects.toBe('您没有权限进行此操作')
})

it('refunds are agreed to, refused and given', async () => {
  const { list } = (await getMerchantRefundsApi(1, page)).data
  const at = (state: number) => list.find(({ status }) => status === state)!.refund_order_id
  await expect(answerRefundApi(1, at(0), { status: -1, fail_message: '' })).rejects.toBe('请填写拒绝退款的理由')
  await answerRefundApi(1, at(0), { status: 1, fail_message: '' })
  await refundConfirmApi(1, at(2))
  const {
    order_id,
    orderProduct: [line],
    pay_price,
  } = await first({ status: 4 })
  const refund = { [line!.order_product_id]: 1 }
  const wish = { order_id, refund, refund_message: '商品有瑕疵', mer_mark: '' }
  await expect(createRefundApi(1, { ...wish, refund_price: String(Number(pay_price) + 1) })).rejects.toContain(
    '退款金额不能超过',
  )
  // For a scratch the buyer gets something back, and keeps the goods.
  await createRefundApi(1, { ...wish, refund_price: '1.00' })
  expect((await orderDetailAdminApi(1, order_id)).data.refunding).toBe(0)
  const { totalRefundPrice } = (await computeRefundApi(1, { order_id, refund })).data
  await createRefundApi(1, { ...wish, refund_price: String(totalRefundPrice) })
  expect((await orderDetailAdminApi(1, order_id)).data.refunding).toBeGreaterThan(1)
})

test.each<[who: string, person: Person, step: (id: number) => Promise<unknown>]>([
  ['the buyer', buyer, (id) => orderDetailAdminApi(1, id)],
  ['another merchant', secondMerchant, (id) => shipOrderApi(1, id, { ...parcel, delivery_info: [] })],
  ['a merchant by another store of his', merchant, (id) => orderDetailAdminApi(10, id)],
])('%s has no say in a store’s orders', async (_, person, step) => {
  const { order_id } = await first({})
  as(person)
  await expect(step(order_id)).rejects.toBe('您没有权限进行此操作')
})

it('the figures of a store follow its orders', async () => {
  const { order } = (await getMerchantStatisticsApi(1)).data
  expect((await getMerchantOrdersApi(1, { ...page, status: 2 })).data.count).toBe(order!.unshipped)
  const { data: days } = await orderPriceListApi(page, 1)
  expect(days.map(({ day }) => day)).toEqual(
    days
      .map(({ day }) => day)
      .sort()
      .reverse(),
  )
  const [latest, before] = days.map(({ day }) => Math.floor(new Date(`${day} 00:00:00`).getTime() / 1000)) as [
    number,
    number,
  ]
  const period = { start: latest, stop: latest + 86_399, month: 0 } as const
  expect((await getTurnoverApi(1, { ...period, type: 1 })).data.time).toBe(days[0]!.pay_price)
  const change = days[0]!.total - (latest - before === 86_400 ? days[1]!.total : 0)
  expect((await getOrderNumberApi(1, { ...period, type: 2 })).data).toMatchObject({
    time: days[0]!.total,
    increase_time: Math.abs(change),
    increase_time_status: change >= 0 ? 1 : 0,
  })
  expect((await getUserServicesApi()).data.map(({ mer_id }) => mer_id)).toEqual([1])
})

it('stores are found by what they sell and how near they are', async () => {
  const { list } = (await getStoreListApi({ ...page, keyword: '', order: 'location', location: '22.55,114.11' })).data
  const metres = list.map(({ distance }) =>
    distance.endsWith('km') ? parseFloat(distance) * 1000 : parseFloat(distance),
  )
  expect(metres).toEqual([...metres].sort((a, b) => a - b))
  expect((await getStoreDetailApi(list[0]!.mer_id)).data.mer_name).toBe(list[0]!.mer_name)
  expect(
    (await getLocalStoreListApi({ ...page, keyword: '牛肉面', order: '', location: '' })).data.list[0],
  ).toMatchObject({ mer_name: '阿婆牛肉面', distance: '' })
})

it('customers count with what they have not got back; who buys stock for the post station is none', async () => {
  const { list } = (await getStoreCustomersApi({ page: 1, limit: 20, mer_id: 1, nickname: '', user_type: '' })).data
  const own = trade(sandbox.world).orders.filter(({ store, station, buys_for }) => store === 1 && !station && !buys_for)
  const { buyer: code } = own.find(
    ({ stage, buyer: by }) => stage === 'refunded' && own.filter((order) => order.buyer === by).length === 1,
  )!
  expect(list.find(({ uid }) => uid === personBy(sandbox.world, 'user_code', code)!.mall_uid)).toMatchObject({
    pay_num: 1,
    pay_price: '0.00',
  })
  expect(list.map(({ uid }) => uid)).not.toContain(merchant.mall_uid)
})

it('an unpaid order is found by the number that its buyer reads', async () => {
  const { order_id } = await first({ status: 1 })
  const { group } = trade(sandbox.world).orders.find(({ id }) => id === order_id)!
  const { list } = (await getMerchantOrdersApi(1, { ...page, store_name: groupBy(sandbox.world, group).sn })).data
  expect(list.map((order) => order.order_id)).toEqual([order_id])
})

const rows = async (type: number) => (await merProductListApi(1, { ...page, type })).data

it('every list of a merchant holds something, and its tabs count it', async () => {
  const { data: tabs } = await getProductTabsApi(1)
  for (const { name, type } of tabs) expect(name).toBe(name.replace(/\d+/, String((await rows(type)).count)))
  expect(tabs.map(({ name }) => name).filter((name) => name.endsWith('(0)'))).toEqual([])
})

it('new goods are sold once they are approved; stock and price change by SKU', async () => {
  const [known] = (await merProductListApi(1, { ...page, type: 1, keyword: '扫把' })).data.list
  const { data: record } = await getMerchantProductDetailApi(1, known!.product_id)
  const form = {
    ...record,
    store_name: '会唱歌的扫把',
    imageList: record.slider_image,
    delivery_free: '1',
    once_min_count: '',
    sort: '',
    attr: record.attr.map(({ attr_name, attr_values }) => ({ value: attr_name, detail: attr_values })),
    attrValue: record.attrValue.map(({ value_id: _, ...sku }) => ({ ...sku, stock: '5', price: '12.5' })),
  }
  await createProductApi(1, { ...form, postData: form })
  const search = () => getSpuListApi({ page: 1, limit: 10, keyword: '会唱歌' })
  expect([(await rows(6)).list[0]!.store_name, (await search()).data.count]).toEqual(['会唱歌的扫把', 0])
  sandbox.world.advance(86_400_000)
  const [card] = (await search()).data.list
  expect(card).toMatchObject({ price: '12.50', stock: 5 * record.attrValue.length })

  const [sku] = (await getMerchantProductDetailApi(1, card!.product_id)).data.attrValue
  const { value_id } = sku!
  await expect(merProductStockApi(1, card!.product_id, { attr_value: [{ value_id, stock: 6, type: 2 }] })).rejects.toBe(
    '商品库存不足',
  )
  await merProductStockApi(1, card!.product_id, { attr_value: [{ value_id, stock: 5, type: 2 }] })
  await merProductPriceApi(1, card!.product_id, { attr_value: [{ value_id, price: '9.9' }] })
  const { sku: skus } = (await getProductDetailApi(card!.product_id)).data
  expect(skus[sku!.sku]).toMatchObject({ stock: 0, price: '9.90', ticket: 0.2 })
  as(secondMerchant)
  await expect(merProductDeleteApi(10, card!.product_id)).rejects.toBe('商品不存在')
})

it('a post station buys from its store, and has the goods on its own shelf once they are there', async () => {
  const welfare_post_id = (await getStationsApi()).data.list[0]!.id
  const [offer] = (await getLibraryApi({ ...page, welfare_post_id, keyword: '洗碗海绵' })).data.list
  const product = [
    { product_id: offer!.product_id, cart_num: 6, product_attr_unique: offer!.attrValue[0]!.unique, product_type: 0 },
  ]
  const [home] = (await getAddressListApi()).data.list
  const wish = { welfare_post_id, product, address_id: home!.address_id, takes: [] }
  const { key, order_price } = (await checkPurchaseApi(wish)).data
  expect(Number(order_price)).toBeCloseTo(6 * Number(offer!.price), 2)
  const { result } = (
    await createPurchaseApi({
      ...wish,
      key,
      pay_type: 'balance',
      use_coupon: {},
      use_integral: false,
      order_type: 0,
      mark: {},
      receipt_data: {},
      extend: [],
      post: { real_name: '', phone: '' },
      return_url: '',
    })
  ).data
  const { products, orders } = trade(sandbox.world)
  const own = products.find(({ station, origin }) => station === welfare_post_id && origin === offer!.product_id)!
  const shelf = () => own.skus[0]!.stock
  const before = shelf()
  const order_id = orders.find(({ group }) => group === result.order_id)!.id
  await shipOrderApi(1, order_id, { ...parcel, delivery_info: [...parcel.delivery_info] })
  await takeOrderApi(order_id)
  expect(shelf()).toBe(before + 6)
  expect(
    (await getPurchaseOrderListApi({ page: 1, pageSize: 10, welfare_post_id, status: 2, date: '' })).data.list[0]!
      .order_id,
  ).toBe(order_id)
})

it('who applies for a store has an answer in time, also when nobody looks at it', async () => {
  as(newcomer)
  const { world } = sandbox
  const phone = '13911112222'
  const sms = { mobile: phone, event: 'intention', code: '1234', text: '', sent_at: world.now() } as const
  smsInbox(world).unshift({ ...sms, used: false, verified: false })
  const { papers } = applications(world)[0]!
  await applySubmitApi({ ...papers, mer_name: '柚子杂货', phone, code: '1234', salesman_invite_code: '' })
  world.advance(21 * day)
  expect(systemNotices(world).find(({ to }) => to === newcomer.user_code)?.title).toBe('入驻申请已通过')
  expect(trade(world).stores.at(-1)).toMatchObject({ name: '柚子杂货', owner: newcomer.user_code })
})
