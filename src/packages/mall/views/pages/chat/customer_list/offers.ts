// What the buyer has come about and may show to the staff: goods, an order, a refund.
import { ref } from 'vue'
import { getGroupBuyDetailApi, getPresellDetailApi } from '@/api/mall/activities'
import { getOrderDetailApi, getRefundDetailApi } from '@/api/mall/orders'
import { getProductDetailApi } from '@/api/mall/products'
import type { MsnType } from '@/api/mall/service'
import { quietly } from '@/infrastructure/request/failure'
import type { Query } from '@/platform/pages'
import { goodsCard, orderOffer, refundOffer, type ServiceCard } from './cards'

export interface Offer {
  /** On its button. */
  send: '发送商品' | '发送订单' | '发送退款单'
  kind: MsnType
  id: string | number
  card: ServiceCard
}

/** Goods are offered as what the buyer has seen them as: in a presell, in a group buy, or ordinary ones. */
async function goodsOffer(productId: number, presellId: number, groupId: number): Promise<Offer> {
  const send = '发送商品'
  if (presellId) {
    const { data } = await getPresellDetailApi(presellId)
    return { send, kind: 7, id: presellId, card: goodsCard({ ...data, image: data.product.image }) }
  }
  if (groupId)
    return { send, kind: 8, id: groupId, card: goodsCard((await getGroupBuyDetailApi(groupId)).data.product) }
  return { send, kind: 4, id: productId, card: goodsCard((await getProductDetailApi(productId)).data) }
}

export function useOffers({ productId, presellId, combinationId, order_id, refund_order_id }: Query) {
  const offers = ref<Offer[]>([])
  // An offer that can't be had is simply not there.
  const add = (offer: Promise<Offer>) => quietly(offer, (one) => offers.value.push(one))
  const whole = (value: unknown) => parseInt(String(value ?? 0)) || 0

  if (whole(productId)) add(goodsOffer(whole(productId), whole(presellId), whole(combinationId)))
  if (order_id)
    add(
      getOrderDetailApi(order_id).then(({ data }) => ({
        send: '发送订单',
        kind: 5,
        id: order_id,
        card: orderOffer(data),
      })),
    )
  if (refund_order_id && refund_order_id !== '0') {
    add(
      getRefundDetailApi(refund_order_id).then(({ data }) => ({
        send: '发送退款单',
        kind: 6,
        id: refund_order_id,
        card: refundOffer(data),
      })),
    )
  }
  return offers
}
