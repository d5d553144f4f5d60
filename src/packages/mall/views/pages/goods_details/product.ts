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
import { glimpseOf } from '@/infrastructure/utils/goods'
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

/** How long what has come waits for the rest, in ms. */
const patience = 1000

export function useProduct(id: string) {
  const page = usePage()
  const product = ref<ProductDetail>()
  const show = ref<ProductShow>()
  const priceRule = ref<{ rule_name: string; content: string }>()
  const coupons = reactive({ coupon: false, list: [] as CouponRecord[] })
  const packages = ref<MallList<DiscountPackage>>({ list: [], count: 0 })
  const cartCount = ref(0)
  /** What stands below the name shows all at once: nothing moves under a finger. */
  const whole = ref(false)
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
  async function loadShow() {
    show.value = (await getProductShowApi(id)).data
  }
  async function loadPackages() {
    packages.value = (await getDiscountsListApi({ product_id: id })).data
  }
  const showAll = () => {
    whole.value = true
  }

  async function load() {
    // Without its session the mall doesn't know what the user likes.
    await keepMallLogin().catch(() => {})
    const detail = getProductDetailApi(id)
    // The first screen does without the rest.
    const below = new Promise<void>(afterPaint).then(() => Promise.allSettled([loadShow(), loadPackages()]))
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
      quietly(loadCartCount())
      void Promise.allSettled([below, loadCoupons()]).then(showAll)
      setTimeout(showAll, patience)
    })
  }

  return {
    glimpse: glimpseOf(page),
    whole,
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
