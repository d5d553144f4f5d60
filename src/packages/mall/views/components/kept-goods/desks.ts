// What stands on the first page of a seller's goods: ways to everything else, and what can be done with what is on sale.
import type { Component } from 'vue'
import Add from '~icons/fluent-emoji-flat/plus'
import Bin from '~icons/fluent-emoji-flat/wastebasket'
import Categories from '~icons/fluent-emoji-flat/card-index-dividers'
import Freight from '~icons/fluent-emoji-flat/delivery-truck'
import OnSale from '~icons/fluent-emoji-flat/shopping-bags'
import SoldOut from '~icons/fluent-emoji-flat/prohibited'
import Specs from '~icons/fluent-emoji-flat/artist-palette'
import type { Query, QueryRecord, Way } from '@/platform/pages'
import { questions, type Act, type Questions } from './acts'
import { stationKeeper, storeKeeper, type Keeper } from './keepers'

interface Tile {
  name: string
  icon: Component
  way: Way
}

export interface Desk {
  keeper: Keeper
  /** Of the goods below the tiles. */
  type?: number
  /**
   * A move without an entry here is done by moveGoods without asking.
   */
  ask: Questions
  tiles: readonly Tile[]
  /** With goods on the shelf, and off it. */
  shown: readonly Act[]
  hidden: readonly Act[]
  /** Behind "更多". */
  more: readonly Act[]
  /** At the foot of the page. */
  buttons: readonly { name: string; way: Way }[]
}

/**
 * Only leaving the shelf and the recycle bin are asked about. Neither question brings a title, so
 * the dialog of moveGoods keeps its own, 温馨提示. The one for "off" leaves out the name of the goods.
 */
const ask: Questions = { off: () => ({ content: '确定要下架该商品么？' }), recycle: questions.recycle }

function storeDesk(mer_id = ''): Desk {
  const keeper = storeKeeper(mer_id)
  // These tiles open one page and differ in their query alone: 在售商品 gives { mer_id, type: 1, key:
  // 0 }, 运费模板 gives { mer_id, key: 2 }. The query is spread last, so a mer_id in it would win.
  const catalogue = (name: string, icon: Component, query: QueryRecord): Tile => ({
    name,
    icon,
    way: ['packages/mall/views/pages/product/index', { mer_id, ...query }],
  })
  return {
    keeper,
    ask,
    buttons: [],
    tiles: [
      { name: '添加商品', icon: Add, way: keeper.pages.editor() },
      catalogue('在售商品', OnSale, { type: 1, key: 0 }),
      catalogue('售罄商品', SoldOut, { type: 3, key: 0 }),
      catalogue('回收站', Bin, { type: 5, key: 0 }),
      catalogue('驿站分类', Categories, { type: 1, key: 1 }),
      catalogue('运费模板', Freight, { key: 2 }),
      catalogue('规格模板', Specs, { key: 3 }),
    ],
    shown: ['more', 'good', 'advertise'],
    hidden: ['more', 'recycle', 'advertise'],
    more: ['off', 'on', 'preview', 'edit'],
  }
}

/**
 * Neither "shown" nor "hidden" offers "more" here, so the list behind it is empty and all acts lie
 * open. Unlike the desk of a store, this one sets a type and has buttons at the foot.
 */
function stationDesk(welfare_post_id = ''): Desk {
  const keeper = stationKeeper(welfare_post_id)
  const own = 'packages/mall/views/pages/users/post-station'
  // The type is a number from stationTabs: 1 is on sale, 3 sold out, 6 the recycle bin. Change
  // them together, or a tile opens the wrong tab.
  const goods = (name: string, icon: Component, type: number): Tile => ({
    name,
    icon,
    way: [`${own}/goodsOnSale/index`, { welfare_post_id, type }],
  })
  return {
    keeper,
    ask,
    type: 1,
    tiles: [
      goods('在售商品', OnSale, 1),
      goods('售罄商品', SoldOut, 3),
      goods('回收站', Bin, 6),
      { name: '规格模板', icon: Specs, way: [`${own}/addGoods/mulSpecification`, { welfare_post_id }] },
    ],
    shown: ['off', 'edit', 'preview', 'good'],
    hidden: ['on', 'edit', 'preview', 'recycle'],
    more: [],
    buttons: [
      { name: '添加自营商品', way: keeper.pages.editor() },
      { name: '驿站商品库进货', way: [`${own}/purchase-goods`, { welfare_post_id }] },
    ],
  }
}

/** Whose goods a page is about. */
export const deskOf = ({ welfare_post_id, mer_id }: Query) =>
  welfare_post_id ? stationDesk(welfare_post_id) : storeDesk(mer_id)
