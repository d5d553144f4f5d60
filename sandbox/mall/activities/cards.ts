// Goods that a store sells in activities just now, as rows of its list.
import type { ProductCard } from '@/api/mall/shared'
import { yuan } from '../../core/amounts'
import type { World } from '../../core/world'
import { productBy } from '../../trade/records'
import { productCard } from '../shopping/as-sent'
import { campaignsOf, lowestPrice, type Campaign } from './campaigns'
import { phaseOf } from './presells'
import { endsAt, running, soldOf } from './seckills'

/**
 * Turns the campaigns of one store into rows of a goods list, each an ordinary product card whose
 * price is replaced by the activity's lowest.
 */
function toCard(world: World, campaign: Campaign): ProductCard {
  const { id, kind, product } = campaign
  const card = {
    ...productCard(world, productBy(world, product)),
    product_type: kind,
    activity_id: id,
    price: yuan(lowestPrice(world, campaign)),
  }
  // Seckills are goods by an id of their own.
  return kind === 1
    ? {
        ...card,
        product_id: id,
        stop_time: Math.floor(endsAt(world, campaign) / 1000),
        stock: campaign.stock - soldOf(world, campaign),
      }
    : card
}

export function activityCards(world: World, store: number, order: unknown) {
  const presells = campaignsOf(world, 2).filter((campaign) => phaseOf(world, campaign) === 1)
  // Assists and group buys have no opening hours here, so all on show are taken. This order stays
  // unless the list is asked for by price.
  const now = [...running(world), ...presells, ...campaignsOf(world, 3), ...campaignsOf(world, 4)]
  const cards = now
    .filter(({ product }) => productBy(world, product).store === store)
    .map((campaign) => toCard(world, campaign))
  // Prices are compared as numbers, since as texts 100 would come before 20.
  return order === 'price_asc' ? cards.sort((one, other) => Number(one.price) - Number(other.price)) : cards
}
