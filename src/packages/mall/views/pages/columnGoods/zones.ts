// The lists of goods that lie in one zone or category.
import { usePage } from '@/platform/pages'
import { sortOptions, type GoodsKind } from '@/views/goods/goods-query'

/** As the page's query says: category, words. */
export function categoryGoods(ask: GoodsKind['ask']): GoodsKind {
  const { id, searchValue } = usePage().query
  return { ask, fixed: { cate_pid: id }, keyword: searchValue, unmarked: ['price'] }
}

export const zoneGoods = (ask: GoodsKind['ask']): GoodsKind => ({
  ...categoryGoods((query) => ask({ ...query, is_zone: 1 })),
  options: [{ title: '综合', order: 'price_asc' }, ...sortOptions.slice(1)],
})
