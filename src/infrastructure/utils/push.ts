// Messages that the server pushes to the phone: shown while the app is in front, and a page behind each kind.
import type { Id } from '@/api/shared'
import { userCenterApi } from '@/api/content/user'
import type { PageRoute } from '@/app/page-table'
import { appConfig } from '@/app/settings'
import { notify, onPush, pushClientId, type PushMessage } from '@/platform/device/push'
import { isAlike, openPage, topPage, toQuery, type QueryRecord } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { wait } from '@/platform/wait'
import { mustUpdate } from './app-update'

export interface PushPayload {
  /** `all`, or a message for the owners of the numbers in `mobile`. */
  send_type?: string
  mobile?: string | string[]
  /** The kind of server that it comes from; an app of the other kind ignores it. */
  app_env?: string
  /** `brelo`: about the mall, and without a page. */
  channel?: string
  msg_type?: 'interact_message' | 'system_message' | 'group_explosive' | 'group_chat' | 'private_chat'
  /** Of the group chat or the team room. */
  group_id?: Id
  chat_jump_url?: { chat_id: Id; user_id: Id; user_avatar: string; user_name: string; is_login_attention: Id }
}

/** Whoever has the page before them already finds it brought up to date. */
function show(route: PageRoute, query?: QueryRecord) {
  const page = topPage()
  if (!page || !isAlike(page, { route, query: toQuery(query) })) return openPage(route, query)
  page.life.hide()
  page.life.show()
}

export async function routeNotificationClick({ msg_type, group_id, chat_jump_url }: PushPayload) {
  storage.set('is_push_message', true)
  switch (msg_type) {
    case 'interact_message':
      return show('packages/pexi/views/pages/message/interact')
    case 'system_message':
      return show('packages/pexi/views/pages/message/systemNotification')
    case 'group_explosive':
      return show('packages/mall/views/pages/supply/explosive_room_details/index', { room_id: group_id })
    case 'group_chat':
      return show('packages/pexi/views/pages/group-chat/group-chat', { group_id })
    case 'private_chat':
      return show('packages/pexi/views/pages/message/chat', { ...chat_jump_url })
  }
}

function isForUser({ send_type, mobile, app_env }: PushPayload) {
  const own = storage.get('userInfo')?.mobile
  return app_env === appConfig.app_env && (send_type === 'all' || Boolean(own && mobile?.includes(own)))
}

function receive({ type, title, content, payload }: PushMessage) {
  const about = payload as PushPayload
  if (type === 'click') {
    if (about.channel !== 'brelo' && !mustUpdate.value) return routeNotificationClick(about)
  } else if (isForUser(about)) {
    notify({ title, content, payload }).catch((error) => console.warn('a pushed message was not shown', error))
  }
}

let listening = false

/** Does its work once, however often the app comes to the front. */
export async function registerPushListener() {
  if (listening) return
  listening = true
  await onPush(receive)
}

const settleMs = 3000

/**
 * Tells the server how to reach this phone: when that is new, and by `force` for somebody who has just logged in. It waits first, so
 * a login may call it before it is done. A failure is made up for when the app is next shown.
 */
export async function registerPushClient(force = false) {
  await wait(settleMs)
  if (!storage.get('isLogin')) return
  try {
    const pm_client_id = await pushClientId()
    if (pm_client_id === storage.get('push_clientid') && !force) return
    await userCenterApi.setPushClientIdApi({ pm_client_id })
    storage.set('push_clientid', pm_client_id)
  } catch (failure) {
    console.warn('the phone is not registered for push messages', failure)
  }
}
