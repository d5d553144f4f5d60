// The stores that a search finds, and how they are sorted.
import { computed, reactive, ref } from 'vue'
import { getGeocoderApi, getStoreListApi, type StoreListEntry, type StoreListQuery } from '@/api/mall/stores'
import { locate } from '@/platform/device/location'
import { mallPage, usePagedList } from '@/views/lists/paged-list'
import type { NamedPlace } from '@/views/map/place-sheet.vue'

const salesOrders = ['', 'sales_asc', 'sales_desc'] as const

/** `located`: the mall offers distances. */
export function useStoreSearch(keyword: () => string, located: boolean) {
  const state = reactive({ sort: '默认', sales: 0, order: '' as NonNullable<StoreListQuery['order']>, filtering: false })
  const filter = ref<Pick<StoreListQuery, 'type_id' | 'category_id'>>({ type_id: '', category_id: '' })
  /** Latitude and longitude, once they are known. */
  let location: string | undefined

  const list = usePagedList<StoreListEntry>(async ({ page, pageSize }) => mallPage(
    (await getStoreListApi({ keyword: keyword(), order: state.order, ...filter.value, location, page, limit: pageSize })).data, { page, pageSize },
  ), { pageSize: 10, key: ({ mer_id }) => mer_id })

  // Who doesn't want to be located sees the stores without distances.
  if (located) {
    locate('WGS84').then((fix) => {
      if (!fix) return
      location = `${fix.latitude},${fix.longitude}`
      if (list.items.length) void list.refresh()
    }).catch(() => {})
  }

  return reactive({
    state, list,
    sorts: computed(() => ['默认', '销量', '好评', ...located ? ['距离'] : []]),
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

/** Where the user is, for the map. Nothing when the phone doesn't tell. */
export async function ownPlace(): Promise<NamedPlace | undefined> {
  const fix = await locate('GCJ02').catch(() => null)
  if (!fix) return undefined
  const address = await getGeocoderApi({ lat: fix.latitude, long: fix.longitude }).then(({ data }) => data.address, () => '')
  return { ...fix, name: '当前位置', address }
}
