// Where the controls of the earning map lead, and who may take which reward task.
import type { PageRoute } from '@/app/page-table'
import { appConfig } from '@/app/settings'
import { openPartnerPage } from '@/infrastructure/utils/links'
import { ownDistrict } from '@/infrastructure/utils/location'
import type { Page } from '@/platform/pages'
import { hasEarningRole, isExperienceOfficer, isLandlord, isMember, isNow } from '@/store/modules/earn-mine'
import { useMyHomeStore } from '@/store/modules/my-home'
import type { Ask } from '../../components/ask-dialog.vue'

const member: PageRoute = 'packages/save-money/views/pages/member/index'
const territory: PageRoute = 'packages/save-money/views/pages/territory/index'

const pages = {
  coins: 'packages/save-money/views/pages/mine/gold-coins',
  'make-money': 'packages/save-money/views/pages/tabbar/make-money',
  'red-envelope-record': 'packages/save-money/views/pages/packet/packet',
  agreement: 'packages/save-money/views/pages/mine/assist',
  treasure: 'packages/save-money/views/pages/treasure/index',
} as const satisfies Record<string, PageRoute>

export type EarningFeature = keyof typeof pages | 'luck-draw' | 'territory' | 'orvo'

export async function openEarningFeature(key: EarningFeature, page: Page, ask: Ask) {
  if (key === 'orvo') return openPartnerPage(appConfig.orvoUrl)
  if (key === 'territory') {
    const { landlord } = useMyHomeStore().homepage_info
    return page.open(territory, { area_code: landlord?.area_code ?? (await ownDistrict()) })
  }
  if (key !== 'luck-draw') return page.open(pages[key])
  if (await isNow(hasEarningRole)) return page.open('packages/save-money/views/pages/mine/prize')
  if (await ask({ title: '温馨提示', content: '请先成为会员', confirmText: '开通会员' })) await page.open(member)
}

/** Who is left out hears of the first of these roles that the task is for. */
const roles = [
  { id: 1, is: isMember, content: '你还不是会员，请先成为会员！', confirmText: '开通会员', route: member },
  {
    id: 2,
    is: isExperienceOfficer,
    content: '你还不是体验官，请先成为体验官！',
    confirmText: '开通体验官',
    route: 'packages/save-money/views/pages/member/experience-officer',
  },
  { id: 3, is: isLandlord, content: '你还不是领主，请先成为领主！', confirmText: '购买领主', route: territory },
] as const

/** Whether the user may take a task for these roles. If not, they are told who may and led to where one becomes it. */
export async function checkTaskRoles(wanted: readonly number[], page: Page, ask: Ask) {
  const named = roles.filter(({ id }) => wanted.includes(id))
  if (await isNow(() => !wanted.length || named.some(({ is }) => is()))) return true
  const [missing] = named
  if (
    missing &&
    (await ask({ title: '提示', content: missing.content, confirmText: missing.confirmText, mask_click: false }))
  ) {
    await page.open(missing.route, missing.id === 3 ? { area_code: await ownDistrict() } : {})
  }
  return false
}
