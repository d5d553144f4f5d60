// Where the payments of post stations lead: to what the station has bought, on the tab of the paid or of the unpaid.
import type { PageRoute } from '@/app/page-table'
import type { QueryRecord } from '@/platform/pages'
import { storage } from '@/platform/storage'

declare module '@/platform/storage' {
  interface StorageValues {
    /** The post station that is buying. */
    welfare_post_id: string | number
  }
}

export const purchaseList = (paid: boolean): [PageRoute, QueryRecord] => [
  'packages/mall/views/pages/users/post-station/purchase', { status: paid ? 2 : 1, welfare_post_id: storage.get('welfare_post_id') ?? '' },
]
