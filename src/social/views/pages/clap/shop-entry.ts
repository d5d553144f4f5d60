// A shop as somebody enters it, in two steps: the front with its place, then what there is to know. Kept until it is handed in.
import type { BusinessHoursItem, ShopEntryInfo } from '@/api/content/shoot-task'
import type { MediaTile } from '@/app/storage-keys'
import { useDraft } from '@/views/forms/draft'
import { distance, type Place } from '@/views/map/places'
import { sendShopPhoto, type ShopPhoto } from './photos'

type Photos = 'images' | 'open_phone_image' | 'open_time_image'

export interface ShopEntry extends Omit<ShopEntryInfo, Photos | 'long' | 'lat'> {
  images: ShopPhoto[]
  open_phone_image: MediaTile[]
  open_time_image: MediaTile[]
  /** Where the user has stood. */
  place?: Place
}

declare module '@/platform/storage' {
  interface StorageValues {
    shop_entry: ShopEntry
  }
}

const empty = (): ShopEntry => ({
  images: [],
  name: '',
  address: '',
  province: '',
  city: '',
  area: '',
  industry_id: '',
  industry_name: '',
  manage_id: '',
  manage_name: '',
  open_status: 1,
  open_phone: [],
  open_phone_image: [],
  open_time: [],
  open_time_image: [],
})

/** Both steps share it. `task` is the lead that is being confirmed. */
export const useShopEntry = (task?: string) => useDraft('shop_entry', empty(), { of: task, sendPicture: sendShopPhoto })

const urlOf = ([tile]: readonly MediaTile[]) => tile?.url ?? ''

export function toEntryInfo(entry: ShopEntry): ShopEntryInfo {
  const { place, images, open_phone, open_phone_image, open_time_image, ...texts } = entry
  return {
    ...texts,
    long: String(place?.longitude ?? ''),
    lat: String(place?.latitude ?? ''),
    images: images.map(({ url }) => url),
    open_phone: open_phone.filter(Boolean),
    open_phone_image: urlOf(open_phone_image),
    open_time_image: urlOf(open_time_image),
  }
}

const farthest = 1000

/** What the first step still lacks. Photos from an album have to show that they were taken here. */
export function storefrontFault({ images, name, place, address }: ShopEntry, fromAlbum: boolean) {
  if (!images.length) return '请上传至少一张门脸照'
  if (!name) return '请输入门店招牌名称'
  if (!place) return '请点击获取定位'
  if (!address) return '请填写门店地址'
  if (!fromAlbum) return ''
  const taken = images[0]!.place
  if (!taken) return 'no place'
  return distance(taken, place) > farthest ? '请确认拍照地址与获取定位地址一致' : ''
}

/** Mobiles, landlines with their area code, and whatever else can be dialled from abroad. */
export const isShopPhone = (text: string) =>
  /^(?:1[3-9]\d{9}|0\d{9,11}|(?:\+\d{1,4})?\d{6,15})$/.test(text.replace(/[\s()-]/g, ''))

const keyOf = ({ week, time }: BusinessHoursItem) =>
  `${time
    .map((period) => period.join('-'))
    .sort()
    .join('|')} ${[...week].sort().join()}`
const repeats = (texts: readonly string[]) => new Set(texts).size < texts.length

/** What the second step still lacks. */
export function shopDataFault(
  { industry_id, manage_id, open_phone, open_phone_image, open_time, open_time_image }: ShopEntry,
  isLead: boolean,
) {
  const phones = open_phone.filter(Boolean)
  if (!isLead && !industry_id) return '请选择行业分类'
  if (!isLead && !manage_id) return '请选择经营品类'
  if (!phones.length && !urlOf(open_phone_image)) return '请上传营业电话图或手动添加营业电话'
  if (!open_time.length && !urlOf(open_time_image)) return '请上传营业时间图或手动添加营业时间'
  if (!phones.every(isShopPhone)) return '请输入正确的手机号或座机号'
  if (repeats(phones)) return '请勿重复添加营业电话'
  if (repeats(open_time.map(keyOf)) || open_time.some(({ time }) => repeats(time.map(String))))
    return '请勿重复添加营业时间'
  return ''
}
