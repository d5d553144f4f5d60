// An order on its way from the chosen goods to the payment: the buyer's choice with its price, what they fill in, and the one order.
import { computed, reactive, ref, watch } from 'vue'
import type {
  CheckoutCoupon, CheckoutStore, CouponChoice, OrderCheckRequest, OrderCheckResult, OrderCreateRequest,
} from '@/api/mall/checkout'
import type { MallUserInfo } from '@/api/mall/shared'
import { getAddressDetailApi, getAddressListApi, type InvoiceTitle, type MallAddress } from '@/api/mall/user'
import type { Id } from '@/api/shared'
import { appConfig } from '@/app/settings'
import { isUnanswered, tellFailure } from '@/infrastructure/request/failure'
import { loadMallGlobalConfig } from '@/infrastructure/utils/mall-config'
import { loadMallUser } from '@/infrastructure/utils/mall-login'
import { onShow, toRouteText, usePage } from '@/platform/pages'
import { dialog, toast, whileLoading } from '@/platform/ui'
import { useMallAppStore } from '@/store/modules/mall-app'
import { holds } from '@/views/forms/checks'
import { allUploaded } from '@/views/forms/uploads'
import { useAction } from '@/views/page/timing'
import { chooseInvoice, chosenInvoices } from '@/views/paying/invoices'
import { likelyMethod, payMethods } from '@/views/paying/pay-methods'
import { useQuote } from '@/views/paying/quote'
import { useExtras } from './extras'
import type { CheckoutKind } from './kinds'
import { usePlacing } from './placing'
import { submissionChecks } from './submission'

interface Choice {
  address?: MallAddress
  /** Whose goods the buyer fetches, see `takeKey`. */
  takes: Id[]
  coupons: CouponChoice
  points: boolean
  exchange_points: number
}

/** Goods of a post station are fetched there, not at its store. */
const takeKey = ({ mer_id, order }: CheckoutStore): Id => order.welfare_post_id ? `${mer_id}-${order.welfare_post_id}` : mer_id

const idsOf = (coupons: readonly CheckoutCoupon[]) => coupons.filter(({ checked }) => checked).map(({ coupon_user_id }) => coupon_user_id)

/** Which coupons hold and whether points are used the server decides. Of the platform's coupons one holds. */
const asApplied = (choice: Choice, { order, platformCoupon, useIntegral }: OrderCheckResult): Choice => ({
  ...choice, points: useIntegral,
  coupons: { ...Object.fromEntries(order.map(({ mer_id, coupon }) => [mer_id, idsOf(coupon)])), 0: idsOf(platformCoupon).slice(-1) },
})

export type Checkout = ReturnType<typeof useCheckout>

