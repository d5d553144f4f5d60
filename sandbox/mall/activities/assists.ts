// Assists: a buyer asks friends for help, and with enough of them the goods cost little.
import type { createAssistApi, getAssistApi, getAssistHelpersApi, helpAssistApi } from '@/api/mall/activities'
import { yuan } from '../../core/amounts'
import { answer, operations, saying, type Call } from '../../core/server'
import { between, chance, counter, hour, minute, pick, slice, timeText, type World } from '../../core/world'
import { sellBy } from '../../trade/quotes'
import { byId, deny, productBy, trade } from '../../trade/records'
import { buyer, merchant, passersBy } from '../../world/people'
import { describeActivity } from '../orders/as-sent'
import { userOf } from '../users'
import { activityGoods, asText, campaignBy, campaignsOf, goodsOf, lowestPrice, type Campaign } from './campaigns'

/**
 * Lets a buyer collect helpers for a campaign of kind 3 and, once there are enough, order one
 * piece at its lowest price. Assists live in one slice of the world and are changed in place:
 * requests and planned visits of passers-by add helpers to the same objects. The create request
 * finds or starts an assist, the set request adds the caller's help, and the quote lets the owner
 * buy. An order carries the id of the assist, not of the campaign, and that link tells whether the
 * assist is used up.
 */
export interface Assist {
  id: number
  campaign: number
  owner: string
  /** The newest first. */
  helpers: { person: string; at: number }[]
  ends_at: number
  views: number
  shares: number
}

/**
 * Three to five helpers, settled by the campaign's id: 60001 leaves 1 when divided by 3 and needs
 * 4, 60002 needs 5, 60003 needs 3.
 */
const neededFor = ({ id }: Campaign) => 3 + (id % 3)
const nextId = counter(() => 0)

const friendsOf = (world: World, { owner, helpers }: Assist) =>
  passersBy(world).filter(({ user_code }) => user_code !== owner && !helpers.some(({ person }) => person === user_code))

/**
 * Makes the assist but neither stores it nor plans visits. The caller has to put it in the list
 * and see that awaitFriends is called, or nobody comes by.
 */
const begin = (world: World, campaign: Campaign, owner: string): Assist => ({
  id: nextId(world),
  campaign: campaign.id,
  owner,
  helpers: [],
  ends_at: world.now() + 24 * hour,
  views: 1,
  shares: 0,
})

/** Something to look at from the start: one of the ready buyer's, and one that waits for the buyer's help. */
export const assists = slice<Assist[]>(
  (world) => {
    const [first, second] = campaignsOf(world, 3) as [Campaign, Campaign]
    return [begin(world, first, buyer.user_code), begin(world, second, merchant.user_code)].map((assist, at) => {
      // The buyer's assist starts with one helper, from 60 minutes ago, the merchant's with two,
      // from 60 and 40 minutes ago. Adding the later one in front keeps the newest first.
      for (let n = 0; n <= at; n += 1) {
        assist.helpers.unshift({
          person: pick(friendsOf(world, assist), `${assist.id} ${n}`).user_code,
          at: world.now() - (3 - n) * 20 * minute,
        })
      }
      return { ...assist, views: 8 + at * 5, shares: 2 + at }
    })
  },
  (world) => assists(world).forEach((assist) => awaitFriends(world, assist)),
)

const campaignOf = (world: World, { campaign }: Assist) => campaignBy(world, 3, campaign)
export const isComplete = (world: World, assist: Assist) =>
  assist.helpers.length >= neededFor(campaignOf(world, assist))
const isOver = (world: World, { ends_at }: Assist) => ends_at <= world.now()

/** Friends who have been asked look in one after the other. */
function awaitFriends(world: World, assist: Assist) {
  world.plan(world.now() + between(0.5, 2, `${assist.id} ${assist.helpers.length}`) * minute, () => {
    // Checked when the visit is due, not when it is planned, since a real helper may have filled
    // the last place or the time may have run out meanwhile. Returning without planning again ends
    // the chain.
    if (isComplete(world, assist) || isOver(world, assist)) return
    // The last place is kept for those who are really asked.
    const isLast = assist.helpers.length === neededFor(campaignOf(world, assist)) - 1
    // With 4 needed, the merchant's assist stops at 3 helpers and waits, while other assists fill
    // up by themselves.
    if (assist.owner === merchant.user_code && isLast) return
    help(world, assist, pick(friendsOf(world, assist), `${assist.id} ${assist.helpers.length}`).user_code)
    awaitFriends(world, assist)
  })
}

/**
 * Checks nothing itself: callers make sure that the person may help and that a place is free. A
 * helper counts as a view too.
 */
function help(world: World, assist: Assist, person: string) {
  assist.helpers.unshift({ person, at: world.now() })
  assist.views += 1
}

export const assistBy = (world: World, id: unknown) => byId(assists(world), id, '助力活动不存在')

/** Everybody helps once for the same goods. */
const hasHelped = (world: World, { campaign }: Assist, person: string) =>
  assists(world).some((one) => one.campaign === campaign && one.helpers.some((helper) => helper.person === person))

/**
 * The order of the tests matters. Help given to this assist would also be found by hasHelped, so
 * -2 has to be settled before -1. What remains is 0 for an assist that takes no more help and 1
 * for one that does.
 */
