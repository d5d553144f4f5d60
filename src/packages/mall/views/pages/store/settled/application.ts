// The application for a store as its form holds it, and its way from and to the server.
import type {
  ApplicationRegion,
  BusinessLicense,
  IdentityCard,
  SentApplication,
  SettlementApplication,
} from '@/api/mall/merchant'
import type { MediaTile } from '@/app/storage-keys'
import { isForGood, noEnd, readLicence, sentDay, shownDay } from '@/infrastructure/utils/merchant-forms'
import { storedTile } from '@/views/forms/uploads'
import type { RegionLevel } from '../../../components/provider-regions'

export interface ApplicationForm extends Pick<
  SentApplication,
  | 'mer_name'
  | 'salesman_invite_code'
  | 'social_name'
  | 'social_credit_code'
  | 'social_deadline'
  | 'social_start'
  | 'social_end'
  | 'business_scope'
  | 'address'
  | 'name'
  | 'legal_cert_id'
  | 'phone'
  | 'code'
  | 'legal_deadline'
  | 'legal_start'
  | 'legal_end'
> {
  merchant_category_id?: number
  mer_type_id?: number
  // Pictures, each in its place
  licence: string[]
  front: string[]
  /** The side with the portrait, the side with the emblem. */
  card: string[]
  /** Province and city. A province that has no cities stands alone, and is sent as its own city. */
  region: RegionLevel[]
  others: MediaTile[]
}

declare module '@/platform/storage' {
  interface StorageValues {
    store_application: ApplicationForm
  }
}

/** Nothing of them stays on the device. */
export const papers = ['legal_cert_id', 'card'] as const satisfies (keyof ApplicationForm)[]

export const emptyApplication = (): ApplicationForm => ({
  mer_name: '',
  salesman_invite_code: '',
  licence: [''],
  social_name: '',
  social_credit_code: '',
  social_deadline: 0,
  social_start: '',
  social_end: '',
  business_scope: '',
  front: [''],
  region: [],
  address: '',
  card: ['', ''],
  name: '',
  legal_cert_id: '',
  phone: '',
  code: '',
  legal_deadline: 0,
  legal_start: '',
  legal_end: '',
  others: [],
})

/** The end of a validity as the form holds it: a choice, and a day where there is one. */
const endOf = (digits: string) =>
  isForGood(digits) ? { deadline: 1 as const, end: '' } : { deadline: 0 as const, end: shownDay(digits) }

/** What lies below a region, or the provinces. Their codes are texts, so the regions are counted. */
export const levelsOf =
  (provinces: readonly ApplicationRegion[]) =>
  (parent: number): RegionLevel[] =>
    (parent ? (provinces[parent - 1]?.cities ?? []) : provinces).map(({ title, value, cities }, at) => ({
      id: parent * 1000 + at + 1,
      name: title,
      code: value,
      snum: cities.length,
    }))

export function toForm(sent: SettlementApplication, regionsBelow: ReturnType<typeof levelsOf>): ApplicationForm {
  const {
    mer_name,
    salesman_invite_code,
    social_name,
    social_credit_code,
    business_scope,
    address,
    name,
    legal_cert_id,
    phone,
  } = sent
  const [licence, card] = [endOf(sent.social_credit_code_expires), endOf(sent.legal_cert_id_expires)]
  const [emblem = '', portrait = ''] = sent.legal_image.length === 2 ? sent.legal_image : []
  const { prov_code, area_code, prov_name, area_name } = sent
  const known = (parent: number, code: string, name: string) =>
    regionsBelow(parent).find((region) => region.code === code) ?? { id: 0, name, code }
  const province = known(0, prov_code, prov_name)
  return {
    mer_name,
    salesman_invite_code,
    social_name,
    social_credit_code,
    business_scope,
    address,
    name,
    legal_cert_id,
    phone,
    code: '',
    merchant_category_id: sent.merchant_category_id,
    mer_type_id: sent.mer_type_id,
    licence: [sent.images[0] ?? ''],
    front: [sent.mer_avatar],
    card: [portrait, emblem],
    social_deadline: licence.deadline,
    social_start: shownDay(sent.social_credit_code_begin),
    social_end: licence.end,
    legal_deadline: card.deadline,
    legal_start: shownDay(sent.legal_cert_id_begin),
    legal_end: card.end,
    region:
      prov_code && area_code
        ? [province, ...(area_code === prov_code ? [] : [known(province.id, area_code, area_name)])]
        : [],
    others: sent.other_qualifications
      .split(',')
      .filter(Boolean)
      .map((url) => storedTile(url)),
  }
}

export function toSent({ licence, front, card, region, others, ...form }: ApplicationForm): SentApplication {
  const [province, city = province] = region
  const [portrait = '', emblem = ''] = card
  return {
    ...form,
    merchant_category_id: form.merchant_category_id!,
    mer_type_id: form.mer_type_id!,
    images: licence[0]!,
    mer_avatar: front[0]!,
    social_credit_code_begin: sentDay(form.social_start),
    social_credit_code_expires: form.social_deadline ? noEnd : sentDay(form.social_end),
    legal_cert_id_begin: sentDay(form.legal_start),
    legal_cert_id_expires: form.legal_deadline ? noEnd : sentDay(form.legal_end),
    prov_code: province!.code,
    area_code: city!.code,
    prov_name: province!.name,
    area_name: city!.name,
    addred_text: region.map(({ name }) => name).join(''),
    citys: [],
    sfz_z: emblem,
    sfz_f: portrait,
    legal_image: [emblem, portrait],
    other_qualifications: others.map(({ sendUrl }) => sendUrl).join(),
  }
}

/** What a picture of the licence fills in, see `fillFrom`. */
export function fromLicence(licence: BusinessLicense): Partial<ApplicationForm>[] {
  const read = readLicence(licence)
  if (!read) return []
  const { name, number, scope, start, forGood, end } = read
  return [
    { social_name: name },
    { social_credit_code: number },
    { business_scope: scope },
    { social_start: start, social_deadline: forGood ? 1 : 0, social_end: end },
  ]
}

/** What either side of an identity card fills in. */
export function fromCard(
  { name, code, issueDate, expiryDate }: NonNullable<IdentityCard['result']>,
  side: 'portrait' | 'emblem',
): Partial<ApplicationForm>[] {
  if (side === 'portrait') return [{ name }, { legal_cert_id: code }]
  const { deadline, end } = endOf(expiryDate)
  return [{ legal_start: shownDay(issueDate), legal_deadline: deadline, legal_end: end }]
}
