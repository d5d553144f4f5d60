// What links into the mall carry along: the shop that they belong to and the user who has shared them.
import { getCurrentScope } from 'vue'
import { spreadApi } from '@/api/mall/user'
import type { Id } from '@/api/shared'
import { appConfig } from '@/app/settings'
import { quietly } from '@/infrastructure/request/failure'
import { Cache } from '@/infrastructure/request/mall-cache'
import { on } from '@/platform/events'
import { storage } from '@/platform/storage'
import { useMallAppStore } from '@/store/modules/mall-app'
import { copyToClipboard } from './phone-actions'

declare module '@/platform/storage' {
  interface StorageValues {
    /** Who has shared the page that the user came by: counts as the inviter when they register. */
    ShareCode: string
  }
}

/** For the links of a shop's own page design, which lead to pages of that shop. */
export const appendMerId = (url: string, id: Id | undefined, key = 'mer_id') =>
  id ? `${url}${url.includes('?') ? '&' : '?'}${key}=${id}` : url

/** An address that opens a page of the mall in any browser. Takes the page as `toRouteText` writes it. */
export const shareLinkOf = (page: string) =>
  `${appConfig.h5Domain}/#/views/pages/h5/index?path=${encodeURIComponent(page)}`
export const copyShareLink = (page: string) => copyToClipboard(shareLinkOf(page), '分享链接已复制')

/** Remembers by whom the user was invited, and tells the mall if they are logged in there. */
export function bindSpread(inviter: Id | undefined) {
  if (!Number(inviter)) return
  function tell() {
    Cache.set('spread', inviter!)
    if (Cache.get('LOGIN_STATUS_TOKEN')) quietly(spreadApi({ spread_spid: inviter! }))
  }
  tell()
  // A guest may log in from the page that they were invited to.
  if (getCurrentScope()) on('user-came', tell)
}

/** For pages that are shared: remembers whoever stands in their link as `spid`. */
export function welcomeFrom(inviter: string | undefined) {
  if (!inviter) return
  useMallAppStore().globalData.spid = inviter
  storage.set('ShareCode', inviter)
  bindSpread(inviter)
}
