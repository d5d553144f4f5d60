import { expect, test } from 'vitest'
import { afterFee, arrival, pickWithdrawCard, fits, limitOf, methodsIn, type MethodId } from './withdrawal'

test('the mall says which ways there are, in numbers or in texts', () => {
  expect(methodsIn(['3', 2, 2]).map(({ name }) => name)).toEqual(['微信', '支付宝'])
  expect(methodsIn()).toEqual([])
})

test.each<[amount: string, limit: number, method: MethodId, fits: boolean]>([
  ['', 1200, '0', false],
  ['250', 1200, '0', false],
  ['1200', 1200, '0', true],
  ['1300', 1200, '0', false],
  ['5000', 9000, '3', true],
  ['5100', 9000, '3', false],
  ['5100', 9000, '0', true],
])('%s of %i by method %s: %s', (amount, limit, method, expected) => expect(fits(amount, limit, method)).toBe(expected))

test('figures', () => {
  const limits = ['0.00', '963.32', '2000'].map((allowance) => limitOf('1234.5', allowance))
  expect([limitOf('1234.5'), ...limits]).toEqual([1200, 1200, 900, 1200])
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
