// What a tap on an order's buttons does. Pages add what only they can do:
//
//     const act = useOrderActions({ certificate: ({ order_sn }) => certificate.value?.open(order_sn) })
import { takeOrderApi, type MallOrder } from '@/api/mall/orders'
import type { Id } from '@/api/shared'
import { usePage, type Page } from '@/platform/pages'
import { dialog, toast } from '@/platform/ui'
import { useAction } from '@/views/page/timing'
import { isUnsent, refundRefusal, type OrderAct } from './states'

type Ways = Partial<Record<OrderAct, (order: MallOrder) => unknown>>

export function useOrderActions(own: Ways) {
  const page = usePage()
  const openOr =
    (otherwise: string) =>
    ({ order_id }: MallOrder) =>
      order_id ? page.open('packages/mall/views/pages/order_details/index', { order_id }) : toast(otherwise)

  const ways: Ways = {
    open: openOr('缺少订单号无法查看订单详情'),
    review: openOr('缺少订单号无法查看订单详情和评价'),
    track: ({ order_id }) => page.open('packages/mall/views/pages/users/goods_logistics/index', { orderId: order_id }),
    share: ({ order_id }) => page.open('packages/mall/views/pages/plantGrass/plant_release/index', { order_id }),
    refund: (order) => openRefundChoice(page, order),
    ...own,
  }
  return useAction(async (act: OrderAct, order: MallOrder) => ways[act]?.(order)).run
}

/** Money alone, or the goods go back: that is the buyer's choice once they have been sent. `isStock`: a post station has bought them. */
export function openRefundChoice(page: Page, order: MallOrder, isStock = false) {
  const reason = !isStock && refundRefusal(order)
  if (reason) return toast(reason)
  const { order_id, order_type } = order
  return page.open('packages/mall/views/pages/users/refund/select', {
    order_id,
    type: 2,
    order_type,
    is_to_be_shipped: isUnsent(order) ? 'true' : '',
  })
}

/** Tells the shop that its goods have arrived. False when the buyer thinks better of it. */
export async function confirmReceipt(orderId: Id) {
  if (!(await dialog({ title: '确认收货', content: '为保障权益，请收到货确认无误后，再确认收货' }))) return false
  await takeOrderApi(orderId)
  toast('操作成功')
  return true
}
