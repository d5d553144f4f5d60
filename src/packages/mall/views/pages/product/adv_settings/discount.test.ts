/*
 * Checks which message, if any, stops an advertising discount, with amounts and rates at the edges
 * of what is allowed.
 */
import { expect, test } from 'vitest'
import type { AdDiscountSetting } from '@/api/mall/merchant'
import { discountChecks } from './discount'

test.each<[AdDiscountSetting, string | undefined]>([
  [{ type: 'full', full_price: '100', reduce_price: '100' }, '满减金额必须大于减免金额'],
  [{ type: 'full', full_price: '10', reduce_price: '9' }, undefined],
  [{ type: 'full', full_price: '0.01', reduce_price: '' }, '请填写正确的满减金额'],
  [{ type: 'off', rate: '100' }, '请填写正确的折扣率'],
  [{ type: 'off', rate: 99.99 }, undefined],
  [{ type: 'off', rate: '' }, '请填写正确的折扣率'],
  [{ type: 'desc', content: '点赞有礼', reduce_price: '' }, '请输入优惠优惠奖励金额'],
  [{ type: 'desc', content: '点赞有礼', reduce_price: '2', rate: 150 }, undefined],
])('%j', (setting, message) => {
  // The first failing check gives the message, undefined means that none failed: 100 off 100
  // passes the first check and fails the second.
  expect(discountChecks(setting).find(([passes]) => !passes)?.[1]).toBe(message)
})
