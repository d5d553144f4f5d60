// Bank cards, the account at the payment provider, and withdrawals of rice grains.
import type {
  deleteBankCardApi,
  deleteSettleAccountApi,
  ExtractType,
  getBankCardsApi,
  getCardOnFileApi,
  getPayoutBanksApi,
  getSettlementsApi,
  getWithdrawalFeeApi,
  getWithdrawalsApi,
  saveBankCardApi,
  saveSettleAccountApi,
  SentSettleAccount,
  withdrawApi,
} from '@/api/mall/payouts'
import type { getMemberBankListApi, getSettleAccountListApi } from '@/api/mall/wallet'
import { banks } from '../../content/banks'
import { realNames } from '../../content/real-names'
import { yuan } from '../../core/amounts'
import { answer, mallPaged, operations, saying, type Call } from '../../core/server'
import { dateText, timeText } from '../../core/world'
import {
  cardsOf,
  providerBanks,
  removeCard,
  saveCard,
  saveSettlementAccount,
  settlementAccounts,
} from '../../trade/payout-accounts'
import { betweenSeconds } from '../../trade/periods'
import { deny } from '../../trade/records'
import { withdraw, withdrawalFee, withdrawals, type PayoutWay, type Wish } from '../../trade/withdrawals'

/**
 * Types 1 and 3 both pay out by WeChat. A type outside this table gives undefined, which the
 * withdrawal refuses.
 */
const ways: Record<ExtractType, PayoutWay> = {
  0: 'bank card',
  1: 'wechat',
  2: 'alipay',
  3: 'wechat',
  4: 'settlement account',
}

/** Cards and accounts are the caller's own: others can't be named. */
function destination({ world, me, data }: Call, way: PayoutWay): Pick<Wish, 'holder' | 'bank' | 'number' | 'picture'> {
  if (way === 'bank card') {
    // The number is looked up among the caller's cards, so the holder and bank come from the saved
    // card and not from the request.
    const card = cardsOf(world, me.user_code).find(({ card_number }) => card_number === data.bank_code)
    if (!card) throw deny('请选择银行卡')
    return { holder: card.name, bank: card.bank_name, number: card.card_number, picture: '' }
  }
  if (way === 'settlement account') {
    // The map holds one account for each person. Comparing the number as well refuses a page that
    // still shows an account replaced in the meantime.
    const account = settlementAccounts(world).get(me.user_code)
    if (!account || account.card_no !== data.bank_code) throw deny('您未添加结算账户，无法提现')
    return { holder: account.name, bank: account.bank_name, number: account.card_no, picture: '' }
  }
  // These two ways have no saved record to look up: the number and the picture come from the
  // request. For WeChat a missing number falls back to the one in the caller's profile; an empty
  // text counts as given and stays empty.
  const [bank, number] = way === 'wechat' ? ['微信', data.wechat ?? me.wechat] : ['支付宝', data.alipay_code]
  return { holder: '', bank: bank!, number: String(number ?? ''), picture: String(data.extract_pic ?? '') }
}

/**
 * Last withdrawal first. Both the list of withdrawals and the statements build on this, so neither
 * can show those of other people.
 */
const ofMine = ({ world, me }: Call) =>
  withdrawals(world)
    .filter(({ person }) => person === me.user_code)
    .toReversed()

