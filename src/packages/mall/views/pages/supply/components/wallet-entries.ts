// What the wallet leads to. Money leaves it only for people who have proved their names.
import { getUserProfileApi, type MallUserProfile } from '@/api/mall/user'
import { openInBrowser } from '@/platform/device/browser'
import { openRoute, type Page } from '@/platform/pages'

const needName = ['提现', '结算账户']
/** An outside partner, with a site instead of a page. */
const partner = '合作证券'

/** `path` is a page of the mall, from "/pages/" on; `name` is what the server's menu calls it. */
export async function openWalletEntry(page: Page, user: Partial<MallUserProfile> | undefined, path: string, name = '') {
  if (name === partner) return openInBrowser(path)
  if (needName.includes(name) && user?.authentication_status !== 1) {
    const { data } = await getUserProfileApi()
    if (data.authentication_status !== 1) {
      const agrees = await page.ask({ title: '实名认证', content: '您未完成实名认证，无法提现', confirmText: '去认证' })
      return agrees ? page.open('packages/mall/views/pages/users/user_certificate/index') : undefined
    }
  }
  return page.onTop.value ? openRoute(`/packages/mall/views${path}`) : undefined
}
