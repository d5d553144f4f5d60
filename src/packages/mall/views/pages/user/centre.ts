// What the buyer's centre shows, and where its entries lead.
import { computed, reactive, ref } from 'vue'
import { getOrderCountsApi, type MallOrderCounts } from '@/api/mall/orders'
import type { MallUserInfo } from '@/api/mall/shared'
import { getMallMenusApi, type MallGlobalConfig, type MallMenuEntry } from '@/api/mall/user'
import { quietly } from '@/infrastructure/request/failure'
import { forMallUsers, isMallUser } from '@/infrastructure/request/mall'
import { loadMallUser } from '@/infrastructure/utils/mall-login'
import { onShow, openRoute } from '@/platform/pages'
import { toast } from '@/platform/ui'
import { useMallAppStore } from '@/store/modules/mall-app'
import { loadAlliance, type KnownAlliance } from '../../components/alliances/known'

export const mallPage = '/packages/mall/views/pages'
const allianceEntry = `${mallPage}/promoter/alliance_enterprise/index`

/** Entries of the server's menu that a switch of the mall can take away. */
const switched: Record<string, keyof MallGlobalConfig> = {
  [`${mallPage}/users/user_money/index`]: 'balance_func_status',
  [`${mallPage}/store/settled/index`]: 'mer_intention_open',
  [`${mallPage}/users/user_grade/index`]: 'member_status',
  [`${mallPage}/users/user_integral/index`]: 'integral_status',
}

export function useCentre() {
  const mall = useMallAppStore()
  const isOn = (name: keyof MallGlobalConfig) => Number(mall.globalData[name]) === 1

  const isGuest = ref(false)
  /** As the mall knew them last, until it has told anew. */
  const user = ref<Partial<MallUserInfo>>({})
  const counts = ref<Partial<MallOrderCounts>>({})
  const menu = ref<MallMenuEntry[]>([])
  const banner = ref<{ url: string; pic: string }[]>([])
  const alliance = ref<KnownAlliance>()
  const showsAlliance = ref(false)

  async function loadMenu() {
    const { menu: entries = [], banner: slides = [] } = (await getMallMenusApi()).data
    menu.value = entries
      .map((entry) => ({ ...entry, url: entry.url.replace('pages', mallPage.slice(1)) }))
      .filter(({ url }) => !switched[url] || isOn(switched[url]))
    banner.value = slides
  }

  function load() {
    isGuest.value = !isMallUser()
    if (!isGuest.value) {
      user.value = { ...mall.userInfo, ...user.value }
      quietly(loadMallUser(), (found) => {
        user.value = found
      })
      quietly(getOrderCountsApi(), ({ data }) => {
        counts.value = data
      })
      quietly(loadMenu())
      if (!alliance.value)
        quietly(loadAlliance(), (found) => {
          alliance.value = found
        })
    } else {
      user.value = {}
      counts.value = {}
    }
  }
  onShow(load)

  return reactive({
    isGuest,
    user,
    counts,
    menu,
    banner,
    alliance,
    showsAlliance,
    isOn,
    load,
    /** A paid membership, as long as the mall has any. */
    isSvip: computed(() => isOn('svip_switch_status') && Number(user.value.is_svip) > 0),
    /** For users only; others log in first. */
    open(url: string) {
      if (!forMallUsers()) return
      if (url.startsWith('http')) return openRoute(`${mallPage}/supply/supply_chain/index`)
      if (!url.includes(allianceEntry)) return openRoute(url)
      if (alliance.value) showsAlliance.value = true
      else toast('您未加入联盟企业')
    },
  })
}
export type Centre = ReturnType<typeof useCentre>
