// Whose goods a list shows. Stores and post stations keep theirs in the same lists; here stands what differs.
import {
  getProductTabsApi,
  getWelfareProductListApi,
  merProductDeleteApi,
  merProductDestroyApi,
  merProductGoodApi,
  merProductListApi,
  merProductRestoreApi,
  merProductsDeleteApi,
  merProductsDestroyApi,
  merProductsRestoreApi,
  merProductsStatusApi,
  merProductStatusApi,
  recycleWelfareProductApi,
  setWelfareProductGoodApi,
  setWelfareProductShowApi,
  type MerchantGoodsQuery,
} from '@/api/mall/merchant-goods'
import type { MallList } from '@/api/mall/shared'
import { deleteStationProductApi, recoverStationProductApi } from '@/api/mall/stations'
import type { Flag } from '@/api/shared'
import type { Query, Way } from '@/platform/pages'
import { questions, stationTabs, storeTab, type KeptRow, type Move, type Questions, type Tab } from './acts'

/**
 * A Record over Move, so a move that is added to the union does not compile until the keepers
 * handle it. The message is what moveGoods shows when it has no words of its own.
 */
type Moves<Of> = Record<Move, (of: Of) => Promise<{ message: string }>>

export interface Keeper {
  /** Of a store, which also filters its goods and changes their stock and prices. */
  merId?: string
  /**
   * A promise for both, as the names of a store's tabs have to be fetched while those of a station
   * are fixed.
   */
  tabs: () => Promise<readonly Tab[]>
  list: (query: MerchantGoodsQuery) => Promise<{ data: MallList<KeptRow> }>
  ask: Questions
  move: Moves<number>
  /**
   * Missing for stations, whose tabs all have an empty batch.
   */
  moveAll?: Moves<number[]>
  recommend: (id: number, is_good: Flag) => Promise<{ message: string }>
  pages: { preview: (id: number) => Way; /** Without an id for new goods. */ editor: (id?: number) => Way }
}

/**
 * The id is bound into the calls when the keeper is made, so another store needs another keeper.
 * Without an id they go out with an empty text.
 */
export const storeKeeper = (merId = ''): Keeper => ({
  merId,
  ask: questions,
  // map hands storeTab the place of a tab as its second argument, and the rules are picked by that
  // place: the second tab gets those for goods off the shelf. Sorting or filtering before this
  // step would give tabs the acts of others; a tab past the seventh gets the rules of the fifth.
  tabs: async () => (await getProductTabsApi(merId)).data.map(storeTab),
  list: (query) => merProductListApi(merId, query),
  move: {
    off: (id) => merProductStatusApi(merId, id, { status: 0 }),
    on: (id) => merProductStatusApi(merId, id, { status: 1 }),
    recycle: (id) => merProductDeleteApi(merId, id),
    restore: (id) => merProductRestoreApi(merId, id),
    destroy: (id) => merProductDestroyApi(merId, id),
  },
  moveAll: {
    off: (ids) => merProductsStatusApi(merId, { ids, status: 0 }),
    on: (ids) => merProductsStatusApi(merId, { ids, status: 1 }),
    recycle: (ids) => merProductsDeleteApi(merId, { ids }),
    restore: (ids) => merProductsRestoreApi(merId, { ids }),
    destroy: (ids) => merProductsDestroyApi(merId, { ids }),
  },
  recommend: (id, is_good) => merProductGoodApi(merId, id, { is_good }),
  pages: {
    preview: (product_id) => ['packages/mall/views/pages/admin/goods_details/index', { product_id, product_type: 0 }],
    // For new goods product_id is undefined, but its key is still in the query.
    editor: (product_id) => ['packages/mall/views/pages/product/addGoods/index', { mer_id: merId, product_id }],
  },
})

/**
 * Single goods only: there is no merId and no moveAll, so whoever uses a keeper has to check for
 * both.
 */
export const stationKeeper = (welfare_post_id = ''): Keeper => ({
  tabs: () => Promise.resolve(stationTabs),
  // Going on the shelf needs no question here.
  ask: { ...questions, on: undefined },
  // Without a type the list is that of 出售中, number 1 in stationTabs. Only the fields named here
  // are passed on; other filters in the query are dropped.
  list: ({ page, limit, keyword, type = 1 }) =>
    getWelfareProductListApi({ page, limit, keyword, type, welfare_post_id }),
  move: {
    off: (product_id) => setWelfareProductShowApi({ welfare_post_id, product_id, is_show: 0 }),
    on: (product_id) => setWelfareProductShowApi({ welfare_post_id, product_id, is_show: 1 }),
    recycle: (product_id) => recycleWelfareProductApi({ welfare_post_id, product_id }),
    restore: (product_id) => recoverStationProductApi({ welfare_post_id, product_id }),
    destroy: (product_id) => deleteStationProductApi({ welfare_post_id, product_id }),
  },
  recommend: (product_id, is_good) => setWelfareProductGoodApi({ welfare_post_id, product_id, is_good }),
  pages: {
    preview: (product_id) => [
      'packages/mall/views/pages/users/post-station/addGoods/previewDetail',
      { product_id, product_type: 0 },
    ],
    editor: (product_id) => [
      'packages/mall/views/pages/users/post-station/addGoods/index',
      { welfare_post_id, product_id },
    ],
  },
})

/** Whose goods a page is about. */
export const keeperOf = ({ welfare_post_id, mer_id }: Query) =>
  welfare_post_id ? stationKeeper(welfare_post_id) : storeKeeper(mer_id)
