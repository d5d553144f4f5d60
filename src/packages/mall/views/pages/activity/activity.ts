// The goods of one activity with all that their page shows, and the way to buy them on its terms.
import { computed, reactive, ref } from 'vue'
import type { ActivityGoods, GroupCounts } from '@/api/mall/activities'
import { buyNowApi, createRelationApi, deleteRelationApi, getPriceRuleApi } from '@/api/mall/products'
import { quietly } from '@/infrastructure/request/failure'
import { glimpseOf } from '@/infrastructure/utils/goods'
import { forMallUsers } from '@/infrastructure/request/mall'
import { keepMallLogin } from '@/infrastructure/utils/mall-login'
import { copyShareLink, welcomeFrom } from '@/infrastructure/utils/mall-links'
import { onShow, toRouteText, usePage } from '@/platform/pages'
import { toast } from '@/platform/ui'
import { useMallAppStore } from '@/store/modules/mall-app'
import { applySkuKey, emptyChoice, refusalOf, renewSku, type SkuKey } from '@/views/goods/skus'
import { useRecord } from '@/views/lists/record'
import { useSellerContact } from '@/views/orders/contact'
import { useAction } from '@/views/page/timing'
import type { ActivityKind } from './kinds'
import { stepQuantity, typedQuantity, type Limits } from './quantities'

/** Places that a group has yet to fill, as far as the server tells. */
export const placesLeft = ({ buying_count_num = 0, yet_buying_num = 0 }: GroupCounts) =>
  Math.max(0, buying_count_num - yet_buying_num)

/** What the page needs of an activity's record. */
interface Terms {
  goods: ActivityGoods
  limits: Limits
}

export type Activity = ReturnType<typeof useActivity>

export function useActivity<Offer extends object>(
  kind: ActivityKind,
  ask: (id: string) => Promise<Offer>,
  termsOf: (offer: Offer) => Terms,
) {
  const page = usePage()
  const mall = useMallAppStore()
  const contact = useSellerContact()
  const { id = '', spid = '' } = page.query

  const goods = ref<ActivityGoods>()
  const priceRule = ref<{ rule_name: string; content: string }>()
  const choice = reactive(emptyChoice())
  let limits: Limits = { least: 0, most: 0 }

  const record = useRecord(
    () => ask(id),
    (offer) => {
      const { goods: sold, limits: allowed } = termsOf(offer)
      goods.value = sold
      limits = allowed
      renewSku({ ...sold, once_min_count: allowed.least }, choice)
      page.setTitle(`${sold.store_name.slice(0, 7)}...`)
      // Without it the page simply doesn't explain its prices.
      quietly(getPriceRuleApi(sold.cate_id), ({ data }) => {
        priceRule.value = data
      })
    },
    () => page.leave(1500, page.back),
  )
  welcomeFrom(spid)
  onShow(record.refresh)

  /** The first tap opens the choice, the second one buys. */
  async function buy() {
    if (!forMallUsers()) return
    if (!choice.cartAttr) {
      choice.cartAttr = true
      return
    }
    const reason = refusalOf(goods.value!, choice)
    if (reason) return toast(reason)
    const { cart_num, unique } = choice.productSelect
    const { data } = await buyNowApi({
      product_id: id,
      cart_num: Number(cart_num),
      product_attr_unique: unique,
      product_type: kind.type,
      spread_id: spid,
    })
    choice.cartAttr = false
    await page.open('packages/mall/views/pages/users/order_confirm/index', {
      cartId: data.cart_id,
      ...(kind.boughtAs && { [kind.boughtAs]: id }),
    })
  }

  const like = useAction(async () => {
    if (!forMallUsers()) return
    const { isRelation } = goods.value!
    await (isRelation ? deleteRelationApi : createRelationApi)({ type: kind.type, type_id: id })
    goods.value!.isRelation = !isRelation
  })

  function contactSeller() {
    const { mer_id, merchant, product_id } = goods.value!
    if (merchant?.services_type || forMallUsers()) {
      return contact(
        { mer_id, merchant, welfare_post_id: 0 },
        { productId: product_id, ...(kind.askedAs && { [kind.askedAs]: id }) },
      )
    }
  }

  return reactive({
    id,
    kind,
    glimpse: glimpseOf(page),
    record,
    offer: computed(() => record.data),
    goods,
    choice,
    priceRule,
    buy,
    like,
    contactSeller,
    get limits() {
      return limits
    },
    /** So many of them, in what they are counted by: "12(双)". */
    counted: (count = 0) => `${count}${goods.value!.unit_name && `(${goods.value!.unit_name})`}`,
    showChoice(open: boolean) {
      choice.cartAttr = open
    },
    applySkuKey(key: SkuKey) {
      applySkuKey(key, { ...goods.value!, once_min_count: limits.least }, choice)
    },
    step(up: boolean) {
      const reason = stepQuantity(up, goods.value!, choice, limits, kind)
      if (reason) toast(reason)
    },
    settleTyped() {
      const { productSelect: select } = choice
      select.cart_num = typedQuantity(select.cart_num, select.stock, limits)
    },
    async shareLink() {
      if (!forMallUsers()) return
      await keepMallLogin()
      await copyShareLink(toRouteText(page.route, { spid: mall.uid, id }))
    },
  })
}
