import { expect, test } from 'vitest'
import { bankChecks, emptyTitle } from './invoices'

test.each([
  ['4000021209200123456', '0755-87588302', undefined],
  ['4403 0100 1234', '87588302', undefined],
  ['招商银行', '0755-87588302', '请输入正确的银行账号'],
  ['4000021209200123456', '7559', '请输入正确的电话号码'],
])('a special invoice for account %s, phone %s: %s', (bank_code, tel, problem) => {
  const title = {
    ...emptyTitle(),
    receipt_type: 2 as const,
    receipt_title_type: 2 as const,
    bank_name: '招商银行',
    address: '学府路1号',
  }
  const failed = bankChecks({ ...title, bank_code, tel }, '填写').find(([holds]) => !holds)
  expect(failed?.[1]).toBe(problem)
})
