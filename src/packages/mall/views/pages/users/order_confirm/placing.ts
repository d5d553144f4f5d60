// Makes the order and starts its payment, once, whatever becomes of the network on the way.
import { ref } from 'vue'
import { payOrderApi, type OrderCreateRequest } from '@/api/mall/checkout'
import { isUnanswered, tellFailure } from '@/infrastructure/request/failure'
import { holdSession, SessionOver } from '@/infrastructure/request/session'
import { toRouteText, usePage } from '@/platform/pages'
import { toast, whileLoading } from '@/platform/ui'
import { dispatchPayResult, type PayEnd } from '@/views/paying/pay-results'
import { endPayment, isPaidFor, mayPay, ofUnansweredOrder, payFromBalance } from '@/views/paying/payments'
import type { CheckoutKind } from './kinds'

const underWay = '上一笔还在处理，请稍候'
/** Reasons that the buyer can do something about here. */
const mendable: unknown[] = ['税号只能是字母和数字', '发票抬头不能为空', underWay]

/** Whether an order is being made for the present user. The next checkout knows of it: who has left a slow one doesn't buy the same twice. */
let isMaking = () => false
async function alone<Reply>(make: () => Promise<Reply>) {
  if (isMaking()) throw underWay
  const mine = (isMaking = holdSession())
  try {
    return await make()
  } finally {
    if (isMaking === mine) isMaking = () => false
  }
}

/** `reprice` shows what has changed when an order is refused, and leads away from what can't be had any more. */
export function usePlacing(kind: CheckoutKind, reprice: () => Promise<unknown>) {
  const page = usePage()
  /** There is an order now, or may be: the goods have left the cart. */
  const placed = ref(false)

  /** An answer was lost: the order may be there all the same. The server makes one order of a check, so asking again is safe. */
  let mayExist = false
  async function create(request: OrderCreateRequest) {
    const reply = await kind.create(request).catch((failure) => {
      if (!isUnanswered(failure)) throw failure
      mayExist = true
      return kind.create(request)
    })
    return mayExist && reply.data.status === 'ORDER_EXIST'
      ? payOrderApi(reply.data.result.order_id, { type: request.pay_type })
      : reply
  }

  function ended({ outcome, by, text, order_id }: PayEnd) {
    const message = by === 'alipay' && outcome === 'cancelled' ? '支付失败' : text
    toast(message)
    return page.leave(0, () => page.replace(kind.pages.status, { order_id, msg: message }))
  }

  const showOrders = () => page.replace(kind.orders, kind.ordersQuery(page.query))

  /** The app may have been closed over the order before, or its answer got lost: whoever has paid it decides whether to buy once more. */
  async function mayPlace() {
    const before = ofUnansweredOrder()
    if (!before || placed.value) return true
    const may = await mayPay(before, () => isPaidFor(before, undefined, 1))
    if (may !== 'is paid') return may
    endPayment(before)
    const wantsToSee = await page.ask({
      title: '上一单已经付款',
      content: '可以到“我的订单”中查看。仍要再下一单？',
      cancelText: '再下一单',
      confirmText: '查看订单',
    })
    if (wantsToSee) await showOrders()
    return wantsToSee === false
  }

  /** The server has refused the order, or said nothing. */
  async function hearFailure(failure: unknown) {
    // The next tap sends the same request: it finds the order, or makes it.
    if (isUnanswered(failure)) return toast('网络不稳定，请重试，或到我的订单中查看', { ms: 4000 })
    if (failure instanceof SessionOver) {
      mayExist = true
      return
    }
    tellFailure(failure)
    placed.value = mayExist
    if (mendable.includes(failure)) return
    if (mayExist && !kind.fromCart) return showOrders()
    // Once there is a new price no order has been made: the goods are still in the cart.
    await reprice().then(
      () => {
        placed.value = mayExist = false
      },
      () => {},
    )
  }

  /** `left` is what the balance holds after it has paid the order. */
  async function place(request: OrderCreateRequest, left?: number) {
    if (!(await mayPlace())) return
    placed.value = true
    const orders = toRouteText(kind.orders, kind.ordersQuery(page.query))
    const make = () => create(request)
    const pay = left === undefined ? make : () => payFromBalance(left, orders, make)
    const reply = await whileLoading('', () => alone(pay)).catch(hearFailure)
    if (!reply) return
    // If the payment is over already, its outcome is told instead.
    if ((await dispatchPayResult(reply, { page, pages: kind.pages, ended })) !== 'left') return
    toast('订单已提交，请到待付款订单中支付')
    await page.leave(0, () => page.replace(...kind.pages.orders({ paid: 0 })))
  }
  return { placed, place }
}
