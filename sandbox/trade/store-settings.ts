// What merchants set for their stores beside the name, address and the like that every list of shops has.
import type { OfflineCollectionSettings } from '@/api/mall/merchant'
import type {
  AllotContent,
  AllotRole,
  AllotSetting,
  MerchantAdVideo,
  PayContractRecord,
  SplitAccount,
} from '@/api/mall/merchant-payments'
import { pick } from '../core/world'
import { identityCardOf, type Person } from '../world/people'
import { picture } from '../world/pictures'
import type { Shop } from '../world/shops'

export interface StoreSettings {
  /** Pictures: the licence, and whatever else shows what the store may do. */
  certificate: string
  qualifications: string[]
  /** For those who search. */
  keywords: string
  /** Customer service is a telephone. */
  by_phone: boolean
  /** For the street of shops; without one it is the store's picture. */
  street_picture: string
  pickup: {
    name: string
    phone: string
    address: string
    /** Latitude and longitude. */
    place: [string, string] | []
    /** 1 Monday to 7 Sunday. */
    days: number[]
    /** From and until, as "08:30:00". */
    hours: string[]
  }
  /** Payments on the spot, with what makes them cheaper. */
  counter: Omit<OfflineCollectionSettings, 'mer_id'>
  videos: MerchantAdVideo[]
  /** Who gets what of such payments: the salesman proposes, the merchant confirms, and from then on it holds. */
  allot?: AllotSetting['customize']
  allotted: AllotContent
  /** Where the store's share goes. The first payment provider has looked at it. */
  account?: SplitAccount
  /** The second provider, with a contract of its own. */
  huiju: Required<Pick<PayContractRecord, 'status' | 'mch_status' | 'feedback'>>
}

const allotOf = (total_ratio: string, ratios: Record<AllotRole, string>) =>
  ({
    total_ratio,
    ...Object.fromEntries(
      Object.entries(ratios).flatMap(([role, ratio]) => [
        [`${role}_ratio`, ratio],
        [`${role}_type`, role === 'platform' ? 1 : 2],
      ]),
    ),
  }) as AllotContent

/** Until a merchant has confirmed another one. */
const usualAllot = allotOf('5.00', {
  superiors: '10.00',
  platform: '20.00',
  purchaser_superior: '10.00',
  purchaser: '25.00',
  merchant: '10.00',
  salesman: '10.00',
  province_agent: '3.00',
  city_agent: '5.00',
  area_agent: '7.00',
})

/** Of a store that has just been let in. */
export const freshSettings = (): StoreSettings => ({
  certificate: '',
  qualifications: [],
  keywords: '',
  by_phone: false,
  street_picture: '',
  pickup: { name: '', phone: '', address: '', place: [], days: [], hours: [] },
  counter: {
    has_physical_store: 0,
    offline_pay_enabled: 0,
    payment_qr_img: '',
    mer_no: '',
    discounts_json: {},
    ad_exec_type: [],
    voice_device_type: 1,
    voice_device_producer: '',
    voice_device_id: '',
  },
  videos: [],
  huiju: { status: -1, mch_status: 0, feedback: '' },
  allotted: usualAllot,
})

export const sampleAllot = allotOf('6.00', {
  superiors: '8.00',
  platform: '12.00',
  purchaser_superior: '10.00',
  purchaser: '35.00',
  merchant: '12.00',
  salesman: '8.00',
  province_agent: '3.00',
  city_agent: '5.00',
  area_agent: '7.00',
})

/** Its number in the register of companies, 18 characters. */
export const creditCode = (seed: number) =>
  `91440300MA5G${String((seed * 7919) % 100_000).padStart(5, '0')}${pick(['K', 'X', 'R', 'T'], String(seed))}`
export const companyName = (name: string) => `深圳市${name.replace(/[^\p{Script=Han}\w]/gu, '')}商贸有限公司`
export const licenceOf = (name: string, id: number) =>
  picture(`papers/licence.svg?text=${encodeURIComponent(companyName(name))}&note=${creditCode(id)}`)

