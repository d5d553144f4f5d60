// The way to whoever sells: a store, or a post station. The mall can keep its stores to itself.
import type { Id } from '@/api/shared'
import type { Page } from '@/platform/pages'
import { useMallAppStore } from '@/store/modules/mall-app'

export async function openStore(page: Page, mer_id: Id, welfare_post_id: Id = 0) {
  if (Number(welfare_post_id) > 0)
    return page.open('packages/mall/views/pages/users/post-station/shop', { id: mer_id, welfare_post_id })
  if (!useMallAppStore().hidesStores) return page.open('packages/mall/views/pages/store/home/index', { id: mer_id })
}
