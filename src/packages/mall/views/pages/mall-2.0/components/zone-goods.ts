// The goods of a zone on the mall's tab. Sorting and filter are chosen on one of its pages and hold on all of them.
import { watch } from 'vue'
import { getExchangeZoneApi, getExplosiveZoneApi, getPriorityZoneApi, getSpuListApi } from '@/api/mall/products'
import { emit, on } from '@/platform/events'
import { useGoodsQuery, type GoodsFilter } from '@/views/goods/goods-query'

declare module '@/platform/events' {
  interface AppEvents {
    confirmRightPopup: [filter: GoodsFilter]
    confirmbindDownPopup: [option: number]
  }
}

/** 爆品, 优选, 兑换, and all goods. */
const requests = [getExplosiveZoneApi, getPriorityZoneApi, getExchangeZoneApi, getSpuListApi]

export function useZoneGoods(active: () => number) {
  const goods = useGoodsQuery({
    ask: (query) => requests[active()]!({ ...query, is_zone: 1 }),
    size: 10,
    first: '',
    // After the third press the chosen option holds again.
    sales: [undefined, 'sales_desc', 'sales_asc'],
    price: [undefined, 'price_desc', 'price_asc'],
    optionsSetBack: true,
    unmarked: ['sales', 'price'],
  })
  const { choose, narrow } = goods
  on('confirmRightPopup', narrow)
  on('confirmbindDownPopup', choose)
  watch(active, goods.reload)
  void goods.reload()
  return Object.assign(goods, {
    choose: async (option: number) => emit('confirmbindDownPopup', option),
    narrow: async (filter: GoodsFilter) => emit('confirmRightPopup', filter),
  })
}
