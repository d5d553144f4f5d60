// One ordinary product with all that its page shows, and the choice that would be bought.
import { computed, reactive, ref, watch } from 'vue'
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
import type { CouponRecord, MallList, ProductDetail } from '@/api/mall/shared'
import { quietly } from '@/infrastructure/request/failure'
import { isMallUser } from '@/infrastructure/request/mall'
import { glimpseOf } from '@/infrastructure/utils/goods'
import { emit } from '@/platform/events'
import { onShow, usePage } from '@/platform/pages'
import { useSkuChoice } from '@/views/goods/skus'
import { usePageRecord } from '@/views/lists/record'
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
  const record = usePageRecord(async () => (await getProductDetailApi(id)).data)
  const product = computed(() => record.data)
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

  /** The first screen does without these. */
  let below: Promise<unknown> | undefined
  onShow(() => {
    below = new Promise<void>(afterPaint).then(() => Promise.allSettled([loadShow(), loadPackages()]))
    void record.refresh()
  })
  watch(product, (goods) => {
    if (!goods) return
    skus.renewSku()
    page.setTitle(`${goods.store_name.slice(0, 7)}...`)
    emit('changeAutoPro', goods)
    afterPaint(() => {
      quietly(getPriceRuleApi(goods.cate_id), (reply) => {
        priceRule.value = reply.data
      })
      quietly(loadCartCount())
      void Promise.allSettled([below, loadCoupons()]).then(showAll)
      setTimeout(showAll, patience)
    })
  })

  return {
    glimpse: glimpseOf(page),
    whole,
    record,
    product,
    show,
    priceRule,
    coupons,
    packages,
    cartCount,
    ...skus,
    loadCoupons: () => quietly(loadCoupons()),
    loadCartCount: () => quietly(loadCartCount()),
  }
}
