// By how much an operator may change somebody's balance at once.
import type { OperatorUserRow } from '@/api/mall/operating'
import type { Check } from '@/views/forms/checks'

export const mostAtOnce = 20_000

export const balanceOf = ({ now_money, balance }: OperatorUserRow) => now_money || balance || '0.00'
export const idOf = ({ uid, id }: OperatorUserRow) => uid || id!

export const validateBalanceChange = (amount: string, gives: boolean, user: OperatorUserRow): Check[] => [
  [amount, '请输入金额'],
  [/^[\d.]+$/.test(amount) && Number(amount) > 0, '请输入有效的金额'],
  [Number(amount) <= mostAtOnce, '单次最多输入20000.00'],
  [(amount.split('.')[1] ?? '').length <= 2, '支持输入2位小数'],
  [gives || Number(amount) <= Number(balanceOf(user)), '减少金额不能大于用户当前余额'],
]
