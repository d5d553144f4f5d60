// An order on its way from the chosen goods to the payment: the buyer's choice with its price, what they fill in, and the one order.
import { computed, reactive, ref, watch } from 'vue'
import type {
  CheckoutCoupon,
  CheckoutStore,
  CouponChoice,
  OrderCheckRequest,
  OrderCheckResult,
  OrderCreateRequest,
} from '@/api/mall/checkout'
import type { MallUserInfo } from '@/api/mall/shared'
import { getAddressDetailApi, getAddressListApi, type InvoiceTitle, type MallAddress } from '@/api/mall/user'
import type { Id } from '@/api/shared'
import { appConfig } from '@/app/settings'
import { isRefusal, noAnswer, quietly, tellFailure } from '@/infrastructure/request/failure'
import { above0, sub } from '@/infrastructure/utils/decimals'
import { isGone } from '@/infrastructure/utils/gone'
import { loadMallGlobalConfig } from '@/infrastructure/utils/mall-config'
import { loadMallUser } from '@/infrastructure/utils/mall-login'
import { on } from '@/platform/events'
import { onShow, toRouteText, usePage } from '@/platform/pages'
import { toast, whileLoading } from '@/platform/ui'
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
  /** Whose goods the buyer fetches, see `pickupKey` of the kinds. */
  takes: Id[]
  coupons: CouponChoice
  points: boolean
  exchange_points: number
}

const idsOf = (coupons: readonly CheckoutCoupon[]) =>
  coupons.filter(({ checked }) => checked).map(({ coupon_user_id }) => coupon_user_id)

/**
 * Which coupons hold and whether points are used the server decides. Of the platform's coupons one holds. A store comes twice when goods
 * of its post station are bought along.
 */
