import { describe, expect, it } from 'vitest'
import type { MallOrder, OrderLine } from '@/api/mall/orders'
import {
  canRefund,
  foundOffersOf,
  gainsOf,
  groupStateOf,
  offersOf,
  ownOffersOf,
  payCountdownText,
  purchaseOffersOf,
  refundRefusal,
  stateOf,
} from './states'

type Changes = Partial<Omit<MallOrder, 'orderProduct'>>
const orderOf = (order: Changes, ...lines: Partial<OrderLine>[]) =>
  ({
    status: 0,
    order_type: 0,
    activity_type: 0,
    delivery_type: 1,
    refund_status: true,
    refund_switch: 1,
    open_receipt: 0,
    takeOrderList: [],
    orderProduct: (lines.length ? lines : [{}]).map((line) => ({
      is_refund: 0,
      refund_num: 1,
      refund_switch: 1,
      is_reply: 0,
      ...line,
    })),
    ...order,
  }) as unknown as MallOrder

const textsOf = (offers: { text: string }[]) => offers.map(({ text }) => text).join(' ')

// What the list offers, what a search offers, and what the order's own page offers.
it.each<[what: string, order: MallOrder, list: string, found: string, own: string]>([
  ['to be sent', orderOf({}), '申请退货 查看详情', '查看详情', '申请退款'],
  [
    'to be sent, with an invoice to have',
    orderOf({ open_receipt: 1 }),
    '申请开票 申请退货 查看详情',
    '查看详情',
    '申请退款',
  ],
  [
    'on its way',
    orderOf({ status: 1 }),
    '申请退货 查看物流 确认收货',
    '查看物流 确认收货',
    '申请退款 查看物流 确认收货',
  ],
  [
    'with a courier',
    orderOf({ status: 1, delivery_type: 2 }),
    '申请退货 查看物流 确认收货',
    '查看物流 确认收货',
    '申请退款 确认收货',
  ],
  [
    'with an electronic waybill',
    orderOf({ status: 1, delivery_type: 4 }),
    '申请退货 确认收货',
    '确认收货',
    '申请退款 查看物流 确认收货',
  ],
  [
    'on its way, being refunded',
    orderOf({ status: 1 }, { is_refund: 1, refund_num: 0 }),
    '查看物流',
    '查看物流 确认收货',
    '查看物流',
  ],
  [
    'on its way, its first line wholly refunded',
    orderOf({ status: 1 }, { is_refund: 3, refund_num: 0 }, {}),
    '申请退货 查看物流 确认收货',
    '查看物流 确认收货',
    '申请退款 查看物流 确认收货',
  ],
  ['received', orderOf({ status: 2 }), '申请退货 一键评价 去评价', '发布种草 去评价', '申请退款 查看物流 再次购买'],
  [
    'received, being refunded',
    orderOf({ status: 2 }, { is_refund: 1, refund_num: 0 }),
    '查看详情',
    '发布种草 去评价',
    '查看物流 再次购买',
  ],
  [
    'received, with one line reviewed and the other being refunded',
    orderOf({ status: 2 }, { is_reply: 1 }, { is_refund: 1, refund_num: 0 }),
    '申请退货 查看详情',
    '发布种草 去评价',
    '申请退款 查看物流 再次购买',
  ],
  [
    'finished',
    orderOf({ status: 3, antChainStatus: true, open_receipt: 1, community_id: 8 }),
    '申请开票 确权证书 再次购买',
    '再次购买',
    '申请开票 删除订单 查看物流 再次购买',
  ],
  [
    'a finished welfare purchase',
    orderOf({ status: 3, activity_type: 10 }),
    '查看详情',
    '查看详情 发布种草',
    '删除订单 查看物流',
  ],
  ['refunded', orderOf({ status: -1, open_receipt: 1 }), '查看详情', '查看详情', ''],
  [
    "a group that isn't full",
    orderOf({ status: 9, activity_type: 4 }),
    '申请退货 查看详情',
    '查看详情',
    '取消拼团 查看拼团',
  ],
  [
    'a presell whose window is to come',
    orderOf({
      status: 10,
      activity_type: 2,
      presellOrder: { activeStatus: 0, pay_price: 9, final_start_time: '2024-06-01 10:00:00' },
    }),
    '',
    '',
    '06月01日 10:00:00 付尾款',
  ],
  [
    'a presell in its window',
    orderOf({ status: 10, activity_type: 2, presellOrder: { activeStatus: 1 } } as Changes),
    '',
    '',
    '立即付款',
  ],
  [
    'a presell that is over',
    orderOf({ status: 11, activity_type: 2, presellOrder: { activeStatus: 2 } } as Changes),
    '',
    '',
    '取消订单',
  ],
])('%s', (_, order, list, found, own) => {
  expect([offersOf(order), foundOffersOf(order, true), ownOffersOf(order)].map(textsOf)).toEqual([list, found, own])
})

