// Cards that the operators put on the explore page, and where each kind of them leads.
import type { ExploreLink } from '@/api/content/explore'
import { userCenterApi } from '@/api/content/user'
import { appConfig } from '@/app/settings'
import { openPartnerPage, withQuery } from '@/infrastructure/utils/links'
import { openTaskTab } from '@/infrastructure/utils/location'
import { ensureMallLogin, refreshMiddleToken } from '@/infrastructure/utils/mall-login'
import { requireLogin } from '@/infrastructure/utils/require-login'
import { openInBrowser } from '@/platform/device/browser'
import { openMiniProgram } from '@/platform/device/mini-program'
import { system } from '@/platform/device/system'
import { openPage, openRoute } from '@/platform/pages'
import { toast, whileWanted } from '@/platform/ui'

export const fitsPhone = ({ device }: ExploreLink) => device?.includes(system.name === 'ios' ? 'ios' : 'android')

export async function openExploreLink({ redirect, type = 1, app_id = '', introduction }: ExploreLink) {
  if (!requireLogin()) return
  if (redirect === '/views/pages/explore/local-coupon')
    return openPage('packages/pexi/views/pages/explore/local-coupon')
  if (redirect === '/packages/save-money/views/pages/tabbar/index') return openTaskTab()
  if (introduction === 'Moskary') return openRoute(withQuery(redirect, { type }))
  if (type === 4) {
    const { data } = await whileWanted(userCenterApi.baseInfoApi)
    return openMiniProgram({
      id: app_id,
      path: withQuery(redirect, { pid: appConfig.explorePartner, rid: data.user_code }),
      type: appConfig.type === 'development' ? 1 : 0,
    })
  }
  if (redirect === appConfig.breloUrl) return ensureMallLogin()
  if (!redirect) return toast('暂未开放，敬请期待')
  const middle_token = await whileWanted(refreshMiddleToken)
  if (!middle_token) return
  const address = withQuery(redirect, { middle_token, create_time: Date.now() })
  await (type === 1 ? openPartnerPage(address) : openInBrowser(address))
}
