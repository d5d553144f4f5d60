// Makes the order and starts its payment, once, whatever becomes of the network on the way.
import { ref } from 'vue'
import { payOrderApi, type OrderCreateRequest } from '@/api/mall/checkout'
import { isUnanswered, tellFailure } from '@/infrastructure/request/failure'
import { holdSession } from '@/infrastructure/request/session'
import { usePage } from '@/platform/pages'
import { toast, whileLoading } from '@/platform/ui'
import { dispatchPayResult, type PayEnd } from '@/views/paying/pay-results'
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

export function usePlacing(kind: CheckoutKind) {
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
    return page.replace(kind.pages.status, { order_id, msg: message })
  }

  async function place(request: OrderCreateRequest) {
    placed.value = true
    try {
      const reply = await whileLoading('', () => alone(() => create(request)))
      // Once the buyer has left the page no cashier opens. If the payment is over already, its outcome is told instead.
      if (!page.onTop.value) toast('订单已提交，请到待付款订单中支付')
      await dispatchPayResult(reply, { page, pages: kind.pages, ended })
    } catch (failure) {
      // The next tap sends the same request: it finds the order, or makes it.
      if (isUnanswered(failure)) return toast('网络不稳定，请重试，或到我的订单中查看', { ms: 4000 })
      placed.value = false
      tellFailure(failure)
      if (!kind.older && !mendable.includes(failure)) await page.replace(kind.orders, kind.refusedQuery(page.query))
    }
  }
  return { placed, place }
}
