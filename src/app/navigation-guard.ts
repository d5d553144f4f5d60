// Runs at every change of page, before the new one shows.
import { entryPage, pageRow } from './page-table'
import { goMallLogin, loseMallSession, MallHttp } from '@/infrastructure/request/mall'
import { loginPage } from '@/infrastructure/request/session'
import { hasUser } from '@/infrastructure/utils/require-login'
import { isReviewMode } from '@/infrastructure/utils/review-mode'
import { emit } from '@/platform/events'
import { toQueryText, toRouteText, type Change, type PageTarget } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { tabBar } from '@/platform/tab-bar'
import { wait } from '@/platform/wait'

/** Never written to storage, where they would outlive their purpose. A path has a query of its own. */
const isSecret = (name: string) => /token$/i.test(name) || ['code', 'sms_code', 'password', 'path'].includes(name)

/** Mall pages that must open without a session. */
const openMallPages = /\/(users\/login|users\/privacy|notice|annex\/vip_clause)\//

const checkMiddleToken = MallHttp.post<{ is_correct: boolean }, { middle_token: string }>('auth/middle/refresh', {
  noAuth: true,
})

async function checkMallSession() {
  const middle_token = storage.get('middle_token')
  // Guests have no session that could be lost. They may look around until something needs a user.
  if (!middle_token) return
  const reply = await checkMiddleToken({ middle_token }).catch(() => undefined)
  // Another one may have taken its place meanwhile.
  if (reply?.data.is_correct !== false || middle_token !== storage.get('middle_token')) return
  loseMallSession()
  goMallLogin('登录已失效，请重新登录', 2000)
}

/** A first start has to ask for it, and every other change of page waits meanwhile. */
const isReviewedNow = () => Promise.race([isReviewMode(), wait(3000).then(() => false)])

/** Guests log in before they see what only users may, and go on to it from there. */
export async function gate({ route, query }: PageTarget): Promise<PageTarget | undefined> {
  const { users } = pageRow(route)!
  if (!users || hasUser(route) || (users === 'unless under review' && (await isReviewedNow()))) return undefined
  return { route: loginPage, query: { path: toRouteText(route, query), wanted: 'true' } }
}

export function beforeEach(to: PageTarget, change: Change) {
  storage.set(
    'current_page_query',
    toQueryText(Object.fromEntries(Object.entries(to.query).filter(([name]) => !isSecret(name)))),
  )
  if (to.route === entryPage) emit('enterHome')
  else emit('outHome', '')
  Object.assign(tabBar, { color: '#777777', selectedColor: '#1B9AFF' })
  // Going back asks for nothing new: whoever came back from the login page has answered already.
  if (change !== 'back' && to.route.startsWith('packages/mall/') && !openMallPages.test(to.route)) checkMallSession()
}
