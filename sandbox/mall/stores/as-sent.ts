// A store as the servers write it.
import type { StoreCard, StorePlace, StoreScores } from '@/api/mall/shared'
import type { Flag } from '@/api/shared'
import type { World } from '../../core/world'
import type { Store } from '../../trade/records'
import { favouritesOf } from '../../trade/favourites'

interface Told extends StoreCard, StorePlace, Required<StoreScores> {
  mer_banner: string
  is_rural: Flag
}

export function storeCard(world: World, store: Store): Told {
  return {
    mer_id: store.id,
    mer_name: store.name,
    type_name: store.type,
    is_trader: store.own ? 1 : 0,
    mer_avatar: store.logo,
    mer_banner: store.picture,
    mer_address: store.address,
    lat: store.latitude,
    long: store.longitude,
    is_rural: 0,
    is_margin: 10,
    care_count: store.followers + favouritesOf(world, 'store', store.id).length,
    postage_score: store.score.toFixed(1),
    product_score: store.score.toFixed(1),
    service_score: Math.min(5, store.score + 0.1).toFixed(1),
  }
}
