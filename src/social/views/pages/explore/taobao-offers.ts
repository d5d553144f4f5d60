// The goods of Taobao that fit some words, or all of them.
import { couponApi, type TaobaoGoods } from '@/api/coupon'
import { usePagedList } from '@/views/lists/paged-list'
import { answered, taobaoOffer, type Offer } from './partner-offers'

export const useTaobaoOffers = (words: () => string | null, bySales: boolean) =>
  usePagedList<Offer<TaobaoGoods>>(
    async ({ page, pageSize }) => {
      const { result_list, total_results } = await answered(
        couponApi.getGoodsListApi({
          page_no: page,
          page_size: pageSize,
          q: words(),
          sort: bySales ? 'total_sales_des' : undefined,
        }),
      )
      return {
        items: (result_list?.map_data ?? []).map(taobaoOffer(bySales)),
        more: page * pageSize < (total_results ?? 0),
      }
    },
    { pageSize: 10 },
  )
