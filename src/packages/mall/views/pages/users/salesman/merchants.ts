// The salesman's merchants by how far they have come, and the shops that may come some day: one list for each tab.
import { computed, reactive, ref } from 'vue'
import {
  getEnterprisesApi,
  getPotentialMerchantsApi,
  getSalesmanChannelApi,
  type EnterpriseEntry,
  type PotentialMerchant,
  type SalesmanChannel,
} from '@/api/mall/salesman'
import { quietly } from '@/infrastructure/request/failure'
import { usePage } from '@/platform/pages'
import { useMallAppStore } from '@/store/modules/mall-app'
import { usePlaceStore } from '@/store/modules/place'
import { mallPage, usePagedList } from '@/views/lists/paged-list'

export const waiting = 0
export const settled = 1
export const refused = 2
export const potential = 3

const names = ['待审核', '已入驻', '未入驻', '潜在商户'] as const

export function useMerchants() {
  const enterprises = ([waiting, settled, refused] as const).map((status) =>
    usePagedList<EnterpriseEntry>(async () => ({ items: (await getEnterprisesApi({ status })).data, more: false }), {
      key: ({ mer_intention_id }) => mer_intention_id,
    }),
  )
  const prospects = usePagedList<PotentialMerchant>(
    async (request) => {
      const { longitude: u_long = '', latitude: u_lat = '' } = usePlaceStore().here ?? {}
      return mallPage(
        (await getPotentialMerchantsApi({ page: request.page, limit: request.pageSize, u_long, u_lat })).data,
        request,
      )
    },
    { pageSize: 10 },
  )

  const tab = ref<number>(waiting)
  const tabs = computed(() =>
    names.map((name, at) => {
      const count = at <= settled ? enterprises[at]!.items.length : 0
      return {
        name: count ? `${name}(${count})` : name,
        hint: at === settled && enterprises[settled]!.items.some(({ product_count }) => product_count),
      }
    }),
  )

  /** With the code that merchants name when they apply. */
  const channel = ref<SalesmanChannel>()

  /** The first two are always up to date: their tabs say how many there are. */
  function refresh() {
    if (!channel.value)
      quietly(getSalesmanChannelApi(), ({ data }) => {
        channel.value = data
      })
    void enterprises[waiting]!.refresh()
    void enterprises[settled]!.refresh()
    if (tab.value === refused) void enterprises[refused]!.refresh()
    if (tab.value === potential) void prospects.refresh()
  }
  function choose(at: number) {
    tab.value = at
    refresh()
  }
  return reactive({ channel, tab, tabs, choose, refresh, prospects, entries: computed(() => enterprises[tab.value]) })
}

/** Where the buttons of a merchant lead. */
export function useMerchantPages() {
  const page = usePage()
  const mall = useMallAppStore()
  return {
    audit: ({ mer_intention_id }: EnterpriseEntry) =>
      page.open('packages/mall/views/pages/users/merchant_audit/index', { mer_intention_id }),
    auditGoods: ({ mer_id }: EnterpriseEntry) =>
      page.open('packages/mall/views/pages/users/commodity_audit/index', { mer_id }),
    showReason(entry: EnterpriseEntry) {
      mall.singleNoSettledDetail = entry
      return page.open('packages/mall/views/pages/users/salesman/reason')
    },
    showNotes: ({ id }: PotentialMerchant) =>
      page.open('packages/mall/views/pages/users/salesman/note-record', { potential_id: id }),
  }
}

export const dayOf = (time: string | undefined) => (time ?? '').split(' ')[0]!

/** Province and city, or nothing while one of them is missing. */
export const regionOf = ({ prov_name, area_name }: Partial<EnterpriseEntry>) =>
  prov_name && area_name ? prov_name + area_name : ''
