import { expect, test } from 'vitest'
import { afterFee, amountChecks, arrival, pickWithdrawCard, limitOf, methodsIn, type MethodId } from './withdrawal'

test('the mall says which ways there are, in numbers or in texts', () => {
  expect(methodsIn(['3', 2, 2]).map(({ name }) => name)).toEqual(['微信', '支付宝'])
  expect(methodsIn()).toEqual([])
})

test.each<[amount: string, limit: number, method: MethodId, refusal: string | undefined]>([
  ['', 1200, '0', '请填写提现金额'],
  ['0', 1200, '0', '提现金额不能低于100'],
  ['250', 1200, '0', '提现金额需为100的整数倍'],
  ['1200', 1200, '0', undefined],
  ['1300', 1200, '0', '最多可提现1200'],
  ['5000', 9000, '3', undefined],
  ['5100', 9000, '3', '每笔最多可提现5000'],
  ['5100', 9000, '0', undefined],
  ['250', 0, '1', undefined],
])('%s of %i by method %s: %s', (amount, limit, method, refusal) =>
  expect(amountChecks(amount, limit, method).find(([passes]) => !passes)?.[1]).toBe(refusal),
)

test('figures', () => {
  const limits = ['', '0.00', '963.32', '2000'].map((allowance) => limitOf('1234.5', allowance))
  expect([limitOf('1234.5'), ...limits]).toEqual([1200, 1200, 0, 900, 1200])
  expect([afterFee('123.45', 5), arrival('123.45', '5'), afterFee('', 5), arrival('', 5)]).toEqual([
    117.2775, 117.27, 0, 0,
  ])
})

test('the card that was picked stays, then the default one, then one that can be paid to', () => {
  const card = (id: number, bank_name: string, is_default = false) => ({
    id,
    name: '',
    bank_name,
    bank_code: '',
    card_number: '',
    is_default,
  })
  const banks = [{ name: '招商银行', group_data_id: 1 }]
  const [other, payable, usual] = [card(1, '海外银行'), card(2, '招商银行'), card(3, '海外银行', true)]
  expect(pickWithdrawCard([other, payable, usual], banks, other)).toBe(other)
  expect(pickWithdrawCard([other, payable, usual], banks, card(9, ''))).toBe(usual)
  expect(pickWithdrawCard([other, payable], banks)).toBe(payable)
  expect(pickWithdrawCard([other], banks)).toBeUndefined()
})
