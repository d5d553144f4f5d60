// Group buying: whoever opens a group waits for others. It fills up and the goods are sent, or its time runs out and everybody is paid back.
import type {
  cancelGroupBuyApi,
  getActivityCategoriesApi,
  getGroupBuyCountApi,
  getGroupBuyDetailApi,
  getGroupBuyListApi,
  getGroupBuyStatusApi,
} from '@/api/mall/activities'
import { yuan } from '../../core/amounts'
import { answer, mallPaged, operations, saying, type Call } from '../../core/server'
import { between, chance, counter, hour, minute, pick, slice, type World } from '../../core/world'
import { when } from '../../trade/hooks'
import { move } from '../../trade/orders'
import { priceOf } from '../../trade/products'
import { sellBy } from '../../trade/quotes'
import { byId, deny, orderBy, productBy } from '../../trade/records'
import { refundAll } from '../../trade/refunds'
import { passersBy } from '../../world/people'
import { describeActivity } from '../orders/as-sent'
import { describeCard } from '../service/talks'
import { liesIn, tree } from '../shopping/categories'
import { userOf } from '../users'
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
 * Sells goods of kind 4 to buyers who gather in groups. A quote checks the group that is to be
 * joined; once an order reaches 'filling', it is put into that group or into a new one, and
 * planned visits bring passers-by to new groups. A group leaves 'filling' a single time: it
 * becomes full and its orders move on to shipping, or it fails and they are paid back. Timers,
 * hooks and requests share the objects in the groups slice, so a group is changed in place and its
 * state looked at before acting.
 */
interface Group {
  id: number
  campaign: number
  /** The first has opened it. People of the sample world join without an order. */
  members: { person: string; order?: number }[]
  /**
   * Set once from groupSize, two to four: campaign 40001 needs 4, 40002 needs 2, 40003 needs 3.
   */
  size: number
  state: 'filling' | 'full' | 'failed'
  ends_at: number
}

/** People that a group needs. */
export const groupSize = ({ id }: Campaign) => 2 + (id % 3)

const nextId = counter(() => 900)

const strangers = (world: World, { members }: Pick<Group, 'members'>) =>
  passersBy(world).filter(({ user_code }) => !members.some(({ person }) => person === user_code))

/**
 * A campaign starts with none to four groups, by its id: 40004 has four, 40005 none. They get an
 * end time but no visits from awaitOthers, so they stay one place short until a buyer joins or
 * their time runs out.
 */
export const groups = slice<Group[]>(
  (world) =>
    campaignsOf(world, 4).flatMap((campaign) =>
      Array.from({ length: campaign.id % 5 }, (_, n) => {
        const size = groupSize(campaign)
        const members: Group['members'] = []
        // One place is free, so that whoever joins sees it fill up.
        for (let at = 1; at < size; at += 1)
          members.push({ person: pick(strangers(world, { members }), `${campaign.id} ${n} ${at}`).user_code })
        return {
          id: nextId(world),
          campaign: campaign.id,
          members,
          size,
          state: 'filling',
          ends_at: world.now() + between(2, 22, `${campaign.id} ${n} ends`) * hour,
        }
      }),
    ),
  (world) => groups(world).forEach((group) => begin(world, group)),
)

export const groupBy = (world: World, id: unknown) => byId(groups(world), id, '拼团不存在')

function begin(world: World, group: Group) {
  // The timer isn't taken back when a group fills up, so the state is looked at once it fires.
  world.plan(group.ends_at, () => {
    if (group.state === 'filling') fail(world, group)
  })
}

/** Others hear of a group within minutes, unless nobody cares for the goods. */
function awaitOthers(world: World, group: Group) {
  // A group without visits stays as it is until buyers join or its time runs out and fail pays the
  // orders back.
  if (chance(`${group.id} known`) < 0.2) return
  world.plan(world.now() + between(0.4, 1.6, `${group.id} ${group.members.length}`) * minute, () => {
    // The group may have filled up, been cancelled or lost its last member since the visit was
    // planned. This also ends the chain after the visit that filled it.
    if (group.state !== 'filling') return
    add(world, group, pick(strangers(world, group), `${group.id} ${group.members.length}`).user_code)
    awaitOthers(world, group)
  })
}

/**
 * Expects a group that is still filling. With a size of 3, the third member makes it full, and the
 * members who came with an order have theirs moved to shipping; people of the sample world have
 * none.
 */