function relationOf(world: World, assist: Assist, person: string) {
  if (assist.owner === person) return 10
  if (assist.helpers.some((helper) => helper.person === person)) return -2
  return hasHelped(world, assist, person) ? -1 : isComplete(world, assist) || isOver(world, assist) ? 0 : 1
}

/** What was ordered with an assist, and neither closed nor paid back. */
const orderOf = (world: World, { id }: Assist) =>
  trade(world).orders.findLast(
    ({ activity, stage }) => activity?.kind === 3 && activity.id === id && stage !== 'closed' && stage !== 'refunded',
  )

sellBy(
  3,
  (world, { id }, _, person) => {
    const assist = assistBy(world, id)
    if (assist.owner !== person) throw deny('只能购买自己发起的助力商品')
    // The end time isn't asked about, so an assist that was completed in time can still be ordered
    // afterwards.
    if (!isComplete(world, assist)) throw deny('助力还未完成')
    // An unpaid order blocks a second one too. Once it is closed or refunded, orderOf no longer
    // finds it and the same assist can be ordered again.
    if (orderOf(world, assist)) throw deny('该助力商品已下单')
    return { price: lowestPrice(world, campaignOf(world, assist)), stock: 1, most: 1 }
  },
  (world, id) => goodsOf(world, 3, assistBy(world, id).campaign),
)

describeActivity(3, (world, { id }, { price }) => ({
  productAssistAttr: { assist_price: yuan(price), product_assist_id: assistBy(world, id).campaign },
}))

/** How many people have asked their friends for these goods. */
export const joinedBy = (world: World, { id }: Campaign) =>
  3 + assists(world).filter(({ campaign }) => campaign === id).length

function record({ world, me, params }: Call) {
  const assist = assistBy(world, params.id)
  const campaign = campaignOf(world, assist)
  const product = productBy(world, campaign.product)
  const [sku] = product.skus
  const order = orderOf(world, assist)
  const people = joinedBy(world, campaign)
  // Reading the page changes the assist: a visit by someone other than the owner adds a view
  // before the count goes into the answer.
  if (assist.owner !== me.user_code) assist.views += 1
  const goods = activityGoods(world, product, me.user_code, { price: () => lowestPrice(world, campaign), left: 1 })
  return {
    product_assist_set_id: assist.id,
    product_assist_id: campaign.id,
    relation: relationOf(world, assist, me.user_code),
    view_num: assist.views,
    share_num: assist.shares,
    user_count_product: people,
    user_count_all: 20 + Math.floor(chance(`${campaign.id} people`) * 200) + people,
    assist_count: neededFor(campaign),
    yet_assist_count: assist.helpers.length,
    stopTime: Math.floor(assist.ends_at / 1000),
    user: userOf(world, assist.owner),
    assist: {
      store_name: product.name,
      assistSku: [{ assist_price: yuan(lowestPrice(world, campaign)), sku: { price: yuan(sku!.price) } }],
    },
    product: { ...goods, unique: sku!.unique, content: asText(product) },
    order: order && {
      paid: order.stage === 'unpaid' ? (0 as const) : (1 as const),
      order_id: order.id,
      group_order_id: order.group,
    },
  }
}

export default operations({
  'GET store/product/assist/detail/:id': answer<typeof getAssistApi>(record),
  'GET store/product/assist/user/:id': answer<typeof getAssistHelpersApi>(({ world, params, data }) => {
    const { helpers } = assistBy(world, params.id)
    const from = Number(data.offset ?? 0)
    return {
      list: helpers.slice(from, from + Number(data.limit || 20)).map(({ person, at }) => {
        const { avatar, nickname } = userOf(world, person)
        return { avatar_img: avatar, nickname, create_time: timeText(at) }
      }),
      count: helpers.length,
    }
  }),
  'POST store/product/assist/set/:id': answer<typeof helpAssistApi>(({ world, me, params }) => {
    const assist = assistBy(world, params.id)
    const relation = relationOf(world, assist, me.user_code)
    if (relation === 10) throw deny('不能为自己助力')
    if (relation === -2) throw deny('您已为好友助力过了')
    if (relation === -1) throw deny('该商品的助力次数已达上限')
    // Relation 0 covers two cases, and the end time decides which is told. An assist both complete
    // and over is reported as over.
    if (!relation) throw deny(isOver(world, assist) ? '助力已结束' : '好友已助力成功')
    help(world, assist, me.user_code)
    return saying('助力成功')
  }),
  /** One at a time for the same goods. */
  'POST store/product/assist/create/:id': answer<typeof createAssistApi>(({ world, me, params }) => {
    const campaign = campaignBy(world, 3, params.id)
    const all = assists(world)
    // An assist that is complete but not yet ordered is found here as well, so the buyer has to
    // use it or let it run out before a new one begins.
    let own = all.find(
      (one) =>
        one.campaign === campaign.id && one.owner === me.user_code && !isOver(world, one) && !orderOf(world, one),
    )
    if (!own) {
      own = begin(world, campaign, me.user_code)
      all.push(own)
      awaitFriends(world, own)
    }
    return { product_assist_set_id: own.id }
  }),
})
