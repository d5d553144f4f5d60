// What a store tells of itself as its form holds it, and its way from and to the server.
import type { SentShopInfo, ShopInfo } from '@/api/mall/merchant'
import type { MediaTile } from '@/app/storage-keys'
import { storedTile } from '@/views/forms/uploads'

/**
 * Fields that keep their name on both ways. Two of them still change: toForm unwraps servicesType,
 * and toSent puts mer_take_day in order.
 */
type Same =
  | 'delivery_way'
  | 'mer_take_name'
  | 'mer_take_phone'
  | 'mer_take_address'
  | 'mer_take_day'
  | 'mer_info'
  | 'mer_keyword'
  | 'service_phone'
  | 'mer_address'
  | 'servicesType'

export interface ShopForm extends Pick<SentShopInfo, Same> {
  // Pictures, each in its place
  certificate: string[]
  /**
   * A list of one place, where '' is an empty one. The server knows a single text, which toForm
   * wraps and toSent takes out again.
   */
  mer_banner: string[]
  mer_avatar: string[]
  mini_banner: string[]
  others: MediaTile[]
  /** Of the pickup point: "22.5553,114.0583". */
  take_place: string
  /** "08:30:00-22:00:00" */
  take_hours: string
  /**
   * Kept as text, so that '' can say no place was chosen; shopRules relies on that.
   */
  lat: string
  long: string
}

declare module '@/platform/storage' {
  interface StorageValues {
    shop_info: ShopForm
  }
}

/**
 * Made anew at each call, so that no two forms share a list.
 */
export const emptyShop = (): ShopForm => ({
  certificate: [''],
  others: [],
  delivery_way: [],
  mer_take_name: '',
  mer_take_phone: '',
  mer_take_address: '',
  take_place: '',
  mer_take_day: [],
  take_hours: '',
  mer_info: '',
  mer_keyword: '',
  servicesType: 0,
  service_phone: '',
  mer_address: '',
  lat: '',
  long: '',
  mer_banner: [''],
  mer_avatar: [''],
  mini_banner: [''],
})

/**
 * Lists become the texts the form shows: ['22.5553', '114.0583'] turns into "22.5553,114.0583".
 * Splitting an empty text gives [''], so the filter is what keeps a store without other papers
 * from getting an empty tile.
 */
export const toForm = ({
  merCertificate,
  servicesType,
  other_qualifications,
  mer_take_location,
  mer_take_time,
  mer_banner,
  mer_avatar,
  mini_banner,
  lat,
  long,
  ...same
}: ShopInfo): ShopForm => ({
  ...same,
  certificate: [merCertificate?.value[0] ?? ''],
  servicesType: servicesType?.value ?? 0,
  others: other_qualifications
    .split(',')
    .filter(Boolean)
    .map((url) => storedTile(url)),
  take_place: mer_take_location.join(),
  take_hours: mer_take_time.join('-'),
  mer_banner: [mer_banner],
  mer_avatar: [mer_avatar],
  mini_banner: [mini_banner],
  lat: String(lat ?? ''),
  long: String(long ?? ''),
})

/**
 * The way back from toForm. The days are copied before sorting, because sort works in place and
 * would reorder the form's own list: [7, 1, 3] is sent as [1, 3, 7]. The picture lists must have
 * their first place, as emptyShop and toForm give them.
 */
export const toSent = (
  mer_id: string,
  { certificate, others, take_place, take_hours, mer_banner, mer_avatar, mini_banner, ...same }: ShopForm,
): SentShopInfo => ({
  ...same,
  mer_id,
  merCertificate: certificate,
  other_qualifications: others.map(({ sendUrl }) => sendUrl).join(),
  mer_take_location: take_place.split(',').filter(Boolean),
  mer_take_location_val: take_place,
  mer_take_time: take_hours.split('-'),
  mer_take_day: [...same.mer_take_day].sort((one, other) => one - other),
  mer_banner: mer_banner[0]!,
  mer_avatar: mer_avatar[0]!,
  mini_banner: mini_banner[0]!,
})
