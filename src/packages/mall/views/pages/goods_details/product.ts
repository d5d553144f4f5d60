// One ordinary product with all that its page shows, and the choice that would be bought.
import { isMallUser } from '@/infrastructure/request/mall'
import { reactive, ref } from 'vue'
import { getCartCountApi } from '@/api/mall/checkout'
import {
  getDiscountsListApi,
  getPriceRuleApi,
  getProductCouponsApi,
  getProductDetailApi,
  getProductShowApi,
  getStoreCouponsApi,
  type DiscountPackage,
  type ProductShow,
} from '@/api/mall/products'
import type { CouponRecord, ProductDetail } from '@/api/mall/shared'
import type { MallList } from '@/api/mall/shared'
import { failureText, quietly } from '@/infrastructure/request/failure'
import { SessionOver } from '@/infrastructure/request/session'
import { keepMallLogin } from '@/infrastructure/utils/mall-login'
import { emit } from '@/platform/events'
import { usePage } from '@/platform/pages'
import { toast } from '@/platform/ui'
import { useSkuChoice } from '@/views/goods/skus'
import { afterPaint } from '@/views/page/timing'

declare module '@/platform/events' {
  interface AppEvents {
    /** The page of some goods has loaded them anew: lists show their new price. */
    changeAutoPro: [product: ProductDetail]
  }
}

export function useProduct(id: string) {
  const page = usePage()
  const product = ref<ProductDetail>()
  const show = ref<ProductShow>()
  const priceRule = ref<{ rule_name: string; content: string }>()
  const coupons = reactive({ coupon: false, list: [] as CouponRecord[] })
  const packages = ref<MallList<DiscountPackage>>({ list: [], count: 0 })
  const cartCount = ref(0)
  const skus = useSkuChoice(() => product.value!)

  async function loadCoupons() {
    const [ofGoods, ofStore] = await Promise.all([
      getProductCouponsApi({ ids: id }),
      getStoreCouponsApi(product.value!.mer_id),
    ])
    coupons.list = [...ofGoods.data, ...ofStore.data]
  }
  async function loadCartCount() {
    if (isMallUser()) cartCount.value = (await getCartCountApi()).data[0]?.count ?? 0
  }

  async function load() {
    // Without its session the mall doesn't know what the user likes.
    await keepMallLogin().catch(() => {})
    const detail = getProductDetailApi(id)
    // The first screen does without the rest.
    afterPaint(() => {
      quietly(
        getDiscountsListApi({ product_id: id }).then(({ data }) => {
          packages.value = data
        }),
      )
      quietly(
        getProductShowApi(id).then(({ data }) => {
          show.value = data
        }),
      )
    })
    const { data } = await detail
    product.value = data
    skus.renewSku()
    page.setTitle(`${data.store_name.slice(0, 7)}...`)
    emit('changeAutoPro', data)
    afterPaint(() => {
      quietly(
        getPriceRuleApi(data.cate_id).then((reply) => {
          priceRule.value = reply.data
        }),
      )
      quietly(loadCoupons())
      quietly(loadCartCount())
    })
  }

  return {
    product,
    show,
    priceRule,
    coupons,
    packages,
    cartCount,
    ...skus,
    loadCoupons: () => quietly(loadCoupons()),
    loadCartCount: () => quietly(loadCartCount()),
    /** Goods that can't be shown close their page, and never another one. Those that have shown stay. */
    load: () =>
      load().catch((failure) => {
        if (failure instanceof SessionOver) return
        toast(failureText(failure))
        if (!product.value) page.later(1500, page.back)
      }),
  }
}
