// Paying on a page of the earning area, or for what users sell each other. The page shows `c-payment` while `choosing` is set:
//
//     const payment = useEarningPayment({
//       from: 'territory',
//       create: () => territory.landlordCreateOrder({ … }),
//       paid: () => { … },
//     })
//     <page-sheet v-model:show="payment.choosing"><c-payment @change="payment.pay" /></page-sheet>
//
// The order belongs to this page: it announces no other order's payment, and nobody else this one's. The next visit knows it, and
// `payments.ts` what has been heard of its payment.
import { onScopeDispose, reactive } from 'vue'
import { moneyHomeApi } from '@/api/earning/home'
import { taskCenterApi, type OrderPayStatus } from '@/api/earning/task-center'
import type { EarningOrder } from '@/api/earning/shared'
import type { Id } from '@/api/shared'
import { exactlyOnce, orUnsure } from '@/infrastructure/request/exactly-once'
import { isUnanswered, quietly } from '@/infrastructure/request/failure'
import { openPartnerPage } from '@/infrastructure/utils/links'
import { openPaymentMiniProgram } from '@/infrastructure/utils/mini-programs'
import { onEnter, toRouteText, usePage } from '@/platform/pages'
import { toast, whileLoading } from '@/platform/ui'
import { useDraft, type Draft } from '@/views/forms/draft'
import { useAction, usePoll } from '@/views/page/timing'
import {
  awaitPayment,
  endPayment,
  isAwaited,
  isPaidFor,
  mayPay,
  ofEarning,
  payInApp,
  tellsOf,
  watchPayments,
} from './payments'

declare module '@/platform/storage' {
  interface StorageValues {
    /** Of things that are bought without a form, by their name. */
    earning_order: { order?: EarningOrder }
  }
}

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
  /** What the order is made from, or what is bought without a form. It keeps the order while that is open, also when the app ends. */
  from: Draft<{ order?: Made }> | string
  /** The order stays open when its cashier is left without paying. */
  outlivesCashier?: boolean
}

export function useEarningPayment<Made extends EarningOrder>({
  create,
  granted,
  paid,
  from,
  outlivesCashier,
}: Options<Made>) {
  const page = usePage()
  const draft =
    typeof from === 'string' ? (useDraft('earning_order', {}, { of: from }) as Draft<{ order?: Made }>) : from
  /** Holds the order that is neither paid nor cancelled, as far as the app knows. */
  const form = draft.data
  const nameOf = ({ order_id }: EarningOrder) => ofEarning(order_id)
  const isOpen = ({ order_id }: EarningOrder) => form.order?.order_id === order_id
  function forget(order: EarningOrder) {
    endPayment(nameOf(order))
    if (isOpen(order)) form.order = undefined
  }
  let lastPaid: Id | undefined
  tellsOf((what) => form.order !== undefined && what === nameOf(form.order))

  /** Resolves with whether it is paid, as far as the server says. `paid` runs once. */
  async function check(order: Made) {
    const reply = await taskCenterApi.payCheckOrderPayStatusApi({ order_id: order.order_id }).catch((failure) => {
      if (isUnanswered(failure)) throw failure
    })
    // It doesn't know the order any more, or is out of order itself: the next turn asks again, and so does who pays again.
    if (!reply) return undefined
    const { data } = reply
    // While its page is covered the order stays open; the page asks again when it shows.
    if (!data.paid || !isOpen(order) || !page.onTop.value) return data.paid
    lastPaid = order.order_id
    forget(order)
    draft.clear()
    paid(order, data.data)
    return true
  }
  const poll = usePoll(async () => {
    const isPaid = form.order && (await check(form.order))
    // One that nobody is paying any more is asked about once a visit.
    if (!form.order || (isPaid === false && !isAwaited(nameOf(form.order)))) poll.stop()
  }, 3000)

  /** Resolves with whether the order was paid after all, or nothing where nobody can tell. Otherwise it is cancelled. */
  async function cancel(order: Made) {
    try {
      await taskCenterApi.orderCancelApi({ order_id: order.order_id })
    } catch (failure) {
      // The server refuses what is closed already, and what was paid just now.
      if (isUnanswered(failure)) throw failure
      const isPaid = await check(order)
      if (isPaid !== false) return isPaid
    }
    forget(order)
    return false
  }

  /** Leaving a cashier without paying cancels the order. */
  async function leaveCashier(order: Made) {
    // Nobody waits for this: the server has half a minute to hear of it.
    const isPaid = await isPaidFor(nameOf(order), () => check(order), 15)
    // If the user is paying again by now, that cancels it.
    if (isPaid === false && isOpen(order) && !outlivesCashier && !begin.busy) await cancel(order)
  }

  /** The order whose cashier, a web page, lies over this one. */
  let atCashier: Made | undefined
  function comeBack() {
    if (!atCashier) return
    watchPayments()
    // In the background: if it fails, the order stays open.
    quietly(leaveCashier(atCashier))
    atCashier = undefined
  }
  onEnter(comeBack)
  onScopeDispose(comeBack)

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
        const { outcome, text } = await payInApp(nameOf(order), 'alipay', data.payInfo!)
        toast(text)
        if (outcome === 'cancelled') quietly(leaveCashier(order))
      }
    return () => {
      atCashier = order
      return openPartnerPage(data.cashierUrl!)
    }
  }

  async function make() {
    if (!granted) return orUnsure(create(), '没有收到答复，还没有付款，请重试')
    const reply = await exactlyOnce(async () => ({ made: await create() }), granted)
    return reply ? reply.made : ({ ...(await granted()), is_whitelist: true } as unknown as Made)
  }

  /** Gets the order before this one out of the way: a mini program that is still open could pay it as well as the new one. */
  async function makeWay(order: Made) {
    const may = await mayPay(
      nameOf(order),
      () => isPaidFor(nameOf(order), () => check(order)),
      async () => isOpen(order) && cancel(order),
    )
    // It may have become known while the user was asked.
    if (may !== true || lastPaid === order.order_id) return false
    forget(order)
    return true
  }

  async function start(type: string) {
    const made = await make()
    if (!made) return undefined
    if (made.is_whitelist) {
      draft.clear()
      return () => paid(made, undefined)
    }
    form.order = made
    const go = await prepare(made, type)
    return async () => {
      awaitPayment(nameOf(made), { page: toRouteText(page.route, page.query), draft: draft.place })
      poll.start()
      await go().catch((failure: unknown) => {
        // No cashier has opened, so nobody can have paid.
        endPayment(nameOf(made))
        throw failure
      })
      // Who has paid without leaving the page wants to see it at once.
      if (isOpen(made) && page.onTop.value) poll.start(true)
    }
  }

  const begin = useAction(async (type: string) => {
    if (form.order && !(await makeWay(form.order))) return undefined
    return whileLoading('订单创建中', () => start(type))
  })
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
