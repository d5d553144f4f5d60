// The titles that buyers want on their invoices, and the invoices that they have asked for.
import type { getInvoiceApi, getInvoiceListApi, InvoiceApplication } from '@/api/mall/orders'
import type {
  createReceiptApi,
  deleteReceiptApi,
  getReceiptDetailApi,
  getReceiptListApi,
  InvoiceTitle,
  updateReceiptApi,
} from '@/api/mall/user'
import { yuan } from '../core/amounts'
import { answer, mallPaged, operations, type Call } from '../core/server'
import { day, drop, slice, timeText } from '../core/world'
import { when } from '../trade/hooks'
import { askInvoice, invoiceState } from '../trade/invoices'
import { kept, paidFor } from '../trade/orders'
import { deny, groupBy, trade, type Order } from '../trade/records'
import { ownOrder } from '../trade/rights'
import { buyer } from '../world/people'
import { toOrder } from './orders/as-sent'

type Owned = InvoiceTitle & { owner: string; user_receipt_id: number; is_default: 0 | 1 }

const none = { duty_paragraph: '', bank_name: '', bank_code: '', address: '', tel: '' }
const titles = slice((): Owned[] => [
  {
    ...none,
    owner: buyer.user_code,
    user_receipt_id: 1,
    receipt_type: 1,
    receipt_title_type: 1,
    receipt_title: '林一舟',
    email: 'yizhou@example.com',
    is_default: 1,
  },
  {
    owner: buyer.user_code,
    user_receipt_id: 2,
    receipt_type: 2,
    receipt_title_type: 2,
    receipt_title: '深圳一舟设计有限公司',
    duty_paragraph: '91440300MA5EXAMPLE',
    email: 'finance@example.com',
    bank_name: '招商银行深圳福田支行',
    bank_code: '6225880100000000',
    address: '深圳市福田区福华路88号',
    tel: '075583200000',
    is_default: 0,
  },
])

const ownTitles = ({ world, me }: Call) => titles(world).filter(({ owner }) => owner === me.user_code)

function own(call: Call) {
  const found = ownTitles(call).find(({ user_receipt_id }) => user_receipt_id === Number(call.params.id))
  if (!found) throw deny('发票抬头不存在')
  return found
}

function write(call: Call, title: Owned) {
  const { receipt_type, receipt_title_type, receipt_title, duty_paragraph, is_default } = call.data
  if (!receipt_title) throw deny('发票抬头不能为空')
  if (duty_paragraph && !/^[a-z\d]+$/i.test(duty_paragraph)) throw deny('税号只能是字母和数字')
  if (Number(is_default)) for (const other of ownTitles(call)) other.is_default = 0
  Object.assign(title, {
    ...call.data,
    receipt_type: Number(receipt_type),
    receipt_title_type: Number(receipt_title_type),
    is_default: Number(is_default) ? 1 : 0,
  })
}

/** What the buyer has asked for so far: how many days ago, for which purchase, with which title. */
const samples = [
  [10, 'finished', 0],
  [1.5, 'finished', 1],
  [0.05, 'on its way', 0],
] as const

when('opened', (world) => {
  for (const [days, stage, title] of samples) {
    world.plan(world.now() - days * day, () => {
      const order = trade(world).orders.findLast(
        (one) => one.buyer === buyer.user_code && one.stage === stage && !one.invoice,
      )
      if (order) askInvoice(world, order, titles(world)[title]!)
    })
  }
})

const states = { asked: 0, issued: 1, 'to be posted': 10 }

function toApplication({ world, http }: Call, order: Order): InvoiceApplication {
  const { title, asked_at } = order.invoice!
  const { state, issued_at } = invoiceState(world, order)
  const group = groupBy(world, order.group)
  const storeOrder = toOrder(world, order)
  return {
    order_receipt_id: order.id,
    status: states[state],
    create_time: timeText(asked_at),
    status_time: timeText(issued_at),
    order_price: yuan(kept(world, order)),
    invoice_url: issued_at ? `${new URL(http.req.url).origin}/sandbox/invoice/${order.sn}` : '',
    receipt_info: title,
    storeOrder: {
      ...storeOrder,
      pay_price: yuan(paidFor(order)),
      group_order_id: group.id,
      paid: group.state === 'paid' ? 1 : 0,
    },
    merchant: storeOrder.merchant,
  }
}

export default operations({
  'GET user/receipt/order': answer<typeof getInvoiceListApi>((call) => {
    const billed = trade(call.world).orders.filter(({ buyer, invoice }) => buyer === call.me.user_code && invoice)
    const newest = billed.sort((a, b) => b.invoice!.asked_at - a.invoice!.asked_at)
    return mallPaged(newest, call.data, (order) => toApplication(call, order))
  }),
  'GET user/receipt/order/:id': answer<typeof getInvoiceApi>((call) => {
    const order = ownOrder(call)
    if (!order.invoice) throw deny('该订单未申请开票')
    return toApplication(call, order)
  }),
  'GET user/receipt/lst': answer<typeof getReceiptListApi>((call) =>
    ownTitles(call).filter(({ is_default }) => !Number(call.data.is_default) || is_default),
  ),
  'GET user/receipt/detail/:id': answer<typeof getReceiptDetailApi>(own),
  'POST user/receipt/create': answer<typeof createReceiptApi>((call) => {
    const all = titles(call.world)
    const title = {
      owner: call.me.user_code,
      user_receipt_id: Math.max(0, ...all.map(({ user_receipt_id }) => user_receipt_id)) + 1,
    } as Owned
    write(call, title)
    all.push(title)
  }),
  'POST user/receipt/update/:id': answer<typeof updateReceiptApi>((call) => write(call, own(call))),
  'POST user/receipt/delete/:id': answer<typeof deleteReceiptApi>((call) => drop(titles(call.world), own(call))),
})
