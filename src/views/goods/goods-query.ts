// How buyers search, sort and filter a list of goods. The lists of the mall differ by their `GoodsKind` alone.
import { computed, reactive, watch } from 'vue'
import { getBrandListApi, type Brand, type GoodsListQuery, type GoodsOrder } from '@/api/mall/products'
import type { MallList, ProductCard } from '@/api/mall/shared'
import type { Id } from '@/api/shared'
import { on } from '@/platform/events'
import { useAction } from '@/views/page/timing'
import { mallPage, usePagedList } from '@/views/lists/paged-list'

/** Prices as they were typed. */
export type GoodsFilter = Required<Pick<GoodsListQuery, 'price_on' | 'price_off' | 'is_trader'>> & { brand_id: Id[] }
export const noFilter = (): GoodsFilter => ({ price_on: '', price_off: '', is_trader: '', brand_id: [] })

type Toggle = 'sales' | 'price' | 'coupons'
export type Control = 'option' | Toggle

export interface Sort {
  order: GoodsOrder
  /** Place of the chosen option. */
  option: number
  /** The one that has brought this order. */
  control: Control
  /** How often each was pressed, up to its last order. */
  sales: number
  price: number
  coupons: number
}

export interface SortRules {
  options?: readonly { title: string; order: GoodsOrder }[]
  /** The orders that a control goes through with each press, then from the start again. `undefined` is the order of the option. */
  sales?: readonly (GoodsOrder | undefined)[]
  price?: readonly (GoodsOrder | undefined)[]
  /** By the exchange coupons that come with the goods. Such lists have no filter. */
  coupons?: readonly (GoodsOrder | undefined)[]
  unfiltered?: boolean
  /** A chosen option sets the other controls back. */
  optionsSetBack?: boolean
  /** Controls that are no longer marked once they are back at their first order. */
  unmarked?: readonly Control[]
}

export const sortOptions = [
  { title: '综合', order: '' },
  { title: '评分', order: 'rate' },
  { title: '新品', order: 'is_new' },
] as const
const usual = {
  options: sortOptions,
  sales: ['', 'sales_desc', 'sales_asc'],
  price: ['', 'price_asc', 'price_desc'],
  coupons: [''],
  unmarked: [],
} as const

export function pressSort(sort: Sort, control: Toggle, rules: SortRules = {}): Sort {
  const { options, unmarked, ...orders } = { ...usual, ...rules }
  const at = (sort[control] + 1) % orders[control].length
  return {
    ...sort,
    sales: 0,
    price: 0,
    coupons: 0,
    [control]: at,
    order: orders[control][at] ?? options[sort.option]!.order,
    control: at === 0 && unmarked.includes(control) ? 'option' : control,
  }
}

export interface GoodsKind extends SortRules {
  ask: (query: GoodsListQuery) => Promise<{ data: MallList<ProductCard> }>
  /** Sent with every request: category, store, coupon. */
  fixed?: Partial<GoodsListQuery>
  keyword?: string
  /** The order before anybody has chosen one. */
  first?: GoodsOrder
  size?: number
  /** False where it makes no difference who sells. */
  sellers?: boolean
}

/** Whoever mixes up the two prices means what lies between them. */
const inOrder = ({ price_on, price_off, ...filter }: GoodsFilter): GoodsFilter =>
  price_on && price_off && Number(price_on) > Number(price_off)
    ? { ...filter, price_on: price_off, price_off: price_on }
    : { ...filter, price_on, price_off }

export const goodsKey = ({ product_type, activity_id, product_id }: ProductCard) =>
  `${product_type} ${activity_id} ${product_id}`

export function useGoodsQuery(kind: GoodsKind) {
  const options = kind.options ?? sortOptions
  const firstSort = (): Sort => ({
    order: kind.first ?? 'price_asc',
    option: 0,
    control: 'option',
    sales: 0,
    price: 0,
    coupons: 0,
  })
  const state = reactive({
    keyword: kind.keyword ?? '',
    sort: firstSort(),
    filter: noFilter(),
    /** For the filter; asked for anew each time. */
    brands: [] as Brand[],
    filtering: false,
    /** It was pressed after the last of the other controls. */
    filterMarked: false,
  })
  // The filter offers the brands of these words only: one that was chosen before would hide goods, and nobody would see why.
  watch(
    () => state.keyword,
    () => {
      state.filter.brand_id = []
    },
    { flush: 'sync' },
  )
  const list = usePagedList<ProductCard>(
    async ({ page, pageSize }) => {
      const {
        keyword,
        sort: { order },
        filter,
      } = state
      const { data } = await kind.ask({
        ...kind.fixed,
        ...filter,
        brand_id: filter.brand_id.length ? filter.brand_id : '',
        keyword,
        order,
        page,
        limit: pageSize,
      })
      return mallPage(data, { page, pageSize })
    },
    { pageSize: kind.size ?? 30, key: goodsKey },
  )

  // What its own page has just shown holds here too.
  on('changeAutoPro', ({ product_id, price }) => {
    for (const card of list.items) if (card.product_id === product_id) card.price = price
  })

  function sortBy(changes: Partial<Sort>) {
    Object.assign(state.sort, changes)
    state.filterMarked = false
    return list.reset()
  }
  const openFilter = useAction(async () => {
    state.filterMarked = true
    const { data } = await getBrandListApi({ ...kind.fixed, keyword: state.keyword })
    Object.assign(state, { brands: data.list, filtering: true })
  })

  return reactive({
    state,
    list,
    options,
    /** Sales sort one way only. */
    oneWay: kind.sales?.length === 1,
    byCoupons: kind.coupons !== undefined,
    filters: !kind.coupons && !kind.unfiltered,
    sellers: kind.sellers ?? true,
    option: computed(() => options[state.sort.option]!),
    /** For a new query: words, category, whatever `ask` looks at. */
    reload: () => list.reset(),
    /** Without anything that was typed, sorted or filtered. */
    restart() {
      Object.assign(state, { keyword: '', sort: firstSort(), filter: noFilter(), filterMarked: false })
      return list.reset()
    },
    choose: (option: number) =>
      sortBy({
        ...(kind.optionsSetBack && { sales: 0, price: 0, coupons: 0 }),
        option,
        control: 'option',
        order: options[option]!.order,
      }),
    press: (control: Toggle) => sortBy(pressSort(state.sort, control, kind)),
    openFilter: openFilter.run,
    closeFilter() {
      state.filtering = false
    },
    narrow(filter: GoodsFilter) {
      Object.assign(state, { filter: inOrder(filter), filtering: false })
      return list.reset()
    },
  })
}
export type GoodsQuery = ReturnType<typeof useGoodsQuery>