/** Both sides of somebody's identity card: who has issued it, and whose it is. */
export function cardSides(person: Person) {
  const city = encodeURIComponent(person.home_city.split(' ').at(-1)!)
  const name = encodeURIComponent(person.nickname)
  return {
    sfz_z: picture(`papers/card-emblem.svg?text=${city}`),
    sfz_f: picture(`papers/card-portrait.svg?text=${name}&note=${identityCardOf(person).slice(0, 4)}`),
  }
}

export function sampleAccount({ mer_id, name, phone, address }: Shop, owner: Person): SplitAccount {
  return {
    status: 1,
    feedback: '',
    merchant_type: 12,
    merchant_type_name: '企业',
    business_type: 'qy-0102',
    business_type_name: '企业-零售-日用百货',
    three_in_one: licenceOf(name, mer_id),
    name: companyName(name),
    social_credit_code: creditCode(mer_id),
    license_validity_type: 1,
    social_credit_code_begin: '20210318',
    social_credit_code_expires: '',
    business_scope: '日用百货、食品、家居用品的批发与零售；国内贸易代理。',
    ...cardSides(owner),
    legal_person: owner.nickname,
    legal_mp: owner.mobile || phone,
    legal_cert_id: identityCardOf(owner),
    legal_cert_validity_type: 0,
    legal_cert_id_begin: '20160520',
    legal_cert_id_expires: '20360520',
    province_oaa_id: 44,
    city_oaa_id: 4403,
    area_oaa_id: 440304,
    address: address.replace(/^深圳市..区/, ''),
    bank_acct_type: 1,
    xkz: licenceOf(name, mer_id),
    bank_img: picture('things/credit-card.svg?w=800&h=505'),
    bank_name: '招商银行',
    bank_code: '0307',
    card_no: '755912345610902',
    prov_id: '440000',
    area_id: '440300',
    branch_code: '308584001013',
    attach_file: [],
  }
}

const refusal = '开户银行许可证照不清晰，请加盖公章后重新上传'

/** The outdoor shop's account was refused; the others can take money. */
export function sampleSettings(shop: Shop, owner: Person): StoreSettings {
  const { mer_id, name, phone, address, latitude, longitude, hours, category } = shop
  const [from, until] = hours.split('-').map((time) => `${time}:00`)
  const account = sampleAccount(shop, owner)
  const isRefused = name === '山行者户外'
  const first = mer_id === 1
  return {
    ...freshSettings(),
    certificate: licenceOf(name, mer_id),
    keywords: category,
    pickup: {
      name,
      phone,
      address,
      place: [String(latitude), String(longitude)],
      days: [1, 2, 3, 4, 5, 6, 7],
      hours: [from!, until!],
    },
    account: isRefused ? { ...account, status: 2, feedback: refusal } : account,
    ...(!isRefused && { huiju: { status: 2, mch_status: 2, feedback: '' } }),
    counter: {
      ...freshSettings().counter,
      has_physical_store: 1,
      mer_no: `77755${String(mer_id).padStart(4, '0')}`,
      ...(first && {
        offline_pay_enabled: 1 as const,
        ad_exec_type: ['wx_channels', 'douyin'],
        discounts_json: { type: 'desc', content: '给店铺视频点赞，立减 2 元', reduce_price: '2' },
        voice_device_type: 2,
        voice_device_id: 'HM20260518',
        voice_device_producer: '云音箱-声达智能科技有限公司',
        mt_group_url: '605318427',
        mt_group_text: '老板娘热情，东西都摆得整整齐齐，门口还能取快递。',
        mt_group_image: [
          picture('scenes/potted-plant.svg?w=800&h=800'),
          picture('scenes/house-with-garden.svg?w=800&h=800'),
        ],
      }),
    },
    videos: first
      ? [
          {
            id: 1,
            mer_id,
            type: 'wx_channels',
            feed_id: 'export/UzFfAgtgekIEAQAAAAAAK7s',
            finder_user_id: 'sphQm4Hemu2026',
            content: '',
          },
          {
            id: 2,
            mer_id,
            type: 'douyin',
            feed_id: 'https://v.douyin.com/iRNBho5',
            finder_user_id: '',
            content: '禾木生活馆上新啦！ https://v.douyin.com/iRNBho5',
          },
        ]
      : [],
    ...(first && { allot: { name: '街坊生活馆标准方案', status: 1, allot_content: sampleAllot } }),
  }
}