export default operations({
  'GET user/bank_card/list': answer<typeof getBankCardsApi>(({ world, me }) =>
    cardsOf(world, me.user_code).map(({ owner: _, ...card }) => card),
  ),
  'POST user/bank_card/save': answer<typeof saveBankCardApi>(({ world, me, data }) => {
    saveCard(world, me.user_code, data as Parameters<typeof saveCard>[2])
    return saying('保存成功')
  }),
  'POST user/bank_card/del': answer<typeof deleteBankCardApi>(({ world, me, data }) => {
    removeCard(world, me.user_code, data.id)
    return saying('删除成功')
  }),
  'GET user/member/list': answer<typeof getCardOnFileApi>(({ world, me }) => {
    // Without a default card the answer is an empty object, not undefined.
    const card = cardsOf(world, me.user_code).find(({ is_default }) => is_default)
    return card ? { id: card.id, bank_name: card.bank_name, card_number: card.card_number } : {}
  }),
  'GET user/member/get_bank_list': answer<typeof getMemberBankListApi>(({ data: { keyword = '', bank_code } }) =>
    providerBanks
      .filter((bank) => (bank_code ? bank.bank_code === bank_code : bank.bank_name.includes(keyword)))
      .slice(0, 20),
  ),

  'GET user/hf/list': answer<typeof getSettleAccountListApi>(({ world, me }) => {
    // The card's details are sent twice, flat and again under card_info, with the holder's name as
    // card_name.
    const account = settlementAccounts(world).get(me.user_code)
    return account
      ? { ...account, card_info: { card_name: account.name, card_no: account.card_no, bank_code: account.bank_code } }
      : undefined
  }),
  'POST user/hf/add': answer<typeof saveSettleAccountApi>(({ world, me, data }) => {
    saveSettlementAccount(world, me.user_code, data as SentSettleAccount)
    return saying('保存成功')
  }),
  'DELETE user/hf/del': answer<typeof deleteSettleAccountApi>(({ world, me, data }) => {
    // With no account the left side is undefined, which never equals a number, so this refuses
    // both a missing account and a wrong id. After it, deleting by person removes exactly the
    // account that was named.
    if (settlementAccounts(world).get(me.user_code)?.id !== Number(data.id)) throw deny('结算账户不存在')
    settlementAccounts(world).delete(me.user_code)
    return saying('删除成功')
  }),

  'GET user/extract/banklst': answer<typeof getPayoutBanksApi>(() =>
    banks.map(({ id, bank_name }) => ({ name: bank_name, group_data_id: id })),
  ),
  'GET user/extract/get_trans_charge': answer<typeof getWithdrawalFeeApi>(() => ({ trans: String(withdrawalFee) })),
  'POST user/extract/create_boss_price': answer<typeof withdrawApi>((call) => {
    const { world, me, data } = call
    // May be undefined despite the cast, hence the check further down.
    const way = ways[data.extract_type as ExtractType]
    // The proven name goes to withdraw() apart from the holder, because destination() leaves the
    // holder empty for WeChat and Alipay.
    const name = realNames(world).get(me.user_code)?.name
    if (!name) throw deny('您未完成实名认证，无法提现')
    if (!way) throw deny('请选择提现方式')
    // destination() is worked out while the arguments are built, so a card or account that doesn't
    // fit throws before withdraw() is called.
    withdraw(world, me.user_code, name, { way, amount: Number(data.extract_price), ...destination(call, way) })
    return saying('提现申请已提交，请等待审核')
  }),
  'GET user/extract/list': answer<typeof getWithdrawalsApi>((call) =>
    mallPaged(ofMine(call), call.data, ({ id, state, bank, number, amount, fee, balance, allowance, refusal, at }) => {
      // A refused withdrawal shows 0 as deducted and 0 as fee, while extract_price keeps what was
      // asked for. Take an amount of 100 with a fee of 1: under review it shows 100 deducted, a
      // fee of 1 and 0 received; paid, 99 received; refused, 0 for all three.
      const went = state === 'refused' ? 0 : 1
      return {
        id,
        status: { 'under review': 0, paid: 1, refused: -1 }[state],
        status_str: '',
        bank_address: bank,
        bank_code: number,
        actual_deduct_rice_grains: yuan(amount * went),
        extract_price: yuan(amount),
        actual_amount: state === 'paid' ? yuan(amount - fee) : 0,
        service_charge: yuan(fee * went),
        balance: yuan(balance),
        discount_amount: yuan(allowance),
        fail_msg: refusal,
        create_time: timeText(at),
      }
    }),
  ),
  'GET user/extract/settle_account_details': answer<typeof getSettlementsApi>((call) => {
    // Tests the moment of the settlement, not that of the request, so a withdrawal asked for
    // before the period can still appear in it.
    const fits = betweenSeconds(call.data)
    // Drops withdrawals that have no settlement yet. flatMap() does it in one step with the
    // typing: after it, settlement is known to be there and the code below can take it apart.
    const statements = ofMine(call)
      .flatMap(({ settlement, ...withdrawal }) => (settlement ? { ...withdrawal, settlement } : []))
      .filter(({ settlement }) => fits(settlement))
    // This answer is the bare list of the page, without the count that the list of withdrawals
    // has.
    return mallPaged(statements, call.data).list.map(
      ({ id, holder, number, amount, fee, settlement: { state, reason, at } }) => ({
        id,
        settle_stat: state,
        settle_message: reason,
        card_name: holder,
        card_no: number,
        settle_amt: yuan(amount - fee),
        settle_fee_amt: yuan(fee),
        settle_type: 'T1',
        settle_date: dateText(at),
      }),
    )
  }),
})
