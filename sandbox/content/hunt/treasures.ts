// What sponsors have to give away: their treasures, before they lay them out.
import type { huntApi } from '@/api/earning/hunt'
import type { Treasure as SentTreasure, TreasureType } from '@/api/earning/hunt-records'
import { cents } from '../../core/amounts'
import { answer, operations, paged, refuse, saying, type Call } from '../../core/server'
import { timeText } from '../../core/world'
import { trade } from '../../trade/records'
import { serves } from '../../trade/rights'
import { createOrder } from '../earning-orders'
import { hunt, huntId, restock, treasureBy, type Treasure } from './records'

/** How long reviewers take. */
export const reviewTime = 10_000

/**
 * The order of the keys is the order in which getTreasureType lists the types, and written checks
 * a requested type against the same keys.
 */
const names: Record<TreasureType, string> = { coupon: '优惠券', voucher: '抵扣券', entity: '实物', red_packet: '红包' }
/**
 * A review travels as its position here: waiting is 0, approved 1, refused 2. The list's filter
 * turns the number back through the same array, so reordering it would change both directions at
 * once.
 */
const reviews = ['waiting', 'approved', 'refused'] as const

/** Stores that somebody may sponsor for. */
export const storesOf = ({ world, me }: Call) => trade(world).stores.filter((store) => serves(store, me.user_code))

/**
 * Deleted treasures keep their record and only carry a flag, so the owner's actions fetch theirs
 * through here. Somebody else's treasure and a deleted one get the same refusal. The id comes from
 * the request unless the caller passes another.
 */
export function ownTreasure({ world, me, data }: Call, id: unknown = data.id) {
  const treasure = treasureBy(world, id)
  if (treasure.owner !== me.user_code || treasure.deleted) throw refuse(500, '宝藏不存在')
  return treasure
}

const asSent = ({
  owner: _,
  deleted: __,
  price,
  review,
  refusal,
  created_at,
  ...treasure
}: Treasure): SentTreasure => ({
  ...treasure,
  unit_price: String(price),
  status: reviews.indexOf(review) as SentTreasure['status'],
  reason: refusal,
  created_at: timeText(created_at),
})

/**
 * Text such as '3' becomes 3. A missing value becomes NaN and an empty one 0, and both are
 * refused, as is 2.5.
 */
function pieces(value: unknown) {
  const number = Number(value)
  if (!Number.isInteger(number) || number < 1) throw refuse(500, '数量必须是大于 0 的整数')
  return number
}

/** Red packets hold real money, so they are there once it has been paid. */
function payFor(call: Call, { id, type, name, price }: Treasure, number: number, then: () => void) {
  // For a red packet the work in `then` waits for the payment, and the caller gets the order to
  // pay. Ten packets of 5 yuan make an order of 50. Other types run `then` at once and answer with
  // an empty object.
  if (type === 'red_packet') {
    return createOrder(call, {
      title: `寻宝红包：${name}`,
      amount: cents(price * number),
      subject: `treasure ${id}`,
      onPaid: then,
    })
  }
  then()
  return {}
}

/**
 * Builds the record without storing it; addTreasure does that once payFor lets it. All checks come
 * before huntId is called, and stock starts equal to amount.
 */
function written({ world, me, data }: Call): Treasure {
  const { type, cate, name = '', describe = '', remark = '', discount } = data
  const price = Number(data.unit_price)
  if (!(type in names)) throw refuse(500, '请选择宝藏类型')
  if (!String(name).trim()) throw refuse(500, '请填写名称')
  // The range is stated positively and then negated so that NaN, from a missing or unreadable
  // price, is refused too: both comparisons are false for it.
  if (!(price >= 0.1 && price <= 5000)) throw refuse(500, '单个价值应该在0.1-5000元之间')
  const amount = pieces(data.amount)
  return {
    id: huntId(world),
    owner: me.user_code,
    cate: cate === 'merchant' ? 'merchant' : 'personal',
    type,
    name,
    describe,
    remark,
    price,
    amount,
    stock: amount,
    discount: type === 'coupon' ? discount : [],
    review: 'waiting',
    refusal: '',
    created_at: world.now(),
    deleted: false,
  }
}

export default operations({
  'GET hunt/treasure/getTreasureType': answer<typeof huntApi.getTreasureTypesApi>(() =>
    Object.entries(names).map(([type, name]) => ({ type: type as TreasureType, name })),
  ),
  'GET hunt/treasure/list': answer<typeof huntApi.listApi>(({ world, me, data }) => {
    const { status = '' } = data
    const own = hunt(world).treasures.filter(
      ({ owner, deleted, review }) =>
        owner === me.user_code && !deleted && (status === '' || review === reviews[Number(status)]),
    )
    // The filter has already made a new array, so sorting in place leaves the stored order alone.
    return paged(own.sort((a, b) => b.created_at - a.created_at).map(asSent), data)
  }),
  'GET hunt/treasure/details': answer<typeof huntApi.detailApi>((call) => asSent(ownTreasure(call))),
  'POST hunt/treasure/addTreasure': answer<typeof huntApi.addTreasureApi>((call) => {
    const { world } = call
    const treasure = written(call)
    if (treasure.type !== 'red_packet' && !storesOf(call).length) throw refuse(500, '个人仅支持发布红包宝藏')
    return payFor(call, treasure, treasure.amount, () => {
      hunt(world).treasures.push(treasure)
      // The wait starts when the treasure is recorded, which for a red packet is after payment.
      // The planned step changes the very object that was pushed, so later lists show the
      // approval.
      world.plan(world.now() + reviewTime, () => {
        treasure.review = 'approved'
      })
    })
  }),
  'POST hunt/treasure/increaseStock': answer<typeof huntApi.increaseStockApi>((call) => {
    const treasure = ownTreasure(call)
    if (treasure.review !== 'approved') throw refuse(500, '宝藏通过审核后才能增加库存')
    const more = pieces(call.data.stock)
    return payFor(call, treasure, more, () => {
      restock(call.world, treasure, more)
      // The total grows together with the restocked pieces, and for red packets neither changes
      // before the order is paid.
      treasure.amount += more
    })
  }),
  'DELETE hunt/treasure/del': answer<typeof huntApi.delTreasureSetApi>((call) => {
    const treasure = ownTreasure(call)
    // Only an approved treasure with pieces left is held back. One that is still waiting can go
    // with its full stock.
    if (treasure.review === 'approved' && treasure.stock) throw refuse(500, '宝藏未发放完，不可删除')
    treasure.deleted = true
    // The remaining number has to be read before the next line clears it, or restock would be told
    // 0.
    const { stock } = treasure
    treasure.stock = 0
    restock(call.world, treasure, stock)
    return saying('删除成功')
  }),
})
