// Presells: goods that are booked before they can be sent, paid at once or with a deposit first.
import type { getPresellDetailApi, getPresellListApi } from '@/api/mall/activities'
import { cents, yuan } from '../../core/amounts'
import { bills, payBill } from '../../core/bills'
import { answer, mallPaged, operations } from '../../core/server'
import { chance, day, hour, minute, slice, timeText, type World } from '../../core/world'
import { addressesOf } from '../../trade/addresses'
import { covers } from '../../trade/coupons'
import { when } from '../../trade/hooks'
import { placeOrder } from '../../trade/orders'
import { quote, sellBy } from '../../trade/quotes'
import { deny, newId, productBy, trade } from '../../trade/records'
import { buyer } from '../../world/people'
import { describeActivity } from '../orders/as-sent'
import { describeCard } from '../service/talks'
import {
  activityGoods,
  asText,
  campaignBy,
  campaignsOf,
  goodsOf,
  lowestPrice,
  ordered,
  priceIn,
  quotaOf,
  type Campaign,
} from './campaigns'

/**
 * Sells goods of kind 2 during a booking time, either paid in full or with a deposit now and the
 * balance later. The times are worked out once and kept by campaign id; the phase then follows
 * from the clock at each call, so no timer has to switch it. Quotes, order details and requests
 * read the same times and the same rule for deposits, which keeps what is shown in line with what
 * is charged. When the world opens, one presell with a deposit is booked and paid for the buyer.
 */
interface Times {
  from: number
  /**
   * The first moment at which booking is no longer open: from here on phaseOf gives 2.
   */
  until: number
  /** When the balance is paid. */
  balance_from: number
  balance_until: number
}

/** A third has not begun, a third runs and a third is over, as the world begins. */
const times = slice(
  (world) =>
    new Map(
      campaignsOf(world, 2).map(({ id }, at): [number, Times] => {
        const fullHour = world.now() - (world.now() % hour)
        // Half a day further off for each place in the list: the first begins 12 hours after the
        // full hour, the fourth two days after it.
        const coming = fullHour + ((at + 1) * day) / 2
        // The first that runs asks for its balance soon.
        const soon = world.now() - (world.now() % (5 * minute)) + 15 * minute
        // Places in the list take these rows in turn. The second place ends 10 to 15 minutes from
        // now: at 12:07, soon is 12:05 plus 15 minutes, so 12:20. The fifth runs until 32 hours
        // after the full hour.
        const spans: [from: number, until: number][] = [
          [coming, coming + 5 * day],
          [fullHour - 2 * day, at === 1 ? soon : fullHour + (at * day) / 3],
          [fullHour - 9 * day, fullHour - 3 * day],
        ]
        const [from, until] = spans[at % 3]!
        // The balance can be paid from the end of booking, for three days. For the third row that
        // ends at the last full hour, so its balance time is over from the start too.
        return [id, { from, until, balance_from: until, balance_until: until + 3 * day }]
      }),
    ),
)
const timesOf = (world: World, { id }: Campaign) => times(world).get(id)!

/**
 * Even ids take a deposit: 50002 does, 50001 is paid in full.
 */
const hasDeposit = ({ id }: Campaign) => id % 2 === 0
/** A fifth, in whole 元 where that is one. */
const depositOf = (price: number) => (price < 10 ? cents(price / 5) : Math.floor(price / 5))
/**
 * 50003 leaves 3 when divided by 4 and also by 5, so its delivery_type is 2 and its delivery_day
 * 6.
 */
const deliveryOf = (campaign: Campaign) =>
  ({ delivery_type: campaign.id % 4 === 3 ? 2 : 1, delivery_day: 3 + (campaign.id % 5) }) as const

export function phaseOf(world: World, campaign: Campaign) {
  const { from, until } = timesOf(world, campaign)
  return world.now() < from ? 0 : world.now() < until ? 1 : 2
}
const leftOf = (world: World, campaign: Campaign) => Math.max(0, campaign.stock - ordered(world, campaign))
/**
 * Before booking starts, just the real orders count; afterwards a number from 8 upwards, settled
 * by the campaign's id, is added.
 */
const bookedOf = (world: World, campaign: Campaign) =>
  (phaseOf(world, campaign) ? 8 + Math.floor(chance(`${campaign.id} booked`) * 200) : 0) + ordered(world, campaign)

sellBy(
  2,
  (world, { id }, sku, buyer) => {
    const campaign = campaignBy(world, 2, id)
    const phase = phaseOf(world, campaign)
    // Phase 0 counts as false, so 2 gives the message that it is over and 0 the one that it hasn't
    // begun.
    if (phase !== 1) throw deny(phase ? '预售已结束' : '预售还未开始')
    const price = priceIn(campaign, sku.price)
    const { balance_from: from, balance_until: until } = timesOf(world, campaign)
    // A sku that sells for 48 asks for 9 down, a fifth rounded down to whole 元.
    return {
      price,
      stock: leftOf(world, campaign),
      most: quotaOf(world, campaign, buyer),
      deposit: hasDeposit(campaign) ? { price: depositOf(price), from, until } : undefined,
    }
  },
  (world, id) => goodsOf(world, 2, id),
)

