// What may be settled at once, and what that costs.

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
