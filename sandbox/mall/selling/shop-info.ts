// What a store tells of itself, as its merchant keeps it.
import type {
  checkStoreReadyApi,
  getMerchantInfoApi,
  getShopInfoApi,
  setShopInfoApi,
  SentShopInfo,
  switchShopApi,
} from '@/api/mall/merchant'
import { answer, operations, saying } from '../../core/server'
import { timeText } from '../../core/world'
import { deny, trade, type Store, type Way } from '../../trade/records'
import { ownedStore, staffedStore } from '../../trade/rights'
import { districtAt } from '../../world/districts'
import { personBy } from '../../world/people'
import { wayCodes } from '../shopping/as-sent'

const split = (text: string) => text.split(',').filter(Boolean)
const waysOf = (codes: string[]) => (Object.keys(wayCodes) as Way[]).filter((way) => codes.includes(wayCodes[way]))

function toSettings({ settings }: Store, data: SentShopInfo): Store['settings'] {
  const [latitude, longitude] = data.mer_take_location.map(String)
  return {
    ...settings,
    certificate: data.merCertificate[0] ?? '',
    qualifications: split(data.other_qualifications),
    keywords: data.mer_keyword,
    by_phone: Number(data.servicesType) === 1,
    street_picture: data.mini_banner,
    pickup: {
      name: data.mer_take_name,
      phone: data.mer_take_phone,
      address: data.mer_take_address,
      place: latitude && longitude ? [latitude, longitude] : [],
      days: data.mer_take_day.map(Number),
      hours: data.mer_take_time.filter(Boolean),
    },
  }
}

export default operations({
  'POST h5/merchant/is_begin': answer<typeof checkStoreReadyApi>((call) => {
    if (!staffedStore(call, 'goods').settings.certificate) throw deny('请先完善店铺信息，再管理商品')
  }),
  'POST h5/merchant/get_merchant_info': answer<typeof getMerchantInfoApi>((call) => {
    const store = staffedStore(call)
    const owner = personBy(call.world, 'user_code', store.owner)!
    const { voice_device_type, voice_device_producer, voice_device_id, ...counter } = store.settings.counter
    return {
      mer_state: store.open ? 1 : 0,
      mer_name: store.name,
      mer_phone: owner.mobile,
      is_trader: store.own ? 1 : 0,
      merchantType: { type_name: store.type },
      merchantCategory: { category_name: store.category },
      real_name: store.settings.account?.legal_person ?? owner.nickname,
      create_time: timeText(store.opened_at),
      offline_info: { ...counter, mt_group_url_example: '605318427' },
      merchantExtra: { voice_device_type, voice_device_producer, voice_device_id },
    }
  }),
  'POST h5/merchant/switch_shop': answer<typeof switchShopApi>((call) => {
    ownedStore(call).open = Number(call.data.switch) === 1
  }),
  'POST h5/merchant/get_shop_info': answer<typeof getShopInfoApi>((call) => {
    const store = staffedStore(call)
    const { certificate, qualifications, keywords, by_phone, street_picture, pickup } = store.settings
    return {
      merCertificate: { value: certificate ? [certificate] : [] },
      other_qualifications: qualifications.join(),
      servicesType: { value: by_phone ? 1 : 0 },
      delivery_way: store.ways.map((way) => wayCodes[way]),
      mer_take_name: pickup.name,
      mer_take_phone: pickup.phone,
      mer_take_address: pickup.address,
      mer_take_location: pickup.place,
      mer_take_day: pickup.days,
      mer_take_time: pickup.hours,
      mer_info: store.about,
      mer_keyword: keywords,
      service_phone: store.phone,
      mer_address: store.address,
      lat: store.latitude,
      long: store.longitude,
      mer_banner: store.picture,
      mer_avatar: store.logo,
      mini_banner: street_picture,
    }
  }),
  'POST h5/merchant/set_shop_info': answer<typeof setShopInfoApi>((call) => {
    const store = ownedStore(call)
    const data = call.data as SentShopInfo
    const ways = waysOf(data.delivery_way)
    if (!ways.length) throw deny('请选择配送方式')
    if (!data.merCertificate[0]) throw deny('请上传店铺资质')
    Object.assign(store, {
      ways,
      about: data.mer_info,
      phone: data.service_phone,
      address: data.mer_address,
      latitude: Number(data.lat),
      longitude: Number(data.long),
      district: districtAt([Number(data.long), Number(data.lat)]),
      picture: data.mer_banner || store.picture,
      logo: data.mer_avatar || store.logo,
      settings: toSettings(store, data),
    })
    const { hours } = store.settings.pickup
    if (hours.length === 2) store.hours = hours.map((time) => time.slice(0, 5)).join('-')
    // When the store gives up one way of delivery, its goods go the other one.
    if (ways.length === 1)
      for (const product of trade(call.world).products) if (product.store === store.id) product.ways = [...ways]
    return saying('保存成功')
  }),
})
