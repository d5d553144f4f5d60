// Who uses the app, and that nothing of one user is left for the next.
import type { SocialUserInfo } from '@/api/content/user'
import { userCenterApi } from '@/api/content/user'
import { appConfig } from '@/app/settings'
import { quietly } from '@/infrastructure/request/failure'
import { endAbsence, endSession, renewToken } from '@/infrastructure/request/session'
import { on } from '@/platform/events'
import { passPages } from '@/platform/pages'
import { tabBar } from '@/platform/tab-bar'
import { storage, type StorageKey, type StoredEntries } from '@/platform/storage'
import { renewStores } from '@/store/define-store'
import { refreshMallLogin } from './mall-login'

/** The start does without the code of web views. */
const forgetVisitor = () => import('@/platform/device/web-view').then((view) => view.forgetVisitor())

/** Those that went with the drafts of a deleted user. */
const forgetFiles = () => import('@/platform/stored-files').then(({ storedFiles }) => storedFiles.remove())

/** Belongs to the phone, whoever uses it. Everything else in storage is a user's. */
const phoneKeys: readonly StorageKey[] = [
  'played_phone',
  'push_clientid',
  'defaultConfig',
  'ai_logo',
  'user_location_info',
  'cityName',
  'GLOBAL_DATA',
  'pageFoot',
  'VIEW_COLOR',
  'KEY_COLOR',
  'LOCAL_VIEW_COLOR',
  'LOCAL_KEY_COLOR',
  'spread',
  'left_behind',
  'camera_open',
]

/** Ends with the session. The rest, such as drafts, waits for the user's next login. */
const sessionKeys: readonly StorageKey[] = [
  'token',
  'token_time',
  'middle_token',
  'isLogin',
  'userInfo',
  '_auth',
  'user_entries',
  'is_push_message',
  'resetTabKey',
  'LOGIN_STATUS_TOKEN',
  'mall_token_time',
  'mall_uid',
  'mall_user_code',
  'mall_user_info',
  'brelo_user_info',
  'USER_CODE',
  'auth_token',
  'WebView_url',
  'current_page_query',
]

export function setUserGlobals(user: Partial<SocialUserInfo>) {
  Object.assign(appConfig, {
    UID: user.mall_uid ?? '',
    MOBILE: user.mobile ?? '',
    USER_TOKEN: storage.get('token') ?? '',
    NICKNAME: user.nickname ?? '',
    AVATAR: user.avatar ?? '',
    USER_CODE: user.user_code ?? '',
  })
}
on('token-renewed', () => {
  appConfig.USER_TOKEN = storage.get('token') ?? ''
})

/** Stores a user's entries in `left_behind`, and returns what was stored there for them before. */
function shelve(user_code: string, entries: StoredEntries) {
  const { [user_code]: before = {}, ...shelf } = storage.get('left_behind') ?? {}
  const kept = Object.entries(entries).filter(([key]) => !sessionKeys.includes(key as StorageKey))
  if (kept.length) shelf[user_code] = Object.fromEntries(kept)
  if (Object.keys(shelf).length) storage.set('left_behind', shelf)
  else storage.remove('left_behind')
  return before
}

/** Each user gets a number, which their pages carry. */
let count = 0
let present = 0

/** A user who has lost their session: pages and stores are kept for them, unless somebody else logs in first. */
let absent: { user_code: string; pages: number; bringBack: ReturnType<typeof renewStores> } | undefined

/**
 * Removes everything of the user from the app: storage, stores, open pages and pending answers. `out` keeps their drafts for the next login,
 * `deleted` keeps nothing, `lost` also keeps pages and stores. The returned function undoes it all.
 */
export function leaveUser(how: 'out' | 'deleted' | 'lost') {
  const user = storage.get('userInfo')
  const pages = present
  endSession()
  const entries = storage.takeOut(phoneKeys)
  const shelf = storage.get('left_behind')
  if (user) shelve(user.user_code, how === 'deleted' ? {} : entries)
  const bringBack = renewStores()
  setUserGlobals({})
  tabBar.badges = {}
  if (how !== 'lost') absent = undefined
  else if (user) absent = { user_code: user.user_code, pages, bringBack }
  if (user && how !== 'lost') quietly(forgetVisitor())
  if (how === 'deleted') quietly(forgetFiles())
  present = ++count
  passPages(present, { waiting: absent?.pages })

  return () => {
    leaveUser('deleted')
    storage.putBack(entries)
    if (shelf) storage.set('left_behind', shelf)
    else storage.remove('left_behind')
    bringBack({ all: true })
    setUserGlobals(user ?? {})
    present = pages
    passPages(pages)
  }
}
on('session-lost', () => leaveUser('lost'))

/** Gives users who have logged in their drafts back, and after a lost session their pages and stores. */
export function welcomeUser({ user_code }: SocialUserInfo) {
  const returns = absent?.user_code === user_code
  if (returns) absent!.bringBack()
  else quietly(forgetVisitor())
  present = returns ? absent!.pages : ++count
  absent = undefined
  passPages(present, { takesOpen: true })
  storage.putBack(shelve(user_code, {}))
  endAbsence(returns)
}

/** A guest has gone on without logging in: the pages of the user before are given up. */
export function forgetAbsent() {
  absent = undefined
  passPages(present)
  quietly(forgetVisitor())
  endAbsence(false)
}

const renewalTime = 5 * 86_400

/** A token is renewed once fewer than five days remain. A failure changes nothing; the next show tries again. */
export async function refreshTokenIfExpiring() {
  if (!storage.get('isLogin')) return
  if (Math.floor(Date.now() / 1000) <= (storage.get('token_time') ?? 0) - renewalTime) return
  if (await renewToken('login/forceRefreshToken')) await refreshMallLogin()
}

export async function reportOnlineStatus(status: 'online' | 'offline') {
  if (storage.get('isLogin')) await userCenterApi.setAppLineApi({ status }).catch(() => {})
}
