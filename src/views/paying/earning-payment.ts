// Paying on a page of the earning area, or for what users sell each other. The page shows `c-payment` while `choosing` is set:
//
//     const payment = useEarningPayment({
//       create: () => territory.landlordCreateOrder({ … }),
//       paid: () => { … },
//     })
//     <page-sheet v-model:show="payment.choosing"><c-payment @change="payment.pay" /></page-sheet>
//
// The order belongs to this page: it announces no other order's payment, and nobody else this one's. A payment that becomes known when
// the page has gone is told all the same.
import { onScopeDispose, reactive } from 'vue'
import { moneyHomeApi } from '@/api/earning/home'
import { taskCenterApi, type OrderPayStatus } from '@/api/earning/task-center'
import type { EarningOrder } from '@/api/earning/shared'
import { exactlyOnce } from '@/infrastructure/request/exactly-once'
import { isUnanswered } from '@/infrastructure/request/failure'
import { openPartnerPage } from '@/infrastructure/utils/links'
import { openPaymentMiniProgram } from '@/infrastructure/utils/mini-programs'
import type { DeviceError } from '@/platform/device/outcome'
import { pay as payByApp } from '@/platform/device/payment'
import { onEnter, usePage } from '@/platform/pages'
import { toast, whileLoading } from '@/platform/ui'
import type { Draft } from '@/views/forms/draft'
import { useAction, usePoll } from '@/views/page/timing'

interface Options<Made extends EarningOrder> {
  /** Orders on the server. Without an order there is nothing to pay. */
  create: () => Promise<Made | undefined>
  /**
   * Whoever pays nothing has with the order what it is for. This finds what that changes, so that it happens once also when the answer
   * gets lost; `paid` is given it in place of the order.
   */
  granted?: () => Promise<object>
  /** Runs once, while the page is on top. */
  paid: (order: Made, receipt: OrderPayStatus['data']) => unknown
  /** What the order is made from. It keeps the order while that is open, also when the app ends, and is empty once it is paid. */
  draft?: Pick<Draft<{ order?: Made }>, 'data' | 'clear'>
  /** The order stays open when its cashier is left without paying. */
  outlivesCashier?: boolean
}

/** A server may hear of a payment later than the user, so it is asked this often before an order counts as unpaid. */
const checks = 3
const checkPause = 2000

/** Resolves with whether the user has left without paying. */
async function payByAlipay(payInfo: string) {
  try {
    await payByApp('alipay', payInfo)
    toast('支付成功')
    return false
  } catch (error) {
    const { reason, message } = error as DeviceError
    toast(reason === 'cancelled' ? '取消支付' : message)
    return reason !== 'failed'
  }
}

export function useEarningPayment<Made extends EarningOrder>({
  create,
  granted,
  paid,
  draft,
  outlivesCashier,
}: Options<Made>) {
  const page = usePage()
  /** Holds the order that is neither paid nor cancelled, as far as the app knows. */
  const form = draft?.data ?? (reactive({}) as { order?: Made })
  const isOpen = ({ order_id }: EarningOrder) => form.order?.order_id === order_id
  const forget = (order: EarningOrder) => {
    if (isOpen(order)) form.order = undefined
  }
  let isGone = false

  /** Resolves with whether it is paid, as far as the server says. `paid` runs once. */
  async function check(order: Made) {
    const reply = await taskCenterApi.payCheckOrderPayStatusApi({ order_id: order.order_id }).catch((failure) => {
      if (isUnanswered(failure)) throw failure
    })
    // It doesn't know the order any more, or is out of order itself: the next turn asks again, and so does who pays again.
    if (!reply) return undefined
    const { data } = reply
    // While its page is covered the order stays open; the page asks again when it shows.
    if (!data.paid || !isOpen(order) || !(isGone || page.onTop.value)) return data.paid
    forget(order)
    draft?.clear()
    if (isGone) toast('支付成功')
    else paid(order, data.data)
    return true
  }
  const poll = usePoll(() => (form.order ? check(form.order) : poll.stop()), 3000)

  /** Resolves with whether the order was paid after all. Otherwise it is cancelled. */
  async function cancel(order: Made) {
    try {
      await taskCenterApi.orderCancelApi({ order_id: order.order_id })
    } catch (failure) {
      // The server refuses what is closed already, and what was paid just now.
      if (isUnanswered(failure)) throw failure
      const isPaid = await check(order)
      if (isPaid !== false) return Boolean(isPaid)
    }
    forget(order)
    return false
  }

  /** Leaving a cashier without paying cancels the order. */
  async function leaveCashier(order: Made) {
    for (let turn = 1; turn <= checks; turn++) {
      // If the user is paying again by now, that has cancelled it.
      if (!isOpen(order) || (await check(order))) return
      if (turn < checks)
        await new Promise((resolve) => {
          setTimeout(resolve, checkPause)
        })
    }
    if (!outlivesCashier && !begin.busy) await cancel(order)
  }

  /** The order whose cashier, a web page, lies over this one. */
  let atCashier: Made | undefined
  function comeBack() {
    // In the background: if it fails, the order stays open.
    if (atCashier) leaveCashier(atCashier).catch(() => {})
    atCashier = undefined
  }
  onEnter(comeBack)
  onScopeDispose(() => {
    isGone = true
    comeBack()
  })

  // It was made on an earlier visit, and may have been paid since.
  if (form.order) poll.start(true)

  /** Resolves with the function that takes the user to the payment. */
  async function prepare(order: Made, pay_type: string) {
    const { order_id } = order
    if (pay_type.includes('WxLite')) {
      const { data: channel } = await moneyHomeApi.getOrderPayChannelApi({ order_id, pay_type })
      return () => openPaymentMiniProgram(channel, 'save_money', order_id)
    }
    const inApp = pay_type === 'alipay'
    const { data } = await taskCenterApi.payGenerateOrderPaymentApi({
      order_id: String(order_id),
      pay_type,
      return_url: '/',
      platform: inApp ? 'App' : 'H5',
    })
    if (inApp)
      return async () => {
        if (await payByAlipay(data.payInfo!)) leaveCashier(order).catch(() => {})
      }
    return () => {
      atCashier = order
      return openPartnerPage(data.cashierUrl!)
    }
  }

  async function make() {
    if (!granted) return create()
    const reply = await exactlyOnce(async () => ({ made: await create() }), granted)
    return reply ? reply.made : ({ ...(await granted()), is_whitelist: true } as unknown as Made)
  }

  async function start(type: string) {
    // A mini program that is still open could pay the old order as well as the new one.
    if (form.order && (await check(form.order))) return undefined
    if (form.order && (await cancel(form.order))) return undefined
    const made = await make()
    if (!made) return undefined
    if (made.is_whitelist) {
      draft?.clear()
      return () => paid(made, undefined)
    }
    form.order = made
    const go = await prepare(made, type)
    return async () => {
      poll.start()
      await go()
      // Who has paid without leaving the page wants to see it at once.
      if (isOpen(made) && page.onTop.value) poll.start(true)
    }
  }

  const begin = useAction((type: string) => whileLoading('订单创建中', () => start(type)))
  const payment = reactive({
    /** The user is choosing how to pay. */
    choosing: false,
    async pay(type: string) {
      payment.choosing = false
      const go = await begin.run(type)
      if (page.onTop.value) await go?.()
    },
  })
  return payment
}