function add(world: World, group: Group, person: string, order?: number) {
  group.members.push({ person, order })
  if (group.members.length < group.size) return
  group.state = 'full'
  for (const member of group.members) if (member.order) move(world, orderBy(world, member.order), 'to ship')
}

function fail(world: World, group: Group) {
  // Set before the money goes back: the 'refunded' hook below looks for groups that are filling,
  // so it leaves these members listed.
  group.state = 'failed'
  for (const { order } of group.members) if (order) refundAll(world, orderBy(world, order), '拼团未成功')
}

/** The last place may have gone while the order was being paid: then the buyer opens a group of their own. */
when('filling', (world, order) => {
  const activity = order.activity!
  // No group in the order, or one that is no longer filling, leads to a new group with this buyer
  // as its first member.
  const wanted = groups(world).find(({ id, state }) => id === activity.group && state === 'filling')
  if (wanted) return add(world, wanted, order.buyer, order.id)
  const group: Group = {
    id: nextId(world),
    campaign: activity.id,
    members: [{ person: order.buyer, order: order.id }],
    state: 'filling',
    size: groupSize(campaignBy(world, 4, activity.id)),
    ends_at: world.now() + 24 * hour,
  }
  // The order may still name the group it missed, so it has to be pointed to the one it is really
  // in.
  activity.group = group.id
  groups(world).push(group)
  begin(world, group)
  awaitOthers(world, group)
})

/** Who takes their money back leaves the group. */
when('refunded', (world, order) => {
  if (order.activity?.kind !== 4) return
  // Found by the order and not by the person. Groups that are full or failed keep their members,
  // so that their page still shows who took part.
  const group = groups(world).find(
    ({ members, state }) => state === 'filling' && members.some((member) => member.order === order.id),
  )
  if (!group) return
  group.members = group.members.filter((member) => member.order !== order.id)
  // An empty group has nobody to wait for. As failed it drops out of the open groups, and its
  // timers find nothing left to do.
  if (!group.members.length) group.state = 'failed'
})

const isIn = ({ members }: Group, person: string) => members.some((member) => member.person === person)
const stockLeft = (world: World, campaign: Campaign) => Math.max(0, campaign.stock - ordered(world, campaign))

sellBy(
  4,
  (world, { id, group: joined }, { price }, buyer) => {
    const campaign = campaignBy(world, 4, id)
    if (joined) {
      const group = groupBy(world, joined)
      if (group.state !== 'filling')
        throw deny(group.state === 'full' ? '该团已满员，您可以自己开团' : '该团已结束，您可以自己开团')
      if (isIn(group, buyer)) throw deny('您已在该团中')
    }
    // The price follows the chosen sku, and quotaOf refuses by itself when nothing is left: with 5
    // allowed and 3 already ordered, most is 2.
    return { price: priceIn(campaign, price), stock: stockLeft(world, campaign), most: quotaOf(world, campaign, buyer) }
  },
  (world, id) => goodsOf(world, 4, id),
)

describeActivity(4, (_, { id }, { price }) => ({ activeSku: { active_price: yuan(price), product_group_id: id } }))

describeCard(8, (world, id) => {
  const campaign = campaignBy(world, 4, id)
  const { name, pictures } = productBy(world, campaign.product)
  const price = yuan(lowestPrice(world, campaign))
  return { productGroup: { product_group_id: campaign.id, product: { image: pictures[0]!, price, store_name: name } } }
})

const states = { filling: 0, full: 10, failed: -1 } as const
/** Those who bought before the world began count too. */
export const soldOf = (world: World, campaign: Campaign) =>
  12 + Math.floor(chance(`${campaign.id} sold`) * 300) + ordered(world, campaign)

const goods = ({ world, viewer }: Call, campaign: Campaign) =>
  activityGoods(world, productBy(world, campaign.product), viewer?.user_code, {
    // Each sku gets its own price from the campaign's part: at 0.65, one of 50 sells for 32 and
    // one of 20 for 13.9.
    price: ({ price }) => priceIn(campaign, price),
    left: stockLeft(world, campaign),
  })