it.each<[what: string, order: MallOrder, offers: string]>([
  ['to be sent', orderOf({}), '申请售后'],
  ['on its way', orderOf({ status: 1 }), '申请售后 确认收货'],
  ['on its way, being refunded', orderOf({ status: 1 }, { is_refund: 1 }), '取消售后'],
  ['on its way, refunded in part', orderOf({ status: 1 }, { is_refund: 2 }), '确认收货'],
  ['received', orderOf({ status: 2 }), '申请售后 去评价 一键评价'],
  ['finished', orderOf({ status: 3 }), ''],
])('stock of a post station, %s', (_, order, list) => {
  expect(textsOf(purchaseOffersOf(order))).toBe(list)
})

it('names states', () => {
  const pickup = { order_type: 1 }
  expect(
    [{}, pickup, { ...pickup, takeOrderCount: 2 }, { status: 1 }, { status: 9 }, { status: -1 }].map((order) =>
      stateOf(orderOf(order as Changes)),
    ),
  ).toEqual(['待发货', '待核销', '部分核销', '待收货', '等待成团', '已退款'])
  const deposit = { cart_info: { productPresell: { presell_type: 2 } } } as OrderLine
  const plain = { cart_info: {} } as OrderLine
  expect(
    [orderOf({ activity_type: 2 }, deposit), orderOf({}, plain)].map((order) =>
      groupStateOf({ orderList: [order] } as never),
    ),
  ).toEqual(['待付定金', '待付款'])
})

describe('a refund', () => {
  const spent = { refund_num: 0, is_refund: 3 } as const
  it.each<[what: string, order: MallOrder, can: boolean]>([
    ['needs pieces that are left', orderOf({ status: 1 }, spent), false],
    ['needs lines that allow it', orderOf({}, {}, { refund_switch: 0 }), false],
    ['is over with the time for it', orderOf({ status: 2, refund_status: false }, { refund_num: 0 }), false],
    ['of the rest is possible when nothing is left of one line', orderOf({ status: 1 }, spent, {}), true],
    [
      'goes by the parts that are picked up',
      orderOf({ order_type: 1, takeOrderList: [orderOf({}, { refund_switch: 0 })] }),
      false,
    ],
    ['of a presell waits for the balance', orderOf({ status: 10, activity_type: 2 }, { refund_num: 0 }), false],
    ['needs no switch in a presell', orderOf({ status: 1, activity_type: 2 }, { refund_switch: 0 }), true],
  ])('%s', (_, order, can) => {
    expect(!!canRefund(order)).toBe(can)
  })

  it('is refused once a line is reviewed', () => {
    expect(refundRefusal(orderOf({ status: 2 }, {}, { is_reply: 1 }))).toBe('已评价订单，不能退款，详情请咨询客服')
    expect(refundRefusal(orderOf({ status: 1 }, { is_reply: 1 }))).toBeUndefined()
  })
})

it.each([
  [-3, '已过支付时间'],
  [0, '已过支付时间'],
  [5, '05秒'],
  [60, '1分00秒'],
  [61, '1分01秒'],
  [3600, '01时0分00秒'],
  [3725, '01时2分05秒'],
  [86400, '1天00时0分00秒'],
  [90061, '1天01时1分01秒'],
])('%i seconds are left to pay: %s', (left, text) => {
  expect(payCountdownText(left)).toBe(text)
})

it('tells what goods of a zone bring, and when', () => {
  const gains = (order: object) => gainsOf(orderOf(order as Changes)).map(([, value]) => value)
  const given = { status: 1, complete_time: '2024-06-01' }
  expect(gains({ zone_type: 'hot', explosiveIntegral: 8, orderContribution: { status: 0 } })).toEqual([
    8,
    '待发放',
    '收货评价后',
  ])
  expect(gains({ zone_type: 'exchange', explosiveIntegral: 8, orderContribution: given })).toEqual([
    8,
    0,
    0,
    '已发放',
    '2024-06-01',
  ])
  expect(gains({ zone_type: 'premium', explosiveIntegral: 8 })).toEqual([8, '无', '无'])
  expect(gains({ zone_type: '' })).toEqual([])
})
