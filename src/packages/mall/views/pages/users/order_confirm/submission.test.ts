import { expect, test } from 'vitest'
import type { CheckoutExtendField, OrderCheckResult } from '@/api/mall/checkout'
import { submissionChecks, type Submission } from './submission'

const price = {
  status: 'finish',
  order_model: 0,
  order_type: 0,
  order_price: '50.01',
  order: [{ list: [{}], order: { isTake: 0 } }],
}
const presell = {
  ...price,
  order_type: 2,
  order: [{ list: [{ productPresell: { presell_type: 2 } }], order: { isTake: 0 } }],
}
const fetched = { ...price, order: [...price.order, { list: [{}], order: { isTake: 1 } }] }
const mixed = { ...price, order: [{ ...price.order[0], list: [{ allow_take: true }, { allow_delivery: true }] }] }
const service = { ...price, order_model: 1 }
const field = (key: CheckoutExtendField['key'], value: string | string[], require = true): CheckoutExtendField => ({
  title: '资料',
  key,
  value,
  require,
})

type Case = Partial<Omit<Submission, 'price'>> & { price?: object }

/** What the buyer is told first, or nothing. */
const problem = (change: Case) =>
  submissionChecks({
    price,
    method: 'weixin',
    agreed: false,
    notes: {},
    collector: { real_name: '林一舟', phone: '13800000001' },
    extras: [],
    shortOfMoney: '余额不足！',
    ...change,
  } as unknown as Submission & { price: OrderCheckResult }).find(([passes]) => !passes)?.[1]

test.each<[Case, string | undefined]>([
  [{}, undefined],
  [{ price: { ...price, status: 'noAddress' } }, '请选择收货地址'],
  [{ price: { ...price, status: 'noDeliver' } }, '收货地址不在配送区域'],
  [{ price: { ...service, status: 'noDeliver' } }, '暂不发货'],
  [{ price: { ...mixed, status: 'noDeliver' } }, '商品的配送方式不同，请分开下单'],
  [{ price: presell }, '请阅读并勾选协议，否则无法进行操作'],
  [{ price: presell, agreed: true }, undefined],
  [{ price: service, extras: [field('text', '')] }, '请填写资料'],
  [{ price: service, extras: [field('image', [])] }, '请填写资料'],
  [{ price: service, extras: [field('mobile', '12800000001')] }, '请输入正确的资料'],
  [{ price: service, extras: [field('email', 'a.b@c', false)] }, '请输入正确的资料'],
  [{ price: service, extras: [field('idCard', '440301199001011234'), field('email', '', false)] }, undefined],
  [{ extras: [field('text', '')] }, undefined],
  [{ price: fetched, collector: { real_name: '林一舟', phone: '075583200000' } }, '收货人电话格式不正确'],
  [{ notes: { 2: '放门口', 9: '谢谢😀' } }, '备注不允许输入表情！'],
  [{ notes: { 2: '©' } }, '备注不允许输入表情！'],
  [{ notes: { 2: '©️ 林一舟' } }, undefined],
  [{ now_money: '50.00' }, '余额不足！'],
  [{ now_money: '50.01' }, undefined],
])('%j: %s', (change, text) => expect(problem(change)).toBe(text))
