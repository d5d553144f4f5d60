// The goods of a design's list: picked ones, or those of a category.
import { getSpuListApi, type GoodsOrder } from '@/api/mall/products'
import { useGoodsQuery } from '@/views/goods/goods-query'
import { blockKey, type BlockProps } from './design'

/** On the mall's tab everything shows, whatever the design says of its looks. */
export function useGoodsBlock(props: BlockProps & { onTab?: boolean }) {
  const { tabConfig, goodsList, selectConfig, numConfig, goodsSort, couponShow } = props.dataConfig
  const picked = goodsList?.ids ?? []
  const category = String(selectConfig?.activeValue ?? 0)
  /** Behind "综合". */
  const mixed = props.onTab ? 'incubation_sort_desc' : 'price_asc'
  const first: Record<number, GoodsOrder> = { 1: 'sales', 3: 'contribution_desc' }
  return useGoodsQuery({
    async ask(query) {
      const reply = await getSpuListApi(query)
      if (!props.onTab && couponShow?.val === false) for (const card of reply.data.list) card.issetCoupon = false
      return reply
    },
    fixed: {
      ...blockKey(props),
      ...(tabConfig?.tabVal === 1
        ? { product_ids: picked.join() }
        : { [props.merId ? 'mer_cate_id' : 'cate_pid']: category }),
    },
    size: tabConfig?.tabVal === 1 ? Math.max(1, picked.length) : numConfig?.val || 20,
    first: first[goodsSort?.type ?? 0] ?? mixed,
    options: [{ title: '综合', order: mixed }],
    optionsSetBack: true,
    coupons: ['', 'contribution_asc', 'contribution_desc'],
  })
}
