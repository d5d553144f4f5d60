// The shops of the sample world as the trade knows them, and the post station of the first.
import { between, day } from '../core/world'
import { codeById, codeOf, merchant, salesman, sampleById } from '../world/people'
import { sampleShops, type Category, type Shop } from '../world/shops'
import { flatFreight, freeOfCharge } from './freights'
import type { Freight, Station, Store } from './records'
import { sampleSettings } from './store-settings'

const shenzhen = { city_id: [4403], city_name: [{ id: 4403, name: '深圳市', parent_id: 44, snum: 9 }] }
const courier = flatFreight(3, '同城配送', '每单5元，满60元包邮。仅深圳市内配送。', 5, 60)
const freights: Freight[] = [
  freeOfCharge(),
  flatFreight(2, '普通快递', '每单6元，满39元包邮。', 6, 39),
  { ...courier, undelivery: 2, region: [...courier.region, { ...courier.region[0]!, ...shenzhen }] },
]

/** Hot meals don't leave the city. */
export const freightOf = (category: Category, price: number) => (category === '本地美食' ? 3 : price >= 39 ? 1 : 2)

/** Works where the owner can't be: 老何 in the post station's shop, 小鹿 at the outdoor shop. */
const staff: Record<string, Store['staff']> = {
  禾木生活馆: [{ person: codeOf('老何'), rights: ['orders', 'write-off'] }],
  山行者户外: [{ person: codeOf('小鹿'), rights: ['orders'] }],
}

const own = ['晚安家纺', '素肌研究所']
const sharing = ['禾木生活馆', '春山茶铺', '晚安家纺']
/** By the ready salesman. */
const brought = ['禾木生活馆', '阿婆牛肉面', '春山茶铺', '山行者户外', '小熊乐园', '拾光书屋', '山里来的']
const typeOf = ({ name, followers }: Shop) => (own.includes(name) ? '自营' : followers > 6000 ? '旗舰店' : '专营店')

export const sampleStores = (now: number) =>
  sampleShops.map((sample): Store => {
    const { mer_id: id, owner, ...shop } = sample
    const daysHere = (now - sampleById(owner).registered_at) / day
    return {
      ...shop,
      id,
      owner: codeById(owner),
      type: typeOf(sample),
      staff: structuredClone(staff[shop.name] ?? []),
      freights: structuredClone(freights),
      ways: ['express', 'pickup'],
      open: true,
      own: own.includes(shop.name),
      shares: sharing.includes(shop.name),
      channel_ratio: shop.name === '山行者户外' ? 10 : 0,
      opened_at: now - Math.round(between(0.5, 0.9, shop.name) * daysHere) * day,
      salesman: brought.includes(shop.name) ? salesman.user_code : undefined,
      settings: sampleSettings(sample, sampleById(owner)),
    }
  })

export const ownStation = 1

export function sampleStations(): Station[] {
  const [shop] = sampleShops
  return [
    {
      id: ownStation,
      store: shop!.mer_id,
      name: '景田北街驿站',
      logo: shop!.logo,
      manager: codeById(shop!.owner),
      person: merchant.nickname,
      phone: merchant.mobile,
      address: shop!.address,
      longitude: shop!.longitude,
      latitude: shop!.latitude,
      open: true,
      days: [1, 2, 3, 4, 5, 6, 7],
      hours: '08:30:00-22:00:00',
    },
  ]
}
