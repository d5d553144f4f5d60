// The goods of a design's list: picked ones, or those of a category.
import { getSpuListApi, type GoodsOrder } from '@/api/mall/products'
import { useGoodsQuery } from '@/views/goods/goods-query'
import { blockKey, type BlockProps } from './design'

/** `mixed` is the order behind "综合". */
export function useGoodsBlock(props: BlockProps, mixed: GoodsOrder) {
  const { tabConfig, goodsList, selectConfig, numConfig, goodsSort, couponShow } = props.dataConfig
  const picked = goodsList?.ids ?? []
  const category = String(selectConfig?.activeValue ?? 0)
  const first: Record<number, GoodsOrder> = { 1: 'sales', 3: 'contribution_desc' }
  return useGoodsQuery({
    async ask(query) {
      const reply = await getSpuListApi(query)
      // The design may keep quiet about coupons.
      if (couponShow?.val === false) for (const card of reply.data.list) card.issetCoupon = false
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
    coupons: ['', 'contribution_asc', 'contribution_desc'],
  })
}
