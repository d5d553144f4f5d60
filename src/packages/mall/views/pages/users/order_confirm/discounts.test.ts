import { expect, test } from 'vitest'
import type { OrderCheckResult } from '@/api/mall/checkout'
import { discountsOf } from './discounts'

test.each([
  ['兑换积分抵扣', 20, '5.00'],
  ['其他优惠', 0, '5.00'],
])('what the parts leave of the total is %s', (name, exchangePoints, amount) => {
  const result = { total_coupon: '8.10', order_coupon_price: '3.10', order_svip_discount: 0 } as OrderCheckResult
  expect(discountsOf(result, exchangePoints)).toEqual([
    ['店铺优惠金额', '3.10'],
    [name, amount],
  ])
})
