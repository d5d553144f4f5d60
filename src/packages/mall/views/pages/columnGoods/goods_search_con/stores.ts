// The stores that a search finds, and how they are sorted.
import { computed, reactive, ref, watch } from 'vue'
import { getStoreListApi, type StoreListQuery } from '@/api/mall/stores'
import { mallRows, usePagedList } from '@/views/lists/paged-list'
import { useHere } from '../../../components/stores/here'

const salesOrders = ['', 'sales_asc', 'sales_desc'] as const

export function useStoreSearch(keyword: () => string) {
  const here = useHere()
  const state = reactive({
    sort: '默认',
    sales: 0,
    order: '' as NonNullable<StoreListQuery['order']>,
    filtering: false,
  })
  const filter = ref<Pick<StoreListQuery, 'type_id' | 'category_id'>>({ type_id: '', category_id: '' })

  const list = usePagedList(
    mallRows(async (paging) =>
      getStoreListApi({
        keyword: keyword(),
        order: state.order,
        ...filter.value,
        location: (await here.location()) || undefined,
        ...paging,
      }),
    ),
    { pageSize: 10, key: ({ mer_id }) => mer_id },
  )

  watch(
    () => here.place,
    () => {
      if (list.items.length) void list.refresh()
    },
  )

  return reactive({
    state,
    list,
    here,
    sorts: computed(() => ['默认', '销量', '好评', ...(here.wanted ? ['距离'] : [])]),
    sortBy(sort: string) {
      const sales = sort === '销量' ? (state.sales + 1) % salesOrders.length : 0
      Object.assign(state, { sort, sales, order: { 好评: 'rate', 距离: 'location' }[sort] ?? salesOrders[sales] })
      return list.reset()
    },
    narrow(chosen: typeof filter.value) {
      filter.value = chosen
      Object.assign(state, { sort: '默认', sales: 0, order: '' })
      return list.reset()
    },
  })
}