export function useCheckout(kind: CheckoutKind) {
  const page = usePage()
  const mall = useMallAppStore()
  const { query } = page
  const cart_id = query.cartId?.split(',') ?? []

  const user = ref<MallUserInfo>()
  const failed = ref(false)
  const notes = reactive<Record<number, string>>({})
  const collector = reactive({ real_name: '', phone: '' })
  const invoices = ref(chosenInvoices())
  /** The deposit of a presell is not paid back. */
  const agreed = ref(false)
  const { placed, place } = usePlacing(kind)

  const toRequest = ({ address, takes, coupons, points, exchange_points }: Choice): OrderCheckRequest => ({
    cart_id, address_id: address?.address_id ?? 0, takes, use_coupon: coupons, use_integral: points,
    ...exchange_points > 0 && { use_super_integral: exchange_points },
  })
  const start: Choice = { takes: [], coupons: {}, points: false, exchange_points: 0 }
  const quote = useQuote(start, async (choice) => (await kind.check(toRequest(choice), query)).data, asApplied)
  const result = computed(() => quote.price)
  const extras = useExtras(() => result.value?.order_extend)

  // Who has typed somebody else's name keeps it until the goods go elsewhere.
  watch(() => quote.choice.address, (address, before) => {
    if (address?.address_id === before?.address_id) return
    Object.assign(collector, { real_name: address?.real_name ?? '', phone: address?.phone ?? '' })
  })

  const methods = computed(() => payMethods(mall.globalData, { balance: user.value?.now_money }))
  const tapped = ref<string>()
  const method = computed({
    get: () => methods.value.some(({ value }) => value === tapped.value) ? tapped.value! : likelyMethod(methods.value, kind.favourites),
    set: (value) => { tapped.value = value },
  })

  async function findAddress() {
    const id = quote.choice.address?.address_id ?? Number(query.addressId ?? 0)
    // It may have been deleted meanwhile.
    const chosen = id ? await getAddressDetailApi(id).catch(() => undefined) : undefined
    return chosen?.data ?? (await getAddressListApi()).data.list[0]
  }

  /** Until the buyer says otherwise, an order takes as many exchange points as it can. */
  let decidesPoints = false
  const mostPoints = () => Math.min(Number(user.value?.super_integral ?? 0), Number(result.value?.order_can_use_super_integral ?? 0)) || 0

  /** What can't be had any more sends the buyer back to where it was chosen. A lost connection doesn't: it may come back. */
  async function price(change?: Partial<Choice>) {
    try {
      await quote.change(change)
    } catch (failure) {
      if (!quote.ready && !isUnanswered(failure)) void page.back()
      throw failure
    }
  }
  const change = (change: Partial<Choice>) => whileLoading('', () => price(change))

  async function open() {
    const config = loadMallGlobalConfig()
    const asked = loadMallUser().then((found) => { user.value = found }, () => {})
    const address = await findAddress()
    // At the very first start nobody knows yet how the mall can be paid.
    if (!methods.value.length) await config
    await price({ address })
    await asked
    if (!decidesPoints && mostPoints() !== quote.choice.exchange_points) await price({ exchange_points: mostPoints() })
  }
  const opening = useAction(async () => {
    failed.value = false
    try {
      await (result.value ? whileLoading('', open) : open())
    } catch (failure) {
      failed.value = !result.value
      tellFailure(failure)
    }
  })
  chooseInvoice()
  onShow(() => {
    // A title may have been written meanwhile.
    invoices.value = chosenInvoices()
    if (placed.value) return
    if (kind.fromCart && !cart_id.length) {
      toast('请选择要购买的商品')
      page.back()
    } else void opening.run()
  })

  const order = useAction(async () => {
    // After a lost connection the price comes first, and the buyer sees it before the next tap.
    if (!quote.ready) return opening.run()
    const price = result.value!
    const answers = extras.answers()
    if (!holds(allUploaded(extras.values), ...submissionChecks({
      price, method: method.value, agreed: agreed.value, notes, collector, extras: answers,
      now_money: method.value === 'balance' ? user.value?.now_money : undefined, shortOfMoney: kind.shortOfMoney,
    }))) return
    const stores = price.order.filter(({ order: { isTake } }) => isTake)
    if (stores.length && kind.confirmsPickup && !await dialog({
      title: '温馨提示', content: '您选购的商品需要到店自提，请确认无误！', cancelText: '取消下单', confirmText: '确认自提',
    })) return
    const request: OrderCreateRequest = {
      ...toRequest({ ...quote.choice, takes: stores.map(takeKey), exchange_points: 0 }),
      key: price.key, order_type: price.order_type, pay_type: method.value, mark: notes, receipt_data: invoices.value,
      extend: price.order_model === 1 ? answers.map(({ title, value }) => ({ title, value })) : [], post: collector,
      return_url: `${appConfig.brelo_Url}/${toRouteText(kind.orders, kind.returnQuery(query))}`,
    }
    await place(request)
  })

  return reactive({
    kind, user, failed, notes, collector, invoices, agreed, extras, methods, method, opening, order, change,
    result, choice: computed(() => quote.choice),
    take({ mer_id, order }: CheckoutStore, isTake: boolean) {
      const key = takeKey({ mer_id, order } as CheckoutStore)
      const others = quote.choice.takes.filter((other) => other !== key)
      return change({ takes: isTake ? [...others, key] : others })
    },
    /** A tap on a coupon: which of them hold then, the server says. */
    toggle({ mer_id, coupon_user_id, checked }: CheckoutCoupon) {
      const held = quote.choice.coupons[mer_id] ?? []
      const ids = checked ? held.filter((id) => id !== coupon_user_id) : [...held, coupon_user_id]
      return change({ coupons: { ...quote.choice.coupons, [mer_id]: ids } })
    },
    /** No title at all leaves it as it is, an empty one takes no invoice. */
    invoice(mer_id: number, title: InvoiceTitle | '' | undefined) {
      if (title === undefined) return
      chooseInvoice(mer_id, title || undefined)
      invoices.value = chosenInvoices()
    },
    spend(exchange_points: number) {
      decidesPoints = true
      return change({ exchange_points })
    },
  })
}
