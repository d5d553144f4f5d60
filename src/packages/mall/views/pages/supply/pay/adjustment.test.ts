import { expect, test } from 'vitest'
import type { OperatorUserRow } from '@/api/mall/operating'
import { validateBalanceChange } from './adjustment'

test.each([
  ['', true, '请输入金额'],
  ['0', true, '请输入有效的金额'],
  ['abc', true, '请输入有效的金额'],
  ['1e3', true, '请输入有效的金额'],
  ['20000', true, undefined],
  ['20000.01', true, '单次最多输入20000.00'],
  ['12.345', true, '支持输入2位小数'],
  ['100', false, undefined],
  ['100.01', false, '减少金额不能大于用户当前余额'],
  ['100.01', true, undefined],
])('%s, given: %s', (amount, gives, reason) =>
  expect(
    validateBalanceChange(amount, gives, { now_money: '100.00' } as OperatorUserRow).find(([passes]) => !passes)?.[1],
  ).toBe(reason),
)
