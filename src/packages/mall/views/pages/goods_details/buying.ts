// What a user does on the page of some goods: buy, like, ask, share.
import type { Ref } from 'vue'
import { getCartCountApi } from '@/api/mall/checkout'
import {
  addCartApi,
  buyNowApi,
  createRelationApi,
  deleteRelationApi,
  noticeArrivalApi,
  type ProductStore,
} from '@/api/mall/products'
import type { ProductDetail } from '@/api/mall/shared'
import { exactlyOnce } from '@/infrastructure/request/exactly-once'
import { forMallUsers } from '@/infrastructure/request/mall'
import { keepMallLogin } from '@/infrastructure/utils/mall-login'
import { copyShareLink } from '@/infrastructure/utils/mall-links'
import { toRouteText, usePage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { toast } from '@/platform/ui'
import { useMallAppStore } from '@/store/modules/mall-app'
import type { SkuChoice } from '@/views/goods/skus'
import { isOfStation } from '@/views/goods/zones'
import { useSellerContact } from '@/views/orders/contact'
import { useAction } from '@/views/page/timing'

interface Shown {
  product: Ref<ProductDetail | undefined>
  choice: SkuChoice
  refusal: () => string | undefined
  /** Something lies in the cart now. */
  added: () => void
}

export function useBuying({ product, choice, refusal, added }: Shown) {
  const page = usePage()
  const mall = useMallAppStore()
  const contact = useSellerContact()
  const { id = '', source, spid = '' } = page.query

  /** The first tap opens the choice, the second one buys. */
  const buy = useAction(async (atOnce: boolean) => {
    if (!atOnce && product.value!.sc_product_id) return toast('该商品不支持加入购物车')
    if (!forMallUsers()) return
    if (!choice.cartAttr) {
      choice.cartAttr = true
      return
    }
    const reason = refusal()
    if (reason) return toast(reason)
    const add = () =>
      (atOnce ? buyNowApi : addCartApi)({
        product_id: id,
        cart_num: Number(choice.productSelect.cart_num),
        product_attr_unique: choice.productSelect.unique,
        source,
        product_type: 0,
        spread_id: spid,
      })
    if (atOnce) {
      const { data } = await add()
      choice.cartAttr = false
      return page.open('packages/mall/views/pages/users/order_confirm/index', { cartId: data.cart_id })
    }
    // A second request would add the pieces again.
    const reply = await exactlyOnce(add, async () => (await getCartCountApi()).data)
    // It joins its line in the cart, which may have been left out of the next order. Now it is wanted.
    storage.set(
      'cart_left',
      (storage.get('cart_left') ?? []).filter((line) => line !== reply?.data.cart_id),
    )
    choice.cartAttr = false
    toast('添加购物车成功')
    added()
  })

  const like = useAction(async () => {
    if (!forMallUsers()) return
    const { isRelation } = product.value!
    await (isRelation ? deleteRelationApi : createRelationApi)({ type: 0, type_id: id })
    product.value!.isRelation = !isRelation
  })

  /** Goods of a post station have no chat of their own. */
  const ask = ({ services_type, service_phone, mer_id }: ProductStore) =>
    contact(
      {
        mer_id,
        welfare_post_id: 0,
        merchant: { service_phone, services_type: isOfStation(product.value!) ? 1 : services_type },
      },
      { productId: id },
    )

  async function share() {
    if (!forMallUsers()) return
    await keepMallLogin()
    await copyShareLink(toRouteText(page.route, { spid: mall.uid, id }))
  }

  const awaitArrival = useAction(async () => {
    const { message } = await noticeArrivalApi({ unique: choice.unique, type: 0, product_id: id })
    toast(message)
  })

  return { buy, like, ask, share, awaitArrival }
}
