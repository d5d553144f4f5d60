// The account that a store's payments are split into, as its form holds it, and its way from and to the server.
import type { BusinessLicense, IdentityCard } from '@/api/mall/merchant'
import { getBankListApi, type LoadedSplitAccount, type SplitAccount } from '@/api/mall/merchant-payments'
import { isForGood, readLicence, sentDay, shownDay } from '@/infrastructure/utils/merchant-forms'
import { wayTo, type RegionLevel, type RegionTree } from '../../../../components/provider-regions'

type Pictures = 'three_in_one' | 'sfz_f' | 'sfz_z' | 'xkz' | 'bank_img'
type Regions = 'province_oaa_id' | 'city_oaa_id' | 'area_oaa_id' | 'prov_id' | 'area_id'

export interface AccountForm extends Omit<SplitAccount, Pictures | Regions> {
  // Pictures, each in its place
  licence: string[]
  /** The side with the face, the side with the emblem. */
  card: string[]
  bank_licence: string[]
  bank_card: string[]
  // Days as fields show them
  social_start: string
  social_end: string
  legal_start: string
  legal_end: string
  company: RegionLevel[]
  bank: RegionLevel[]
}

declare module '@/platform/storage' {
  interface StorageValues {
    split_account: AccountForm
  }
}

/** Nothing of them stays on the device. */
export const papers = [
  'legal_cert_id',
  'card_no',
  'card',
  'bank_card',
  'bank_licence',
] as const satisfies (keyof AccountForm)[]

export const emptyAccount = (): AccountForm => ({
  feedback: '',
  merchant_type_name: '',
  business_type: '',
  business_type_name: '',
  licence: [''],
  name: '',
  social_credit_code: '',
  license_validity_type: 0,
  social_credit_code_begin: '',
  social_credit_code_expires: '',
  social_start: '',
  social_end: '',
  business_scope: '',
  card: ['', ''],
  legal_person: '',
  legal_mp: '',
  legal_cert_id: '',
  legal_cert_validity_type: 0,
  legal_cert_id_begin: '',
  legal_cert_id_expires: '',
  legal_start: '',
  legal_end: '',
  company: [],
  address: '',
  bank_acct_type: 1,
  bank_licence: [''],
  bank_card: [''],
  bank_name: '',
  bank_code: '',
  card_no: '',
  bank: [],
  branch_code: '',
  attach_file: [],
})

/** Accounts may name their bank by its code alone. Where it can't be asked for, it is chosen anew. */
export async function bankOf({ bank_code, bank_name }: LoadedSplitAccount['card_info']) {
  if (!bank_code || bank_name) return undefined
  const answer = await getBankListApi({ keyword: '', bank_code }).catch(() => undefined)
  return answer?.data[0]
}

export function toForm({ attach_files, card_info, ...loaded }: LoadedSplitAccount, tree: RegionTree): AccountForm {
  const { three_in_one, sfz_f, sfz_z, xkz, bank_img } = attach_files
  const { prov_id, area_id, ...bank } = card_info
  const { province_oaa_id, city_oaa_id, area_oaa_id, ...same } = loaded
  return {
    ...emptyAccount(),
    ...same,
    ...bank,
    licence: [three_in_one],
    card: [sfz_f, sfz_z],
    bank_licence: [xkz],
    bank_card: [bank_img],
    license_validity_type: loaded.social_credit_code_expires ? 0 : 1,
    legal_cert_validity_type: loaded.legal_cert_id_expires ? 0 : 1,
    social_start: shownDay(loaded.social_credit_code_begin),
    social_end: shownDay(loaded.social_credit_code_expires),
    legal_start: shownDay(loaded.legal_cert_id_begin),
    legal_end: shownDay(loaded.legal_cert_id_expires),
    company: wayTo(tree, 'id', [province_oaa_id, city_oaa_id, area_oaa_id]),
    bank: wayTo(tree, 'huifu_code', [prov_id, area_id]),
  }
}

export function toSent({ licence, card, bank_licence, bank_card, company, bank, ...same }: AccountForm): SplitAccount {
  const [province, city, district] = company
  return {
    ...same,
    three_in_one: licence[0]!,
    sfz_f: card[0]!,
    sfz_z: card[1]!,
    xkz: bank_licence[0]!,
    bank_img: bank_card[0]!,
    social_credit_code_begin: sentDay(same.social_start),
    social_credit_code_expires: same.license_validity_type ? '' : sentDay(same.social_end),
    legal_cert_id_begin: sentDay(same.legal_start),
    legal_cert_id_expires: same.legal_cert_validity_type ? '' : sentDay(same.legal_end),
    province_oaa_id: province?.id ?? '',
    city_oaa_id: city?.id ?? '',
    area_oaa_id: district?.id ?? '',
    prov_id: bank[0]?.code ?? '',
    area_id: bank[1]?.code ?? '',
  }
}

/** What a picture of the licence fills in, see `fillFrom`. */
export function fromLicence(licence: BusinessLicense): Partial<AccountForm>[] {
  const read = readLicence(licence)
  if (!read) return []
  const { name, number, scope, start, forGood, end } = read
  return [
    { name },
    { social_credit_code: number },
    { business_scope: scope },
    { social_start: start, social_end: end, license_validity_type: forGood || !end ? 1 : 0 },
  ]
}

/** What either side of an identity card fills in. One without an end says so where others have a day, and that is sent too. */
export function fromCard(
  { name, code, issueDate, expiryDate }: NonNullable<IdentityCard['result']>,
  side: 'portrait' | 'emblem',
): Partial<AccountForm>[] {
  if (side === 'portrait') return [{ legal_person: name }, { legal_cert_id: code }]
  const isLasting = isForGood(expiryDate)
  return [
    {
      legal_start: shownDay(issueDate),
      legal_end: isLasting ? '长期' : shownDay(expiryDate),
      legal_cert_validity_type: isLasting ? 1 : 0,
    },
  ]
}

/** How far it is: 0 under review; below -1 the mall has closed it. */
export function stepsOf({ status, huiju_status }: Pick<SplitAccount, 'status' | 'huiju_status'>) {
  const isUnderWay =
    (status === 0 || status === 1) && huiju_status !== undefined && [-1, 0, 1, 2].includes(huiju_status)
  const isFirst = status === -1
  const canLook = status === undefined || status > -1
  const canSendAgain = canLook && !isUnderWay && huiju_status !== -2
  const isUnderReview = status === 0
  return {
    isFirst,
    canLook,
    canSendAgain,
    isUnderReview,
    /** Why nothing can be changed, and who can do it. */
    lock: isUnderReview
      ? '资料审核中，通过后即可收款。如需修改，请联系客服'
      : isFirst || canSendAgain
        ? ''
        : '资料已提交，不能再修改。如需更换收款银行卡，请联系客服',
  }
}
