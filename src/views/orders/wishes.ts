// What a buyer has asked for with an order. Whoever buys, sells or reads its invoice finds the same rows.
import type { SharedOrder } from '@/api/mall/orders'
import { factRows } from './fact-rows.vue'

/** What the store of a service wanted to know. */
export const answersOf = ({ is_virtual, order_extend }: Pick<SharedOrder, 'is_virtual' | 'order_extend'>) =>
  is_virtual === 1
    ? factRows(...Object.entries(order_extend).map(([name, value]) => [name, value, value.length] as const))
    : []

export const wishesOf = (order: Pick<SharedOrder, 'mark' | 'is_virtual' | 'order_extend'>) => [
  ...factRows(['买家留言', order.mark, order.mark]),
  ...answersOf(order),
]
