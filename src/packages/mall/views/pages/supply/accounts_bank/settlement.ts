// The account at the payment provider, as its form holds it, and its way from and to the server.
import type { MerchantRegion } from '@/api/mall/merchant'
import type { SentSettleAccount } from '@/api/mall/payouts'
import { getSettleAccountListApi, type SettleAccount } from '@/api/mall/wallet'
import { isValidBankCardNo, sentDay, shownDay } from '@/infrastructure/utils/merchant-forms'
import { filled, right, type FieldRule, type FormField } from '@/views/forms/com-form/rules'
import { isMobile } from '@/views/forms/patterns'
import { levelsIn, wayTo, type RegionLevel } from '../../../components/provider-regions'
import { validityRows, validityRules } from '../../../components/validity-rows'

type Same = 'name' | 'cert_validity_type' | 'cert_no' | 'mobile_no' | 'card_no' | 'bank_code'
export type SettlementForm = Pick<SentSettleAccount, Same> & {
  bank_name: string
  begin: string
  end: string
  region: RegionLevel[]
}

export const emptySettlement = (): SettlementForm => ({
  name: '',
  cert_validity_type: 0,
  begin: '',
  end: '',
  cert_no: '',
  mobile_no: '',
  card_no: '',
  bank_code: '',
  bank_name: '',
  region: [],
})

type Regions = Record<string, MerchantRegion>
const validity = ['cert_validity_type', 'begin', 'end'] as const
/** What the provider takes for papers without an end. */
const noEnd = '20991231'

/** Nothing while none is bound: the record has no number then. */
export async function boundAccount() {
  const { data } = await getSettleAccountListApi()
  return data?.id ? data : undefined
}

export const cardOf = ({ card_info, name, card_no, bank_code }: SettleAccount) => ({
  card_name: card_info?.card_name || name,
  card_no: card_info?.card_no || card_no,
  bank_code: card_info?.bank_code || bank_code,
})

export function toForm(account: SettleAccount, regions: Regions): SettlementForm {
  const { name, cert_no, mobile_no } = account
  const { card_no, bank_code } = cardOf(account)
  const isForGood = account.cert_validity_type === 1
  return {
    name,
    cert_no,
    mobile_no,
    card_no,
    bank_code,
    bank_name: account.bank_name,
    cert_validity_type: isForGood ? 1 : 0,
    begin: shownDay(account.cert_begin_date),
    end: isForGood ? '' : shownDay(account.cert_end_date),
    region: wayTo(regions, 'huifu_code', [account.prov_id, account.area_id]),
  }
}

export const toSent = ({
  begin,
  end,
  // Some provinces have no cities.
  region: [province, city = province],
  bank_name: _,
  ...same
}: SettlementForm): SentSettleAccount => ({
  ...same,
  name: same.name.trim(),
  cert_begin_date: sentDay(begin),
  cert_end_date: same.cert_validity_type ? noEnd : sentDay(end),
  prov_id: province!.code,
  area_id: city!.code,
})

export function settlementRows(form: SettlementForm, regions: Regions, chooseBank: () => unknown): FormField[] {
  const [choice, begin, ...end] = validityRows(form, {
    label: '身份证有效期',
    names: validity,
    hints: ['开始日期', '结束日期'],
  })
  return [
    { name: 'name', label: '持卡人', attr: { placeholder: '请输入持卡人姓名', maxlength: 15 } },
    choice!,
    { ...begin!, label: '证件有效时间' },
    ...end,
    { name: 'cert_no', label: '身份证', attr: { placeholder: '请输入身份证', maxlength: 18 } },
    { name: 'mobile_no', label: '手机号', attr: { type: 'number', placeholder: '请输入手机号', maxlength: 11 } },
    { name: 'card_no', label: '银行卡号', attr: { type: 'number', placeholder: '请输入银行卡号', maxlength: 19 } },
    { name: 'bank_name', label: '银行', type: 'tap', attr: { placeholder: '请输入银行名称', open: chooseBank } },
    {
      name: 'region',
      label: '银行地址',
      type: 'levels',
      attr: { placeholder: '请选择省市', load: levelsIn(regions, 2) },
    },
  ]
}

/** The provider takes a capital X only. */
export const isIdentityCard = (text: string) =>
  /^[1-9]\d{5}[1-9]\d{3}(?:0\d|1[0-2])(?:[0-2]\d|3[01])\d{3}[\dX]$/.test(text)

export const settlementRules: Record<string, FieldRule[]> = {
  name: [filled('请输入持卡人姓名')],
  ...validityRules(validity, ['请选择身份证开始时间', '请选择身份证结束时间']),
  cert_no: [filled('请输入身份证'), right('请输入正确的身份证', isIdentityCard)],
  mobile_no: [filled('请输入手机号'), right('请输入正确的手机号', isMobile)],
  card_no: [filled('请输入银行卡号'), right('请输入正确的银行卡号', isValidBankCardNo)],
  bank_name: [filled('请输入银行名称')],
  region: [filled('请选择银行地址省市')],
}
