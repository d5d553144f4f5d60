// Stores and post stations near by. One store can be pinned to the mall's home: it stands first here, too.
import { reactive, ref, watch } from 'vue'
import {
  cancelTopMerchantApi,
  getLocalPostListApi,
  getLocalStoreListApi,
  getTopMerchantApi,
  setTopMerchantApi,
  type LocalStore,
} from '@/api/mall/stores'
import type { Paging } from '@/api/mall/shared'
import { emit } from '@/platform/events'
import { toast } from '@/platform/ui'
import { mallPage, mallRows, usePagedList, type PagedListState } from '@/views/lists/paged-list'
import { useAction } from '@/views/page/timing'
import type { Here } from './here'
import type { StoreOrder } from './sort-tabs.vue'

declare module '@/platform/events' {
  interface AppEvents {
    /** The user has pinned a store to the mall's home, or taken the pin away. */
    TopStore: [change: { is_top: boolean }]
  }
}

export function useLocalStores(here: Here) {
  const query = reactive({ keyword: '', order: (here.wanted ? 'location' : '') as StoreOrder })
  const ask = async (paging: Paging) => ({ ...paging, ...query, location: await here.location() })

  const stores: PagedListState<LocalStore, { pinned?: LocalStore }> = usePagedList(
    async (request) => {
      const asked = await ask({ page: request.page, limit: request.pageSize })
      // Who can't be told of a pin sees the stores all the same.
      const [{ data }, top] = await Promise.all([
        getLocalStoreListApi(asked),
        request.page > 1
          ? undefined
          : getTopMerchantApi().then(
              (reply) => reply.data,
              () => stores.about?.pinned,
            ),
      ])
      const { items, more } = mallPage(data, request)
      if (request.page > 1) return { items, more }
      // Its record on the page tells the distance as well.
      const pinned = items.find(({ id }) => id === top?.id) ?? top
      return { items: pinned && !query.keyword ? [pinned, ...items] : items, more, about: { pinned } }
    },
    { pageSize: 10 },
  )
  const stations = usePagedList(
    mallRows(async (paging) => getLocalPostListApi(await ask(paging))),
    { pageSize: 10, key: ({ welfare_post_id }) => welfare_post_id },
  )

  const mode = ref<'stores' | 'stations'>('stores')
  const list = () => (mode.value === 'stores' ? stores : stations)
  const reload = () => list().reset()
  watch([mode, () => query.order], reload, { immediate: true })
  watch(
    () => here.place,
    () => list().refresh(),
  )

  const pin = useAction(async ({ mer_id }: LocalStore) => {
    const is_top = !stores.about?.pinned
    await (is_top ? setTopMerchantApi : cancelTopMerchantApi)({ mer_id })
    emit('TopStore', { is_top })
    await stores.refresh()
    toast(is_top ? '置顶成功' : '取消置顶')
  })

  return reactive({
    query,
    mode,
    stores,
    stations,
    reload,
    pin: pin.run,
    /** Only one store can be pinned: the others can be when it no longer is. */
    pinLabel: (store: LocalStore) =>
      !stores.about?.pinned ? '置顶到首页' : store.id === stores.about.pinned.id ? '取消置顶' : '',
  })
}
