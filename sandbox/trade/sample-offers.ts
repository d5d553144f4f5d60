// The coupons that the platform and the stores of the sample world give out.
import { day } from '../core/world'
import { sampleShops } from '../world/shops'
import type { Offer } from './records'

const common = { days: 30, left: 500, members_only: false }

export function sampleOffers(now: number): Offer[] {
  const offers: Omit<Offer, 'id' | 'created_at'>[] = [
    { ...common, title: '新春年货节', store: 0, amount: 30, from: 199 },
    { ...common, title: '新人见面礼', store: 0, amount: 5, from: 30 },
    { ...common, title: '全平台满减', store: 0, amount: 20, from: 200 },
    { ...common, title: '鲜果日', store: 0, amount: 8, from: 60, category: '生鲜水果', days: 7 },
    { ...common, title: 'SVIP会员专享', store: 0, amount: 50, from: 200, members_only: true },
    ...sampleShops.flatMap(({ mer_id: store, name }) => [
      { ...common, title: `${name}全店满减`, store, amount: 10, from: 99 },
      { ...common, title: `${name}老客回头礼`, store, amount: 3, from: 0, days: 15, left: 80 },
    ]),
    {
      ...common,
      title: '福田街坊跨店满减',
      store: 0,
      amount: 15,
      from: 120,
      stores: sampleShops.slice(0, 6).map(({ mer_id }) => mer_id),
    },
    {
      ...common,
      title: '周末出门跨店满减',
      store: 0,
      amount: 40,
      from: 399,
      stores: sampleShops.slice(6, 16).map(({ mer_id }) => mer_id),
    },
  ]
  return offers.map((offer, at) => ({ ...offer, id: 100 + at, created_at: now - (29 + at) * day }))
}
