// What has become of somebody's exchange coupons.
import type { taskCenterApi } from '@/api/earning/task-center'
import { answer, operations, paged } from '../../core/server'
import { timeText } from '../../core/world'
import { entriesOf } from '../../trade/wallets'

/**
 * The ledger has its latest entry last, so it is reversed before paging to put the newest on page
 * one. toReversed makes a copy and leaves the ledger's order alone.
 */
export default operations({
  'GET ticket/detail': answer<typeof taskCenterApi.ticketDetailApi>(({ world, me, data }) =>
    paged(entriesOf(world, me.user_code, 'exchange coupons').toReversed(), data, ({ title, amount, at }) => ({
      type_name: title,
      ticket_num: amount,
      created_at: timeText(at),
    })),
  ),
})
