// Follows a store, or no longer.
import { followStoreApi, unfollowStoreApi } from '@/api/mall/stores'
import type { StoreDetail } from '@/api/mall/shared'
import { toast } from '@/platform/ui'
import { useAction } from '@/views/page/timing'

/** Guests are sent to the login by the mall client. */
export const useStoreFollowing = () =>
  useAction(async (store: Pick<StoreDetail, 'mer_id' | 'care'>) => {
    const { message } = await (store.care ? unfollowStoreApi : followStoreApi)(store.mer_id)
    store.care = !store.care
    toast(message)
  })