export default operations({
  'GET store/product/group/lst': answer<typeof getGroupBuyListApi>(({ world, data }) => {
    const fits = campaignsOf(world, 4).filter(({ product }) =>
      liesIn(productBy(world, product), Number(data.store_category_id || -1)),
    )
    return mallPaged(fits, data, (campaign) => {
      const { name, pictures, unit } = productBy(world, campaign.product)
      return {
        product_group_id: campaign.id,
        price: yuan(lowestPrice(world, campaign)),
        buying_count_num: groupSize(campaign),
        sales: soldOf(world, campaign),
        product: { image: pictures[0]!, store_name: name, unit_name: unit },
      }
    })
  }),
  'GET product/spu/active/category/:kind': answer<typeof getActivityCategoriesApi>(({ world, params }) => {
    // The cast just satisfies the types, as the route takes other kinds too. A number that is no
    // kind matches no campaign and gives an empty list.
    const products = campaignsOf(world, Number(params.kind) as 4).map(({ product }) => productBy(world, product))
    return tree
      .filter(({ store_category_id: id }) => products.some((product) => liesIn(product, id)))
      .map(({ store_category_id, cate_name }) => ({ store_category_id, cate_name }))
  }),
  'GET store/product/group/count': answer<typeof getGroupBuyCountApi>(({ world, data }) => {
    const people = passersBy(world)
    return {
      count: campaignsOf(world, 4).reduce((sum, campaign) => sum + soldOf(world, campaign), 0),
      list: people.slice(0, Number(data.limit || 10)).map(({ avatar }) => ({ avatar })),
    }
  }),
  'GET store/product/group/detail/:id': answer<typeof getGroupBuyDetailApi>((call) => {
    const { world, params, viewer } = call
    const campaign = campaignBy(world, 4, params.id)
    const product = goods(call, campaign)
    // Groups the viewer is already in are left out, as the quote would refuse to let them join
    // again.
    const open = groups(world).filter(
      (group) => group.campaign === campaign.id && group.state === 'filling' && !isIn(group, viewer?.user_code ?? ''),
    )
    return {
      product_group_id: campaign.id,
      product,
      price: yuan(lowestPrice(world, campaign)),
      stock: stockLeft(world, campaign),
      sales: soldOf(world, campaign),
      buying_count_num: groupSize(campaign),
      once_pay_count: campaign.most,
      self_count: campaign.most,
      pay_count: campaign.most,
      groupBuying: open.map(({ id, members, size, ends_at }) => ({
        group_buying_id: id,
        initiator: userOf(world, members[0]!.person),
        buying_count_num: size,
        yet_buying_num: members.length,
        end_time: Math.floor(ends_at / 1000),
      })),
      successUser: Array.from({ length: 6 }, (_, n) => ({
        nickname: pick(passersBy(world), `${campaign.id} done ${n}`).nickname,
      })),
      delivery_way: product.delivery_way,
    }
  }),
  'GET store/product/group/get/:id': answer<typeof getGroupBuyStatusApi>((call) => {
    const { world, me, params } = call
    const group = groupBy(world, params.id)
    // Undefined for somebody who just looks at the group; then create_status is 0 and no order is
    // named.
    const own = group.members.find(({ person }) => person === me.user_code)
    const campaign = campaignBy(world, 4, group.campaign)
    return {
      product: {
        ...goods(call, campaign),
        price: yuan(lowestPrice(world, campaign)),
        ot_price: yuan(priceOf(productBy(world, campaign.product))),
      },
      status: states[group.state],
      create_status: own ? 1 : 0,
      buying_count_num: group.size,
      yet_buying_num: group.members.length,
      end_time: Math.floor(group.ends_at / 1000),
      groupUser: group.members.map(({ person }) => userOf(world, person)),
      self: own?.order ? { order_id: own.order } : undefined,
      product_group_id: campaign.id,
      group_buying_id: group.id,
    }
  }),
  'POST store/product/group/cancel': answer<typeof cancelGroupBuyApi>(({ world, me, data }) => {
    const group = groupBy(world, data.group_buying_id)
    // The first member counts as the opener. If the one who opened the group has taken their money
    // back, the next in line holds that place.
    if (group.members[0]?.person !== me.user_code) throw deny('只有团长可以取消开团')
    if (group.state !== 'filling') throw deny('拼团已结束，不能取消')
    // Pays back the orders of all members, not just the opener's.
    fail(world, group)
    return saying('取消成功，款项将原路退回')
  }),
})
