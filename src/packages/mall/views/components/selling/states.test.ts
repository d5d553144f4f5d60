/*
 * Checks what sellers are told and offered: names of order states, buttons, price figures, valid
 * amounts and the demands of a shipment. Most cases are rows of a table whose first column only
 * names the test. Buttons are compared as their labels joined by spaces, so a changed order fails
 * as well as a missing button.
 */
import { expect, test } from 'vitest'
import { isAmount, priceFigures } from './prices'
import { emptyShipment, shipmentChecks, shipmentWays } from './shipments'
import { listOffers, soldOffers, soldState, stationListOffers, type SalesTab } from './states'

type Sold = Parameters<typeof soldOffers>[0]
/**
 * A paid, ordinary order unless more says otherwise: it is spread last and wins.
 */
const order = (status: Sold['status'], more: Partial<Sold> = {}): Sold => ({
  status,
  paid: 1,
  order_type: 0,
  pay_type: 1,
  ...more,
})
const pickup = { order_type: 1 } as const
const texts = (offers: { text: string }[]) => offers.map(({ text }) => text).join(' ')

// The last two columns are the buttons on the order's own page and in a station's list. Status 0
// alone does not mean "to ship": with paid 0 the same status gives 未支付 and an empty station list.
// Pickup changes the name only at that stage, so status 9 stays 待成团.
test.each([
  ['unpaid', order(0, { paid: 0 }), '未支付', '一键改价 订单备注', ''],
  ['to be paid by hand', order(0, { paid: 0, pay_type: 'offline' }), '未支付', '一键改价 订单备注 确认付款', ''],
  ['to ship', order(0), '待发货', '立即退款 订单备注 去发货', '去发货'],
  ['to be handed over', order(0, pickup), '待核销', '立即退款 订单备注 去核销', '去核销'],
  ['a group buy that fills up', order(9, pickup), '待成团', '订单备注', ''],
  ['received', order(2), '待评价', '立即退款 订单备注', ''],
  ['finished', order(3), '已完成', '订单备注', ''],
  ['refunded', order(-1), '已退款', '订单备注', ''],
])('an order that is %s', (_, sold, state, own, inList) => {
  expect([soldState(sold), texts(soldOffers(sold, false)), texts(stationListOffers(sold))]).toEqual([
    state,
    own,
    inList,
  ])
})

// listOffers is given no status. The tab stands in for it, so the same order gains or loses
// buttons with the tab alone.
test.each<[string, Parameters<typeof listOffers>[0], SalesTab | undefined, string]>([
  ['among all', { activity_type: 0, order_type: 0 }, 0, '订单备注'],
  ['unpaid', { activity_type: 0, order_type: 0 }, 1, '一键改价 订单备注'],
  ['an unpaid presell', { activity_type: 2, order_type: 0 }, 1, '订单备注'],
  ['to ship', { activity_type: 0, order_type: 0 }, 2, '订单备注 去发货'],
  ['to ship, but picked up', { activity_type: 0, order_type: 1 }, 2, '订单备注 去核销'],
])('in a store’s list, %s', (_, sold, tab, expected) => expect(texts(listOffers(sold, tab))).toBe(expected))

// Postage counts and both discounts are added up: 100 + 10 - (5 + 3) - 2 = 100.00. In the second
// row the zero reductions, text or number, leave no figure behind.
test.each([
  [{ coupon_price: 5, integral_price: '2.00', svip_discount: 3 }, '实际支付金额 100.00 优惠金额 8.00 积分抵扣 2.00'],
  [{ coupon_price: '0.00', integral_price: 0, svip_discount: 0 }, '实际支付金额 110.00'],
])('what follows from another price: %o', (off, expected) => {
  expect(
    priceFigures({ total_price: '100', pay_postage: '10', ...off })
      .flat()
      .join(' '),
  ).toBe(expected)
})

test('amounts', () => {
  // What remains has at most two decimals, and no sign, needless leading zero or bare point.
  expect(['0', '0.5', '12.30', '100', '012', '1.234', '-1', '1.', '.5', ''].filter(isAmount)).toEqual([
    '0',
    '0.5',
    '12.30',
    '100',
  ])
})

test('a shipment asks for what its way needs', () => {
  // The message of the first check that fails, or undefined when the form can be sent.
  const missing = (form: Partial<typeof emptyShipment>) =>
    shipmentChecks({ ...emptyShipment, ...form }).find(([passes]) => !passes)?.[1]
  const courier = { delivery_type: 2, courier: '老何' } as const
  // The first form keeps delivery_type 1 from emptyShipment. The second lacks both name and phone,
  // and the name is asked for first.
  expect([
    missing({ parcels: [{ delivery_name: 'SF', delivery_id: '', remark: '' }] }),
    missing({ ...courier, courier: '' }),
    missing(courier),
    missing({ ...courier, courier_phone: '12800000000' }),
    missing({ ...courier, courier_phone: '13800000000' }),
    missing({ delivery_type: 3 }),
  ]).toEqual([
    '请填写快递单号',
    '请填写送货人姓名',
    '请填写送货人手机号码',
    '请填写正确的手机号码',
    undefined,
    undefined,
  ])
  // No config is given here, so the ways that depend on it stay out.
  expect(texts(shipmentWays(true, { isStation: false }))).toBe('虚拟发货')
  expect(texts(shipmentWays(true, { isStation: true }))).toBe('发货 送货')
  expect(texts(shipmentWays(false, { isStation: false, config: { tovex_serve_dump: 1, delivery_status: 0 } }))).toBe(
    '发货 送货 无需物流 电子面单',
  )
})
