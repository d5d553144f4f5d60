// Orders of all the platform's shops in one list: those of the mall, and subscriptions at Lunvik, a partner.
import type { userCenterApi } from '@/api/content/user'
import type { MiddleOrder } from '@/api/content/user-records'
import { yuan } from '../core/amounts'
import { answer, operations, paged } from '../core/server'
import { isUnderWay, trade, type Stage } from '../trade/records'
import { buyer, type Person } from '../world/people'

/** Without a number they are listed nowhere. */
const statuses: Record<Stage, number | undefined> = {
  unpaid: 10,
  'balance due': 10,
  filling: 0,
  'to ship': 0,
  'on its way': 1,
  received: 2,
  finished: 3,
  refunded: -1,
  closed: undefined,
  lapsed: undefined,
}

const partner: Pick<MiddleOrder, 'channel' | 'order_product'> = { channel: 'orvo', order_product: [] }
/**
 * These belong to the module and not to a world, so all sandboxes share them and nobody may change
 * them in place.
 */
const subscriptions: MiddleOrder[] = [
  { order_id: 301, order_sn: 'LV20260918000301', ...partner, status: 3, block_no: 'SZ-0418', pay_price: '188.00' },
  { order_id: 288, order_sn: 'LV20260702000288', ...partner, status: 1, block_no: 'SZ-0377', pay_price: '88.00' },
]

export const subscriptionsOf = ({ user_code }: Person) => (user_code === buyer.user_code ? subscriptions : [])

export default operations({
  'GET middle/order_list': answer<typeof userCenterApi.order_listApi>(({ world, me, data }) => {
    const { orders, refunds } = trade(world)
    // Stages without a number drop out here, which is why the lookups below can rely on one.
    // `filter` has made a new list, so `reverse` leaves the stored orders alone.
    const own = orders
      .filter((order) => order.buyer === me.user_code && !order.hidden && statuses[order.stage] !== undefined)
      .reverse()
    // Holds order ids, so that each order below needs just one lookup.
    const claimed = new Set(refunds.filter(isUnderWay).map(({ order }) => order))
    // -2 takes every listed order and 1 only those on their way. With 3, `fits` matches nothing,
    // and a finished order appears only if its refund is running. A missing status becomes NaN and
    // finds nothing.
    const status = Number(data.status)
    // 3 asks for orders with a running refund, not for those with this status.
    const fits = (one: number) => status === -2 || (status !== 3 && one === status)
    const mall = own
      .filter((order) => fits(statuses[order.stage]!) || (status === 3 && claimed.has(order.id)))
      .map((order): MiddleOrder => ({
        order_id: order.id,
        order_sn: order.sn,
        channel: 'mall',
        block_no: '',
        status: statuses[order.stage]!,
        total_price: yuan(order.amount),
        order_product: order.lines.map((line) => ({
          product: { image: line.picture, store_name: line.name },
          product_num: line.number,
        })),
      }))
    // Subscriptions follow the mall's orders, and both are paged as one list. Number 301 has
    // status 3 and so appears only under -2.
    return paged([...mall, ...subscriptionsOf(me).filter((one) => fits(one.status))], data)
  }),
})
