// Carries out what the mall answers to an order or a payment: each way to pay asks something else of the app.
//
//     dispatchPayResult(await payOrderApi(id, { type }), { page, pages: orderPages, ended: ({ outcome, text }) => { … } })
import { getOrderPayStatusApi, type PayResult, type PayStatusRecord } from '@/api/mall/checkout'
import type { Id } from '@/api/shared'
import type { PageRoute } from '@/app/page-table'
import type { MallEnvelope } from '@/infrastructure/request/mall'
import { openPaymentMiniProgram } from '@/infrastructure/utils/mini-programs'
import type { PayChannel, PayOrder } from '@/platform/device/payment'
import { toRouteText, type Page, type QueryRecord } from '@/platform/pages'
import { awaitPayment, endPayment, ofMall, payInApp, tellPayment } from './payments'
import { purchaseList } from './purchase-list'

/** A payment that is over without leaving the app, or that never began. */
export interface PayEnd {
  /** `paid`: as far as anybody knows. `unheard`: nobody knows, so the payment is still watched for. `refused`: the server takes none now. */
  outcome: 'paid' | 'unheard' | 'cancelled' | 'refused'
  by: PayChannel | 'balance' | 'server'
  /** What the user is told. */
  text: string
  order_id: number
}

export interface PayTargets {
  /** What is paid, for replies that don't name it. */
  order_id?: number
  /** What is bought, where that is no order: each try makes another payment. */
  what?: string
  /** The page that pays. Once it has been left nothing opens any more: the order stays among the unpaid ones. */
  page: Page
  pages: PayPages
  /** Tells the user and leads on. */
  ended: (end: PayEnd) => unknown
}

export interface PayPages {
  /** Asks the server until the order is paid. */
  status: PageRoute
  /** Leads to a cashier in the browser. */
  cashier: PageRoute
  /** The same for Alipay as a web page. */
  alipay: PageRoute
  /** Where an order stands in the list of orders. Of one that can't be read nobody knows. */
  orders: (record?: Standing) => [PageRoute, QueryRecord]
}
type Standing = Pick<PayStatusRecord, 'paid'> & Partial<Pick<PayStatusRecord, 'activity_type' | 'orderList'>>

/** Orders that wait for others, or for the balance of a presell, are only among all. */
function tabOf({ paid, activity_type, orderList: [first] = [] }: Standing) {
  if (!paid) return 0
  return activity_type === 2 || activity_type === 4 ? -1 : first?.is_virtual === 2 ? 3 : 1
}

export const orderPages: PayPages = {
  status: 'packages/mall/views/pages/order_pay_status/index',
  cashier: 'packages/mall/views/pages/order_pay_back/adapay_back',
  alipay: 'packages/mall/views/pages/order_pay_back/index',
  orders: (record) => ['packages/mall/views/pages/users/order_list/index', { status: record ? tabOf(record) : -1 }],
}
/** For what post stations buy. */
export const purchasePages: PayPages = {
  status: 'packages/mall/views/pages/order_pay_status/index_stage',
  cashier: 'packages/mall/views/pages/order_pay_back/adapay_back_stage',
  alipay: 'packages/mall/views/pages/order_pay_back/adapay_back_stage',
  orders: (record) => purchaseList(record && record.paid === 1),
}

interface CashierConfig {
  expend?: { pay_info?: string; qrcode_url?: string; wx_h5_pay_url?: string }
  qr_code?: string
  rc_Result?: string
  pay_info?: string
  cashierUrl?: string
  payInfo?: string
}

/** Every provider writes the address of its cashier somewhere else. */
const cashierAddress: Record<string, (config: CashierConfig) => string | undefined> = {
  adapayAlipay: ({ expend }) => expend?.pay_info || expend?.qrcode_url,
  adapayWechat: ({ expend }) => expend?.wx_h5_pay_url,
  hfAlipay: ({ qr_code }) => qr_code,
  joinpayAlipay: ({ rc_Result }) => rc_Result,
  yiAlipay: ({ pay_info }) => pay_info,
  sand: ({ cashierUrl }) => cashierUrl,
  shengAlipay: ({ payInfo }) => payInfo,
}

/** Resolves with `left` where the page has gone before anybody could pay. */
export async function dispatchPayResult(
  { message, data }: MallEnvelope<PayResult>,
  { order_id: paid, what, page, pages, ended }: PayTargets,
) {
  const {
    status,
    result: { order_id = paid as number, pay_key, mini_appid, config },
  } = data
  const end = (how: Pick<PayEnd, 'outcome' | 'by' | 'text'>) => ended({ ...how, order_id })
  switch (status) {
    case 'success':
      return end({ by: 'server', outcome: 'paid', text: message })
    case 'balance':
      return end({ by: 'balance', outcome: 'paid', text: message })
    case 'ORDER_EXIST':
    case 'EXTEND_ORDER':
    case 'PAY_ERROR':
    case 'error':
      return end({ by: 'server', outcome: 'refused', text: message })
  }
  if (!page.onTop.value) return 'left'
  const name = what ?? ofMall(order_id)
  const order = what ? {} : { order_id }
  const leave = () =>
    awaitPayment(name, { page: what ? toRouteText(page.route, page.query) : toRouteText(pages.status, order) })
  async function payBy(channel: PayChannel) {
    leave()
    return end({ by: channel, ...(await payInApp(name, channel, config as PayOrder)) })
  }
  switch (status) {
    case 'wechat':
    case 'weixin':
    case 'weixinApp':
      return payBy('wxpay')
    case 'alipayApp':
      return payBy('alipay')
    case 'alipay':
    case 'alipayQr':
      leave()
      return page.replace(pages.alipay, { keyCode: pay_key, url: String(config), ...order })
    case 'shengWxLite':
      leave()
      // After WeChat the user comes back to the page that asks whether it is paid.
      await page.replace(pages.status, { order_id, msg: message })
      return openPaymentMiniProgram({ mini_appid }, 'index', order_id)
  }
  const url = cashierAddress[status]?.({ ...(config as CashierConfig) })
  if (!url) return end({ by: 'server', outcome: 'cancelled', text: '取消支付' })
  leave()
  return page.replace(pages.cashier, { url, ...order })
}

/** Leads to where an order stands among those that are paid, if it is one of them. */
export async function showIfPaid(page: Page, pages: PayPages, order_id: Id) {
  const reply = await getOrderPayStatusApi(order_id).catch(() => undefined)
  if (!reply?.data.paid) return false
  endPayment(ofMall(order_id))
  await page.replace(...pages.orders(reply.data))
  return true
}

/** The same for who has paid, as far as they know. Until the mall has heard of it they are shown that. */
export async function showPaid(page: Page, pages: PayPages, order_id: Id) {
  if (await showIfPaid(page, pages, order_id)) return
  tellPayment(ofMall(order_id))
  await page.replace(pages.status, { order_id })
}
