// Post stations buy stock: the way into their checkout, and from its payments to what they have bought.
import type { PurchaseLine } from '@/api/mall/checkout'
import type { Id } from '@/api/shared'
import type { PageRoute } from '@/app/page-table'
import type { Page, QueryRecord } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { useMallAppStore } from '@/store/modules/mall-app'

declare module '@/platform/storage' {
  interface StorageValues {
    /** The post station that is buying. */
    welfare_post_id: string | number
  }
}

/** On the tab of the paid, of the unpaid, or of all. */
export const purchaseList = (paid?: boolean): [PageRoute, QueryRecord] => [
  'packages/mall/views/pages/users/post-station/purchase',
  { status: paid === undefined ? 0 : paid ? 2 : 1, welfare_post_id: storage.get('welfare_post_id') ?? '' },
]

export function startPurchase(page: Page, welfare_post_id: Id, goods: PurchaseLine[]) {
  useMallAppStore().purchase_products = goods
  storage.set('welfare_post_id', welfare_post_id)
  return page.open('packages/mall/views/pages/users/order_confirm/index-stage', { welfare_post_id })
}
