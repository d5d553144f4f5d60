// One order from both sides of the counter.
import { beforeEach, expect, it, test } from 'vitest'
import {
  answerRefundApi, createRefundApi, getMerchantOrdersApi, getMerchantRefundsApi, getMerchantStatisticsApi, getOrderByCodeApi, orderDetailAdminApi,
  orderPriceListApi, refundConfirmApi, shipOrderApi, writeOffApi,
} from '@/api/mall/merchant-orders'
import { getUserServicesApi } from '@/api/mall/merchant'
import { getOrderDetailApi } from '@/api/mall/orders'
import { getLocalStoreListApi, getStoreDetailApi, getStoreListApi } from '@/api/mall/stores'
import { Cache } from '@/infrastructure/request/mall-cache'
import { connect } from '../../tests/connect'
import { createToken } from '../core/tokens'
import { createSandbox, type Sandbox } from '../index'
import { trade } from '../trade/records'
import { buyer, merchant, personBy, secondMerchant, type Person } from '../world/people'

let sandbox: Sandbox
const as = (person: Person) => Cache.set('LOGIN_STATUS_TOKEN', createToken(sandbox.world, person.user_code, 'mall').token)

beforeEach(() => {
  sandbox = createSandbox()
  connect(sandbox)
  as(merchant)
})

const page = { page: 1, limit: 10 }
const parcel = { delivery_type: 1, is_split: 0, split: [] as [], delivery_info: [{ delivery_name: 'SF', delivery_id: 'SF100', remark: '' }] } as const
const first = async (query: { status?: number, is_verify?: 1 }) => (await getMerchantOrdersApi(1, { ...page, ...query })).data.list[0]!

it('what the store sends is on its way for the buyer', async () => {
  const { data: { list } } = await getMerchantOrdersApi(1, { ...page, status: 2 })
  const { order_id } = list.find(({ order_type, refunding }) => !order_type && !refunding)!
  await shipOrderApi(1, order_id, { ...parcel, delivery_info: [...parcel.delivery_info] })
  const { buyer: code } = trade(sandbox.world).orders.find(({ id }) => id === order_id)!
  as(personBy(sandbox.world, 'user_code', code)!)
  expect((await getOrderDetailApi(order_id)).data).toMatchObject({ status: 1, delivery_name: '顺丰速运', delivery_id: 'SF100' })
})

it('goods are handed over for the code, once', async () => {
  const { verify_code, order_id, orderProduct } = await first({ is_verify: 1 })
  expect((await getOrderByCodeApi(1, verify_code)).data.order_id).toBe(order_id)
  const data = orderProduct.map(({ order_product_id, refund_num }) => ({ id: order_product_id, num: refund_num }))
  await writeOffApi(1, order_id, { verify_code, data })
  await expect(writeOffApi(1, order_id, { verify_code, data })).rejects.toBe('订单不能核销')
  expect((await orderDetailAdminApi(1, order_id)).data.status).toBe(2)
})

it('refunds are agreed to, refused and given', async () => {
  const { data: { list } } = await getMerchantRefundsApi(1, page)
  const at = (state: number) => list.find(({ status }) => status === state)!.refund_order_id
  await expect(answerRefundApi(1, at(0), { status: -1, fail_message: '' })).rejects.toBe('请填写拒绝退款的理由')
  await answerRefundApi(1, at(0), { status: 1, fail_message: '' })
  await refundConfirmApi(1, at(2))
  const { order_id, orderProduct: [line], pay_price } = await first({ status: 4 })
  const refund = { [line!.order_product_id]: 1 }
  const wish = { order_id, refund, refund_message: '商品有瑕疵', mer_mark: '' }
  await expect(createRefundApi(1, { ...wish, refund_price: String(Number(pay_price) + 1) })).rejects.toContain('退款金额不能超过')
  await createRefundApi(1, { ...wish, refund_price: '1.00' })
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
  const { data: { order } } = await getMerchantStatisticsApi(1)
  expect((await getMerchantOrdersApi(1, { ...page, status: 2 })).data.count).toBe(order.unshipped)
  const { data: days } = await orderPriceListApi(page, 1)
  expect(days.map(({ day }) => day)).toEqual(days.map(({ day }) => day).sort().reverse())
  expect((await getUserServicesApi()).data.map(({ mer_id }) => mer_id)).toEqual([1])
})

it('stores are found by what they sell and how near they are', async () => {
  const { data: { list } } = await getStoreListApi({ ...page, keyword: '', order: 'location', location: '22.55,114.11' })
  const metres = list.map(({ distance }) => distance.endsWith('km') ? parseFloat(distance) * 1000 : parseFloat(distance))
  expect(metres).toEqual([...metres].sort((a, b) => a - b))
  expect((await getStoreDetailApi(list[0]!.mer_id)).data.mer_name).toBe(list[0]!.mer_name)
  expect((await getLocalStoreListApi({ ...page, keyword: '牛肉面', order: '', location: '' })).data.list[0]).toMatchObject({ mer_name: '阿婆牛肉面', distance: '' })
})
