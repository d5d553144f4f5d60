// The ways to withdraw rice grains, how much may go, and what is sent.
import type { Amount, Id } from '@/api/shared'
import type { BankCard, BossPriceExtract, PayoutBank } from '@/api/mall/payouts'
import type { SettleAccount } from '@/api/mall/wallet'
import { div, mul, sub } from '@/infrastructure/utils/decimals'
import type { Check } from '@/views/forms/checks'
import { cardOf } from '../accounts_bank/settlement'

export type MethodId = '0' | '1' | '2' | '3'

export interface WithdrawMethod {
  id: MethodId
  /** What the mall's configuration calls it. */
  ids: number
  name: string
  bg_color: string
}

const methods: WithdrawMethod[] = [
  { id: '0', ids: 1, name: '银行卡', bg_color: '#FE960F' },
  { id: '1', ids: 2, name: '微信', bg_color: '#41B035' },
  { id: '2', ids: 3, name: '支付宝', bg_color: '#00A9F2' },
  { id: '3', ids: 4, name: '结算账户', bg_color: '#00A9F2' },
]
export const methodsIn = (enabled: readonly Id[] = []) =>
  methods.filter(({ ids }) => enabled.some((one) => Number(one) === ids))

export const least = 100
export const step = 100
/** In one withdrawal to a settlement account. */
export const mostToAccount = 5000

/** Whole steps only, and no more than the user's purchases allow, where the server says how much: it refuses the rest. */
export const limitOf = (balance: Amount = 0, allowance: Amount = '') =>
  Math.floor(Math.min(Number(balance), allowance === '' ? Infinity : Number(allowance)) / step) * step

/** What goes to WeChat is judged by the server alone. */
export const amountChecks = (amount: string, limit: number, method: MethodId): Check[] => [
  [amount, '请填写提现金额'],
  [Number(amount) >= least, `提现金额不能低于${least}`],
  [method === '1' || Number(amount) % step === 0, `提现金额需为${step}的整数倍`],
  [method !== '3' || Number(amount) <= mostToAccount, `每笔最多可提现${mostToAccount}`],
  [method === '1' || Number(amount) <= limit, `最多可提现${limit}`],
]

/** What is left after the fee in percent: to the last digit, and as it arrives, cut to cents. */
export const afterFee = (amount: string, fee: Amount) => sub(amount, div(mul(amount, fee), 100))
export const arrival = (amount: string, fee: Amount) => Math.floor(mul(amount, sub(100, fee))) / 100

/** The one that the user has picked, as long as it is there; or their default, or the first of a bank that is paid out to. */
export function pickWithdrawCard(cards: readonly BankCard[], banks: readonly PayoutBank[], picked?: BankCard) {
  return (
    cards.find(({ id }) => id === picked?.id) ??
    cards.find(({ is_default }) => is_default) ??
    cards.find(({ bank_name }) => banks.some(({ name }) => name === bank_name))
  )
}

export interface WithdrawalForm {
  amount: string
  wechat: string
  alipay_code: string
  picture: string
}

interface Destinations {
  card?: BankCard
  account?: SettleAccount
}

/** `instant`: WeChat pays without a review, and needs to know nothing else. */
export function extractionOf(
  method: MethodId,
  form: WithdrawalForm,
  { card, account }: Destinations,
  instant: boolean,
): BossPriceExtract {
  const extract_price = form.amount
  switch (method) {
    case '0':
      return {
        extract_type: '0',
        extract_price,
        real_name: card!.name,
        bank_code: card!.card_number,
        bank_address: card!.bank_name,
      }
    case '1':
      return instant
        ? { extract_type: 3, extract_price }
        : { extract_type: '1', extract_price, wechat: form.wechat, extract_pic: form.picture }
    case '2':
      return { extract_type: '2', extract_price, alipay_code: form.alipay_code, extract_pic: form.picture }
    case '3': {
      const { card_name, card_no } = cardOf(account!)
      return {
        extract_type: '4',
        extract_price,
        real_name: card_name,
        bank_code: card_no,
        bank_address: account!.bank_name,
      }
    }
  }
}
