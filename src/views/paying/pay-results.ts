// Carries out what the mall answers to an order or a payment: each way to pay asks something else of the app.
//
//     dispatchPayResult(await payOrderApi(id, { type }), { page, pages: orderPages, ended: ({ outcome, text }) => { … } })
import type { PayResult } from '@/api/mall/checkout'
import type { PageRoute } from '@/app/page-table'
import type { MallEnvelope } from '@/infrastructure/request/mall'
import { openPaymentMiniProgram } from '@/infrastructure/utils/mini-programs'
import { DeviceError } from '@/platform/device/outcome'
import { pay, type PayChannel, type PayOrder } from '@/platform/device/payment'
import type { Page } from '@/platform/pages'

/** A payment that is over without leaving the app, or that never began. */
export interface PayEnd {
  /** `refused`: the server takes no payment now. */
  outcome: 'paid' | 'cancelled' | 'refused'
  by: PayChannel | 'balance' | 'server'
  /** What the user is told. */
  text: string
  order_id: number
}

export interface PayTargets {
  /** What is paid, for replies that don't name it. */
  order_id?: number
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
}

export const orderPages: PayPages = {
  status: 'packages/mall/views/pages/order_pay_status/index',
  cashier: 'packages/mall/views/pages/order_pay_back/adapay_back',
  alipay: 'packages/mall/views/pages/order_pay_back/index',
}
/** For what post stations buy. */
export const purchasePages: PayPages = {
  status: 'packages/mall/views/pages/order_pay_status/index_stage',
  cashier: 'packages/mall/views/pages/order_pay_back/adapay_back_stage',
  alipay: 'packages/mall/views/pages/order_pay_back/adapay_back_stage',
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

async function payByApp(channel: PayChannel, order: PayOrder): Promise<Pick<PayEnd, 'outcome' | 'by' | 'text'>> {
  try {
    await pay(channel, order)
    return { by: channel, outcome: 'paid', text: '支付成功' }
  } catch (error) {
    const isMissing = error instanceof DeviceError && error.reason === 'missing'
    return { by: channel, outcome: 'cancelled', text: isMissing ? error.message : '取消支付' }
  }
}

export async function dispatchPayResult(
  { message, data }: MallEnvelope<PayResult>,
  { order_id: paid, page, pages, ended }: PayTargets,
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
  if (!page.onTop.value) return
  switch (status) {
    case 'wechat':
    case 'weixin':
    case 'weixinApp':
      return end(await payByApp('wxpay', config as PayOrder))
    case 'alipayApp':
      return end(await payByApp('alipay', config as PayOrder))
    case 'alipay':
    case 'alipayQr':
      return page.replace(pages.alipay, { keyCode: pay_key, url: String(config) })
    case 'shengWxLite':
      // After WeChat the user comes back to the page that asks whether it is paid.
      await page.replace(pages.status, { order_id, msg: message })
      return openPaymentMiniProgram({ mini_appid }, 'index', order_id)
  }
  const url = cashierAddress[status]?.({ ...(config as CashierConfig) })
  if (url) return page.replace(pages.cashier, { url })
  end({ by: 'server', outcome: 'cancelled', text: '取消支付' })
}
