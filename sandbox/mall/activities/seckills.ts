// Seckills: every day has its slots, and each slot its goods. What is on offer goes fast, some of it before the slot is over.
import type { getSeckillDetailApi, getSeckillListApi, getSeckillSlotsApi } from '@/api/mall/activities'
import { yuan } from '../../core/amounts'
import { answer, mallPaged, operations, type Call } from '../../core/server'
import { chance, timeText, type World } from '../../core/world'
import { priceOf } from '../../trade/products'
import { sellBy } from '../../trade/quotes'
import { deny, productBy } from '../../trade/records'
import { picture } from '../../world/pictures'
import {
  activityGoods,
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
 * Runs the daily seckills on nothing but the clock and the campaign's id: the id picks the slot,
 * and the slot's hours decide whether the goods are to come, on sale or over. No sales of the
 * crowd are stored; soldOf works them out anew at each call, and list, detail and the selling rule
 * share that figure. The hours must ascend from 0, as slots are found by position and end where
 * the next begins.
 */
const hours = [0, 8, 10, 12, 14, 16, 18, 20, 22]
/**
 * The last slot has no successor and ends at 24, so 22 runs to midnight.
 */
const endOf = (slot: number) => hours[slot + 1] ?? 24

/**
 * The id spreads campaigns over nine slots: id 13 gives 13 % 9 = 4, the slot from 14 to 16. Adding
 * an hour moves nearly all campaigns.
 */
const slotOf = ({ id }: Campaign) => id % hours.length
const hourNow = (world: World) => Number(timeText(world.now()).slice(11, 13))
/**
 * At 13:30 the last hour not above 13 is 12, so the slot is 3. The leading 0 makes sure that one
 * is found.
 */
export const slotNow = (world: World) => hours.findLastIndex((hour) => hour <= hourNow(world))

/** Today at a full hour. */
const at = (world: World, hour: number) => new Date(world.now()).setHours(hour, 0, 0, 0)
export const endsAt = (world: World, campaign: Campaign) => at(world, endOf(slotOf(campaign)))

const stateOf = (world: World, slot: number) => (slot < slotNow(world) ? -1 : slot === slotNow(world) ? 1 : 0)

/** The crowd buys all along the slot; some goods are gone after half of it. */
export function soldOf(world: World, campaign: Campaign) {
  const slot = slotOf(campaign)
  const from = at(world, hours[slot]!)
  // The share of the slot that has passed, held between 0 before its start and 1 after its end.
  const passed = Math.min(1, Math.max(0, (world.now() - from) / (endsAt(world, campaign) - from)))
  // With a stock of 100, half the slot passed and a chance of 0.5, the crowd takes 100 * 0.5 * 1.1
  // = 55. The chance is keyed by the id, so each campaign has its own speed.
  const crowd = Math.floor(campaign.stock * passed * (0.4 + chance(`${campaign.id} speed`) * 1.4))
  // Real orders since the slot began come on top of the crowd, and the cap keeps what is left from
  // falling below zero.
  return passed ? Math.min(campaign.stock, crowd + ordered(world, campaign, { since: from })) : 0
}

/** What is on sale now. */
export const running = (world: World) => campaignsOf(world, 1).filter((campaign) => slotOf(campaign) === slotNow(world))

sellBy(
  1,
  (world, { id }, { price }, buyer) => {
    const campaign = campaignBy(world, 1, id)
    const state = stateOf(world, slotOf(campaign))
    // State 1 is already ruled out here, so a truthy state can only be -1, which is over.
    if (state !== 1) throw deny(state ? '秒杀已结束' : '秒杀还未开始')
    const most = quotaOf(world, campaign, buyer, at(world, hours[slotOf(campaign)]!))
    return { price: priceIn(campaign, price), stock: campaign.stock - soldOf(world, campaign), most }
  },
  (world, id) => goodsOf(world, 1, id),
)

function detail({ world, viewer, params }: Call) {
  const campaign = campaignBy(world, 1, params.id)
  const product = productBy(world, campaign.product)
  const sold = soldOf(world, campaign)
  const left = campaign.stock - sold
  return {
    ...activityGoods(world, product, viewer?.user_code, { price: ({ price }) => priceIn(campaign, price), left }),
    product_id: campaign.id,
    price: yuan(lowestPrice(world, campaign)),
    ot_price: yuan(priceOf(product)),
    stock: left,
    sales: sold,
    seckill_status: stateOf(world, slotOf(campaign)),
    stop: Math.floor(endsAt(world, campaign) / 1000),
    once_pay_count: campaign.most,
    once_min_count: 0,
  }
}

const banner = (hour: number) =>
  picture(
    `banners/fire.svg?w=750&h=250&${new URLSearchParams({
      text: `${String(hour).padStart(2, '0')}:00 场`,
      note: '限时限量，先到先得',
    })}`,
  )

export default operations({
  'GET store/product/seckill/select': answer<typeof getSeckillSlotsApi>(({ world }) => ({
    seckillTime: hours.map((start_time, slot) => ({
      start_time,
      end_time: endOf(slot),
      state: { '-1': '已结束', '0': '即将开始', '1': '抢购中' }[stateOf(world, slot)],
      pic: banner(start_time),
    })),
    seckillTimeIndex: slotNow(world),
  })),
  'GET store/product/seckill/lst': answer<typeof getSeckillListApi>(({ world, data }) => {
    // An hour that opens no slot gives -1, which no campaign's slot equals, so the page is empty.
    const slot = hours.indexOf(Number(data.start_time))
    return mallPaged(
      campaignsOf(world, 1).filter((campaign) => slotOf(campaign) === slot),
      data,
      (campaign) => {
        const product = productBy(world, campaign.product)
        return {
          product_id: campaign.id,
          image: product.pictures[0]!,
          store_name: product.name,
          price: yuan(lowestPrice(world, campaign)),
          ot_price: yuan(priceOf(product)),
          stock: campaign.stock,
          unit_name: product.unit,
          sales: soldOf(world, campaign),
          skill_status: stateOf(world, slot),
        }
      },
    )
  }),
  'GET store/product/seckill/detail/:id': answer<typeof getSeckillDetailApi>(detail),
})