function asApplied(choice: Choice, price: OrderCheckResult): Choice {
  const { order, platformCoupon, useIntegral, order_can_use_super_integral: most } = price
  const coupons: CouponChoice = { 0: idsOf(platformCoupon).slice(-1) }
  for (const { mer_id, coupon } of order) coupons[mer_id] = [...(coupons[mer_id] ?? []), ...idsOf(coupon)]
  // A coupon may leave less for them to pay than before.
  const exchange_points = Math.min(choice.exchange_points, Number(most))
  return { ...choice, points: useIntegral, coupons, exchange_points }
}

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
  const { placed, place } = usePlacing(kind, () => reprice())

  const toRequest = ({ address, takes, coupons, points, exchange_points }: Choice): OrderCheckRequest => ({
    cart_id,
    address_id: address?.address_id ?? 0,
    takes,
    use_coupon: coupons,
    use_integral: points,
    ...(exchange_points > 0 && { use_super_integral: exchange_points }),
  })
  const start: Choice = { takes: [], coupons: {}, points: false, exchange_points: 0 }
  const check = async (choice: Choice) => (await kind.check(toRequest(choice), query)).data
  const quote = useQuote(start, check, asApplied)
  const result = computed(() => quote.price)
  const extras = useExtras(() => result.value?.order_extend)

  // The collector is filled in from the address. What the buyer has typed instead stays until another address is chosen.
  watch(
    () => quote.choice.address,
    (address, before) => {
      if (address?.address_id === before?.address_id) return
      Object.assign(collector, { real_name: address?.real_name ?? '', phone: address?.phone ?? '' })
    },
  )

  const methods = computed(() => payMethods(mall.globalData, { balance: user.value?.now_money }))
  const tapped = ref<string>()
  const method = computed({
    get: () =>
      methods.value.some(({ value }) => value === tapped.value)
        ? tapped.value!
        : likelyMethod(methods.value, kind.favourites),
    set: (value) => {
      tapped.value = value
    },
  })

  /** The addresses that there were before one was written on the way, for this order. It may yet be on its way to the server. */
  let known: number[] | undefined
  on('updataAddress', (ids) => {
    known = ids
  })
  async function findAddress() {
    const before = known
    if (before) {
      const { list } = (await getAddressListApi({ page: 1, limit: 999 })).data
      const written = list.find(({ address_id }) => !before.includes(address_id))
      if (written) return written
    }
    const id = quote.choice.address?.address_id ?? Number(query.addressId ?? 0)
    // Only the server can say that it has been deleted meanwhile.
    const chosen = id
      ? await getAddressDetailApi(id).catch((failure) => {
          if (!isRefusal(failure)) throw failure
        })
      : undefined
    if (chosen) return chosen.data
    const { list } = (await getAddressListApi()).data
    return list.find(({ address_id }) => address_id === id) ?? list[0]
  }

  /**
   * When the goods are no longer available the buyer is led back to where they were chosen, or to the order that was made of them unnoticed. After
   * a lost connection, or while the server is busy, the page stays.
   */
  async function reprice(change?: Partial<Choice>) {
    try {
      await quote.change(change)
    } catch (failure) {
      if (!quote.ready && isRefusal(failure) && (await isGone(() => check(quote.choice))))
        void (placed.value ? page.replace(kind.orders, kind.ordersQuery(query)) : page.back())
      throw failure
    }
  }
  async function change(part: Partial<Choice>) {
    // The goods of an order leave the cart, and can't be ordered again. A station's come from none: a new choice would make a second order.
    if (placed.value && !kind.fromCart) {
      toast('订单可能已经生成，请先查看', { ms: 3000 })
      return page.replace(kind.orders, kind.ordersQuery(query))
    }
    if (part.address) known = undefined
    await whileLoading('', () => reprice(part))
  }

  /** How often the page has shown, and for which of these times address and price were found. */
  let shows = 0
  let found = 0
  async function open() {
    do {
      const mine = shows
      const address = await findAddress()
      // At the very first start nobody knows yet how the mall can be paid. The balance is no guess: it would be spent.
      if (!methods.value.length && !(await loadMallGlobalConfig())) throw noAnswer
      await reprice({ address })
      if (address && !known?.includes(address.address_id)) known = undefined
      found = mine
    } while (found < shows)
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
      return
    }
    shows += 1
    void loadMallGlobalConfig()
    quietly(loadMallUser(), (record) => {
      user.value = record
    })
    void opening.run()
  })

  /** What the buyer sees of an order before the tap that makes it. */
  const seen = () => JSON.stringify([quote.choice.address, result.value?.order_price])

  const placeOrder = useAction(async () => {
    if (!quote.ready || found < shows) {
      // The last check has failed. If a new one brings changes, the buyer sees them before the next tap.
      const before = seen()
      await opening.run()
      if (!quote.ready || found < shows) return
      if (seen() !== before) return toast('订单信息有变化，请确认后再提交')
    }
    const quoted = result.value!
    const answers = extras.answers()
    if (
      !holds(
        allUploaded(extras.values),
        ...submissionChecks({
          price: quoted,
          method: method.value,
          agreed: agreed.value,
          notes,
          collector,
          extras: answers,
          now_money: method.value === 'balance' ? user.value?.now_money : undefined,
          shortOfMoney: kind.shortOfMoney,
        }),
      )
    )
      return
    const pickupStores = quoted.order.filter(({ order: { isTake } }) => isTake)
    if (
      pickupStores.length &&
      kind.confirmsPickup &&
      !(await page.ask({
        title: '温馨提示',
        content: '您选购的商品需要到店自提，请确认无误！',
        cancelText: '取消下单',
        confirmText: '确认自提',
      }))
    )
      return
    const request: OrderCreateRequest = {
      ...toRequest({ ...quote.choice, takes: [...new Set(pickupStores.map(kind.pickupKey))], exchange_points: 0 }),
      key: quoted.key,
      order_type: quoted.order_type,
      pay_type: method.value,
      mark: notes,
      receipt_data: invoices.value,
      extend: quoted.order_model === 1 ? answers.map(({ title, value }) => ({ title, value })) : [],
      post: collector,
      return_url: `${appConfig.brelo_Url}${toRouteText(kind.orders, kind.returnQuery(query))}`,
    }
    const { now_money } = user.value ?? {}
    const isPaidAtOnce = method.value === 'balance' && now_money !== undefined && above0(quoted.order_price)
    await place(request, isPaidAtOnce ? sub(now_money, quoted.order_price) : undefined)
  })

  /** Until the buyer says otherwise, an order takes as many exchange points as it can. */
  let decidesPoints = false
  const mostPoints = () =>
    Math.min(Number(user.value?.super_integral ?? 0), Number(result.value?.order_can_use_super_integral ?? 0)) || 0
  watch(
    () => (placed.value || placeOrder.busy || opening.busy ? undefined : mostPoints()),
    (points) => {
      if (points !== undefined && !decidesPoints && points !== quote.choice.exchange_points)
        change({ exchange_points: points }).catch(tellFailure)
    },
  )

  return reactive({
    kind,
    user,
    failed,
    notes,
    collector,
    invoices,
    agreed,
    extras,
    methods,
    method,
    opening,
    placeOrder,
    change,
    result,
    /** How goods come that aren't fetched. */
    delivery: computed(() => (result.value?.order_model ? '虚拟发货' : '快递配送')),
    choice: computed(() => quote.choice),
    take(store: CheckoutStore, isTake: boolean) {
      const key = kind.pickupKey(store)
      const others = quote.choice.takes.filter((other) => other !== key)
      return change({ takes: isTake ? [...others, key] : others })
    },
    /** A tap on a coupon. The server decides which coupons apply then. */
    toggle({ mer_id, coupon_user_id, checked }: CheckoutCoupon) {
      const held = quote.choice.coupons[mer_id] ?? []
      const ids = checked ? held.filter((id) => id !== coupon_user_id) : [...held, coupon_user_id]
      return change({ coupons: { ...quote.choice.coupons, [mer_id]: ids } })
    },
    /** Undefined leaves the title as it is, an empty text takes no invoice. */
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
