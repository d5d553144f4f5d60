// Three checkouts, one page. What they don't have in common stands here.
import {
  checkOrderApi,
  checkPurchaseApi,
  createOrderApi,
  createPurchaseApi,
  type CheckoutStore,
  type OrderCheckRequest,
  type OrderCreateRequest,
} from '@/api/mall/checkout'
import type { Id } from '@/api/shared'
import type { PageRoute } from '@/app/page-table'
import { emit } from '@/platform/events'
import type { Query, QueryRecord } from '@/platform/pages'
import { useMallAppStore } from '@/store/modules/mall-app'
import type { PayMethodName } from '@/views/paying/pay-methods'
import { orderPages, purchasePages, type PayPages } from '@/views/paying/pay-results'

declare module '@/platform/events' {
  interface AppEvents {
    /** What was chosen for a post station's stock has been ordered. */
    stockOrdered: []
  }
}

export interface CheckoutKind {
  check: (request: OrderCheckRequest, query: Query) => ReturnType<typeof checkOrderApi>
  create: (request: OrderCreateRequest) => ReturnType<typeof createOrderApi>
  pages: PayPages
  /** Where the buyer finds the order, whatever has become of it. */
  orders: PageRoute
  /** What the list is opened with here, and by cashiers that lead back to it. */
  ordersQuery: (query: Query) => QueryRecord
  returnQuery: (query: Query) => QueryRecord
  /** An order needs lines of the cart. */
  fromCart: boolean
  /** Names whose goods are fetched. A store and its post station, in one order, are fetched together. */
  pickupKey: (store: CheckoutStore) => Id
  /** Asks whether the buyer really fetches the goods. */
  confirmsPickup: boolean
  shortOfMoney: string
  favourites?: readonly PayMethodName[]
  /** An older form of the page, with invoices. */
  older: boolean
}

export const ordinary: CheckoutKind = {
  check: checkOrderApi,
  create: createOrderApi,
  pages: orderPages,
  orders: 'packages/mall/views/pages/users/order_list/index',
  ordersQuery: () => ({ status: -1 }),
  returnQuery: () => ({ status: 1 }),
  fromCart: true,
  pickupKey: ({ mer_id }) => mer_id,
  confirmsPickup: true,
  shortOfMoney: '余额不足，请更换支付方式！',
  older: false,
}

export const older: CheckoutKind = {
  ...ordinary,
  confirmsPickup: false,
  shortOfMoney: '余额不足！',
  favourites: ['sand', 'balance'],
  older: true,
}

/** Post stations buy stock: the goods come from the page before, not from a cart. */
const withProducts = <Request extends { cart_id: unknown }>({ cart_id: _, ...request }: Request) => ({
  ...request,
  product: useMallAppStore().purchase_products,
})
const stationOf = ({ welfare_post_id = '' }: Query) => ({ welfare_post_id })

export const purchase: CheckoutKind = {
  check: (request, query) => checkPurchaseApi({ ...withProducts(request), ...stationOf(query) }),
  async create(request) {
    const reply = await createPurchaseApi(withProducts(request))
    emit('stockOrdered')
    return reply
  },
  pages: purchasePages,
  orders: 'packages/mall/views/pages/users/post-station/purchase',
  ordersQuery: stationOf,
  returnQuery: stationOf,
  fromCart: false,
  pickupKey: ({ mer_id, order: { welfare_post_id } }) => (welfare_post_id ? `${mer_id}-${welfare_post_id}` : mer_id),
  confirmsPickup: false,
  shortOfMoney: '余额不足！',
  older: false,
}
