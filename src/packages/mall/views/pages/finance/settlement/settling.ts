// What may be settled at once, what that costs, and where it goes.
import { getSplitAccountApi } from '@/api/mall/merchant-payments'
import type { Id } from '@/api/shared'
import { bankOf } from '../../product/commercial_tenant/account-info/account'

/** In 元, both allowed. */
const [least, most] = [2, 50_000]

/** An amount as it was typed: the refusal, or nothing when it will do. */
export const amountFlaw = (text: string) =>
  text.trim() && Number(text) >= least && Number(text) <= most
    ? undefined
    : '结算金额要求最少不能小于2元，最大不能大于50000元，请重新输入'

/** A threshold as the server keeps it, for its field: whole yuan, empty for none. */
export const thresholdText = (amount: string | number = '') =>
  Number(amount) ? String(Math.trunc(Number(amount))) : ''

/** The bank takes them out of each amount. */
export const fees = ['对公单笔手续费为8元', '对私单笔手续费为1.5元']

/** The card that gets the money. */
export async function cardText(mer_id: Id) {
  const { card_info } = (await getSplitAccountApi({ mer_id })).data ?? {}
  if (!card_info?.card_no) return ''
  const { bank_name } = (await bankOf(card_info)) ?? card_info
  return `${bank_name}（尾号${card_info.card_no.slice(-4)}）`
}
