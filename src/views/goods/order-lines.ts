// What a line of an order shows, from the checkout to the review. Activities have prices of their own.
import type { CartSnapshot, PresellTerms } from '@/api/mall/orders'
import type { ProductKind } from '@/api/mall/shared'
import type { Amount } from '@/api/shared'
import { activityNames } from './activity-names'

export function orderLineView(line: CartSnapshot, kind: ProductKind) {
  const { product, productAttr, productPresell, productPresellAttr, productAssistAttr, activeSku } = line
  const prices: Partial<Record<ProductKind, Amount>> = {
    2: productPresellAttr?.presell_price,
    3: productAssistAttr?.assist_price,
    4: activeSku?.active_price,
  }
  return {
    picture: (kind === 2 && productPresellAttr?.image) || productAttr.image || product.image,
    name: (kind === 2 && productPresell?.store_name) || product.store_name,
    spec: productAttr.sku,
    tag: activityNames[kind],
    price: prices[kind] ?? productAttr.price,
  }
}

/** When goods of a presell are sent. `paid` and `rest` say from which payment on, in the words of the page. */
export const shippingTime = (
  { presell_type, delivery_type, delivery_day }: PresellTerms,
  paid: string,
  rest: string,
) =>
  delivery_day === undefined
    ? ''
    : `发货时间：${delivery_type === 1 ? (presell_type === 1 ? paid : rest) : '预售结束后'}${delivery_day}天内`
