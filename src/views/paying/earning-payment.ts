// Paying on a page of the earning area, or for what users sell each other. The page shows `c-payment` while `choosing` is set:
//
//     const payment = useEarningPayment({
//       create: () => territory.landlordCreateOrder({ … }),
//       paid: () => { … },
//     })
//     <page-sheet v-model:show="payment.choosing"><c-payment @change="payment.pay" /></page-sheet>
//
// The order and the waiting for its payment belong to this page: it announces no other order's payment, and nobody else this one's.
import { reactive, watch } from 'vue'
import { moneyHomeApi } from '@/api/earning/home'
import { taskCenterApi, type OrderPayStatus } from '@/api/earning/task-center'
import type { Id } from '@/api/shared'
import { openPartnerPage } from '@/infrastructure/utils/links'
import { openPaymentMiniProgram } from '@/infrastructure/utils/mini-programs'
import { DeviceError } from '@/platform/device/outcome'
import { pay as payByApp } from '@/platform/device/payment'
import { usePage } from '@/platform/pages'
import { toast, whileLoading } from '@/platform/ui'
import { useEarnMineStore } from '@/store/modules/earn-mine'
import { useAction, usePoll } from '@/views/page/timing'

interface Order {
  order_id: Id
  /** This user pays nothing. */
  is_whitelist?: boolean
}

interface Options<Made extends Order> {
  /** Orders on the server. Without an order there is nothing to pay. */
  create: () => Promise<Made | undefined>
  /** Runs once, while the page is on top. */
  paid: (order: Made, receipt: OrderPayStatus['data']) => unknown
  /** The order stays open when its cashier is left without paying. */
  outlivesCashier?: boolean
}

async function payByAlipay(payInfo: string) {
  try {
    await payByApp('alipay', payInfo)
    toast('支付成功')
  } catch (error) {
    toast(error instanceof DeviceError && error.reason === 'missing' ? error.message : '取消支付')
  }
}

/** Gives the step that takes the user to the payment. */
async function prepare(order_id: Id, pay_type: string) {
  if (pay_type.includes('WxLite')) {
    const { data: channel } = await moneyHomeApi.getOrderPayChannelApi({ order_id, pay_type })
    return () => openPaymentMiniProgram(channel, 'save_money', order_id)
  }
  const inApp = pay_type === 'alipay'
  const { data } = await taskCenterApi.payGenerateOrderPaymentApi({
    order_id: String(order_id), pay_type, return_url: '/', platform: inApp ? 'App' : 'H5',
  })
  return inApp ? () => payByAlipay(data.payInfo!) : () => openPartnerPage(data.cashierUrl!)
}

export function useEarningPayment<Made extends Order>({ create, paid, outlivesCashier }: Options<Made>) {
  const page = usePage()
  const mine = useEarnMineStore()
  let order: Made | undefined

  /** Announces the payment, if there is one. */
  async function check(asked: Made) {
    const { data } = await taskCenterApi.payCheckOrderPayStatusApi({ order_id: asked.order_id })
    // By now the page may be covered, or a newer order be the one to wait for.
    if (!data.paid || asked !== order || !page.onTop.value) return data.paid
    forget()
    paid(asked, data.data)
    return true
  }
  const poll = usePoll(() => check(order!), 3000)

  function forget() {
    const id = order?.order_id
    order = undefined
    poll.stop()
    if (id && mine.create_order_id === id) mine.create_order_id = undefined
  }

  // Its cashier was left without paying, and the order cancelled.
  watch(() => mine.create_order_id, (id, before) => { if (!id && before === order?.order_id) forget() })

  async function start(type: string) {
    // Somebody who pays late, in a mini program that is still open, would pay for both.
    if (order) {
      if (await check(order)) return undefined
      await taskCenterApi.orderCancelApi({ order_id: order.order_id })
      forget()
    }
    const made = await create()
    if (!made) return undefined
    if (made.is_whitelist) return () => paid(made, undefined)
    order = made
    if (!outlivesCashier) mine.create_order_id = made.order_id
    const go = await prepare(made.order_id, type)
    return async () => {
      poll.start()
      await go()
      // Who has paid without leaving the page wants to see it at once.
      if (order === made && page.onTop.value) poll.start(true)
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
