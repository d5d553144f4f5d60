/** What the mall writes as a number here and as a text there: states, kinds and counts of orders, their goods, refunds and invoices. */
const names = new Set([
  'status',
  'paid',
  'pay_type',
  'order_type',
  'activity_type',
  'activeStatus',
  'is_virtual',
  'delivery_type',
  'open_receipt',
  'takeOrderCount',
  'welfare_post_id',
  'services_type',
  'product_type',
  'presell_type',
  'product_num',
  'is_reply',
  'receipt_type',
  'receipt_title_type',
  'refund_num',
  'refund_switch',
  'refund_type',
  'refunding',
  'is_refund',
])

/** Makes them numbers, in a whole reply and in place. What is no number, such as an empty `delivery_type`, stays a text. */
export function readNumbers(record: unknown) {
  if (typeof record !== 'object' || !record) return
  for (const [name, value] of Object.entries(record)) {
    if (typeof value !== 'string') readNumbers(value)
    else if (names.has(name) && /^-?\d+$/.test(value)) Object.assign(record, { [name]: Number(value) })
  }
}
