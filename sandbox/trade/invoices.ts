// Invoices that buyers ask for with an order or after it, and when they get them.
import type { InvoiceTitle } from '@/api/mall/user'
import { day, type World } from '../core/world'
import { when } from './hooks'
import { isRefunding } from './orders'
import { deny, isGivenUp, reachedAt, refundsOf, type Order } from './records'

export function askInvoice(world: World, order: Order, title: InvoiceTitle) {
  if (order.invoice) throw deny('该订单已申请开票')
  if (!title.receipt_title) throw deny('发票抬头不能为空')
  order.invoice = { title, asked_at: world.now() }
}

// Asked for with the order, but nothing was sold in the end.
for (const stage of ['closed', 'lapsed'] as const) {
  when(stage, (_, order) => {
    order.invoice = undefined
  })
}

/** Written the day after the goods have come, and anew after a refund. Special ones are sent by post, which takes two more days. */
export function invoiceState(world: World, order: Order) {
  const { title, asked_at } = order.invoice!
  const received = reachedAt(order, 'received')
  if (!received || isGivenUp(order) || isRefunding(world, order)) return { state: 'asked' as const }
  const refunded = refundsOf(world, order).flatMap(({ history }) => history.filter(({ state }) => state === 'paid'))
  const written = Math.max(received, asked_at, ...refunded.map(({ at }) => at)) + day
  const isSpecial = title.receipt_type === 2
  const issued_at = isSpecial ? written + 2 * day : written
  if (issued_at <= world.now()) return { state: 'issued' as const, issued_at }
  return { state: isSpecial && written <= world.now() ? ('to be posted' as const) : ('asked' as const) }
}