export const terms = (world: World, campaign: Campaign) => {
  const { from, until, balance_from, balance_until } = timesOf(world, campaign)
  return {
    presell_type: hasDeposit(campaign) ? 2 : 1,
    ...deliveryOf(campaign),
    start_time: timeText(from),
    end_time: timeText(until),
    final_start_time: hasDeposit(campaign) ? timeText(balance_from) : '',
    final_end_time: hasDeposit(campaign) ? timeText(balance_until) : '',
  } as const
}

describeActivity(2, (world, { id }, { price, picture: image }) => {
  const campaign = campaignBy(world, 2, id)
  // Paid in full means nothing down, so final_price is then the whole price; with a deposit, 48
  // splits into 9 and 39.
  const down = hasDeposit(campaign) ? depositOf(price) : 0
  return {
    productPresell: { ...terms(world, campaign), store_name: productBy(world, campaign.product).name },
    productPresellAttr: {
      image,
      presell_price: yuan(price),
      down_price: yuan(down),
      final_price: yuan(cents(price - down)),
    },
  }
})

describeCard(7, (world, id) => {
  const campaign = campaignBy(world, 2, id)
  const { name, pictures } = productBy(world, campaign.product)
  const price = yuan(lowestPrice(world, campaign))
  return { presell: { product_presell_id: campaign.id, price, store_name: name, product: { image: pictures[0]! } } }
})

/** The buyer has booked what runs out soonest, so that its balance falls due before long. */
when('opened', (world) => {
  const campaign = campaignsOf(world, 2)
    .filter((one) => hasDeposit(one) && phaseOf(world, one) === 1)
    .sort((one, other) => timesOf(world, one).until - timesOf(world, other).until)[0]
  if (!campaign) return
  const { id: product, skus } = productBy(world, campaign.product)
  // Set three hours back, which still lies inside the booking time, as that began two days before
  // the last full hour.
  world.plan(world.now() - 3 * hour, () => {
    const activity = { kind: 2, id: campaign.id } as const
    const line = { id: newId(world), product, sku: skus[0]!.unique, number: 1, activity }
    const { id } = placeOrder(
      world,
      quote(world, buyer.user_code, { lines: [line], address: addressesOf(world, buyer)[0] }),
    )
    // The bill is looked up by the id of the new order, so placeOrder has to come first. The
    // method is set before payBill settles it.
    const bill = `mall-${id}`
    bills(world).get(bill)!.method = 'weixin'
    payBill(world, bill)
  })
})

export default operations({
  'GET store/product/presell/lst': answer<typeof getPresellListApi>(({ world, data }) =>
    mallPaged(
      campaignsOf(world, 2).filter((campaign) => phaseOf(world, campaign) === Number(data.type)),
      data,
      (campaign) => {
        const product = productBy(world, campaign.product)
        const price = lowestPrice(world, campaign)
        // The first store coupon that the price reaches and that covers the goods, not the best
        // one.
        const offer = trade(world).offers.find((one) => one.store && one.from <= price && covers(one, product))
        const { presell_type, start_time } = terms(world, campaign)
        return {
          product_presell_id: campaign.id,
          store_name: product.name,
          price: yuan(price),
          presell_type,
          start_time,
          seles: bookedOf(world, campaign),
          coupon: offer && { use_min_price: yuan(offer.from), coupon_price: yuan(offer.amount) },
          product: { image: product.pictures[0]!, unit_name: product.unit },
        }
      },
    ),
  ),
  'GET store/product/presell/detail/:id': answer<typeof getPresellDetailApi>(({ world, viewer, params }) => {
    const campaign = campaignBy(world, 2, params.id)
    const product = productBy(world, campaign.product)
    const goods = activityGoods(world, product, viewer?.user_code, {
      price: ({ price }) => priceIn(campaign, price),
      left: leftOf(world, campaign),
      // Worked out from each sku's own activity price, as the quote does, so that the page and the
      // order name the same deposit.
      more: ({ price }) => (hasDeposit(campaign) ? { down_price: yuan(depositOf(priceIn(campaign, price))) } : {}),
    })
    return {
      ...terms(world, campaign),
      product_presell_id: campaign.id,
      product_id: product.id,
      store_name: product.name,
      price: yuan(lowestPrice(world, campaign)),
      presell_status: phaseOf(world, campaign),
      seles: bookedOf(world, campaign),
      self_count: campaign.most,
      product: {
        ...goods,
        replayData: goods.replayData && { ...goods.replayData, count: goods.replayData.sales },
        content: asText(product),
      },
    }
  }),
})
