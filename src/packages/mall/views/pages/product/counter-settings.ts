// The settings of a store's payments on the spot. Several pages change a part of this one record; each sends what all of them
// share, with its own part.
import {
  getMerchantInfoApi,
  setOfflineInfoApi,
  type AdDiscountSetting,
  type MerchantInfo,
  type OfflineCollectionSettings,
} from '@/api/mall/merchant'
import type { MediaTile } from '@/app/storage-keys'
import type { Check } from '@/views/forms/checks'
import { createForm } from '@/views/forms/form'
import { storedTile } from '@/views/forms/uploads'
import { useRecord } from '@/views/lists/record'

type Whole = 'discounts_json' | 'ad_exec_type'
/** What was never set is missing, and isn't sent either. */
export type CounterSettings = Partial<Omit<OfflineCollectionSettings, 'mer_id' | 'mt_group_image' | Whole>> &
  Pick<OfflineCollectionSettings, Whole> & {
    /** For reviews at Meituan. */
    pictures: MediaTile[]
  }

const settingsOf = ({ offline_info, merchantExtra }: MerchantInfo): Partial<CounterSettings> => ({
  ...offline_info,
  ...merchantExtra,
  pictures: (offline_info?.mt_group_image ?? []).map((url) => storedTile(url)),
})

const sentByAll = [
  'has_physical_store',
  'offline_pay_enabled',
  'payment_qr_img',
  'mer_no',
  'discounts_json',
  'ad_exec_type',
  'voice_device_type',
  'voice_device_producer',
  'voice_device_id',
] as const

/** `begun` is what holds as long as the store has set nothing else. */
export function useCounterSettings(mer_id: string, begun: Partial<CounterSettings> = {}) {
  const {
    data: settings,
    read,
    send,
  } = createForm<CounterSettings>({ discounts_json: {}, ad_exec_type: [], pictures: [], ...begun })
  const info = useRecord(() => read(async () => (await getMerchantInfoApi({ mer_id })).data, settingsOf))
  /** Saves what all pages send, and what only this one knows. */
  async function save(own: () => Partial<OfflineCollectionSettings> = () => ({})) {
    await send(() =>
      setOfflineInfoApi({ mer_id, ...Object.fromEntries(sentByAll.map((name) => [name, settings[name]])), ...own() }),
    )
    await info.load()
  }
  return { info, settings, save }
}

// What a buyer gains by an advertisement

/** Amounts are typed freely, "2元" is one too. */
const given = (...amounts: unknown[]) => amounts.every((amount) => amount && Number(amount) !== 0)

/** As the merchant reads it; nothing while it is incomplete. */
export function discountText({ type, full_price, reduce_price, rate, content = '' }: AdDiscountSetting) {
  if (type === 'full' && given(full_price, reduce_price)) return `满${full_price}元减${reduce_price}元`
  if (type === 'off' && given(rate)) return `优惠${rate}%`
  return type === 'desc' ? content : ''
}

const isSet = (discount: AdDiscountSetting) =>
  Boolean(discountText(discount)) && (discount.type !== 'desc' || given(discount.reduce_price))

/** Whoever takes payments by code offers something for them. */
export const counterChecks = ({
  has_physical_store,
  offline_pay_enabled,
  discounts_json,
  ad_exec_type,
}: CounterSettings): Check[] =>
  has_physical_store === 1 && offline_pay_enabled === 1
    ? [
        [isSet(discounts_json), '请设置广告优惠'],
        [ad_exec_type.length, '请设置广告执行类型'],
      ]
    : []
