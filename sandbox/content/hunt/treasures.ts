// What sponsors have to give away, and what players have won: both sides look at treasures, and meet where one is redeemed.
import type { huntApi } from '@/api/earning/hunt'
import type { Treasure as SentTreasure, TreasureType, WinTreasure } from '@/api/earning/hunt-records'
import { cents } from '../../core/amounts'
import { answer, operations, paged, refuse, saying, type Call } from '../../core/server'
import { timeText, type World } from '../../core/world'
import { storeBy, trade } from '../../trade/records'
import { serves } from '../../trade/rights'
import { personBy } from '../../world/people'
import { createOrder } from '../earning-orders'
import { originOf, prizeToRedeem, redeem, statusOf } from './prizes'
import { activityBy, findBy, hunt, huntId, placementBy, treasureBy, type Find, type Treasure } from './records'

/** How long reviewers take. */
export const reviewTime = 10_000

const names: Record<TreasureType, string> = { coupon: '优惠券', voucher: '抵扣券', entity: '实物', red_packet: '红包' }
const reviews = ['waiting', 'approved', 'refused'] as const

/** Stores that somebody may sponsor for. */
export const storesOf = ({ world, me }: Call) => trade(world).stores.filter((store) => serves(store, me.user_code))

export function ownTreasure({ world, me, data }: Call, id: unknown = data.id) {
  const treasure = treasureBy(world, id)
  if (treasure.owner !== me.user_code || treasure.deleted) throw refuse(500, '宝藏不存在')
  return treasure
}

const asSent = ({
  id,
  cate,
  type,
  name,
  describe,
  remark,
  price,
  amount,
  stock,
  discount,
  review,
  refusal,
  created_at,
}: Treasure): SentTreasure => ({
  id,
  cate,
  type,
  name,
  describe,
  remark,
  unit_price: String(price),
  amount,
  stock,
  discount: type === 'coupon' ? discount : [],
  status: reviews.indexOf(review) as SentTreasure['status'],
  reason: refusal,
  created_at: timeText(created_at),
})

/** For a phone to scan. */
export const codePicture = ({ http }: Call, text: string) =>
  `${new URL(http.req.url).origin}/sandbox/qr?text=${encodeURIComponent(text)}`

function pieces(value: unknown) {
  const number = Number(value)
  if (!Number.isInteger(number) || number < 1) throw refuse(500, '数量必须是大于 0 的整数')
  return number
}

/** Red packets hold real money, so they are there once it has been paid. */
function payFor(call: Call, { id, type, name, price }: Treasure, number: number, then: () => void) {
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

function written({ world, me, data }: Call): Treasure {
  const { type, cate, name = '', describe = '', remark = '', discount } = data
  const price = Number(data.unit_price)
  if (!(type in names)) throw refuse(500, '请选择宝藏类型')
  if (!String(name).trim()) throw refuse(500, '请填写名称')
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

/** Who gives a prize, as its player sees it. */
function giverOf(world: World, find: Find): Pick<WinTreasure, 'type' | 'win_treasure_sponsor' | 'game'> {
  const { store, activity } = originOf(world, find)
  const { name } = activityBy(world, activity)
  const shop = () => {
    const { name: mer_name, address: mer_address, longitude: long, latitude: lat } = storeBy(world, store)
    return { mer_name, mer_address, long, lat }
  }
  if ('game' in find.source) return { type: 'game', game: { merchant: shop(), activity: { name } } }
  if (store)
    return { type: 'treasure', win_treasure_sponsor: { cate: 'merchant', merchant: shop(), activity: { name } } }
  return {
    type: 'treasure',
    win_treasure_sponsor: {
      cate: 'personal',
      user: playerOf(world, placementBy(world, find.source.placement).sponsor),
      activity: { name },
    },
  }
}

export function playerOf(world: World, user_code: string) {
  const { nickname = '已注销用户', avatar = '' } = personBy(world, 'user_code', user_code) ?? {}
  return { user_name: nickname, avatar }
}

function prizeAsSent(world: World, find: Find): WinTreasure {
  const { type, name, price } = treasureBy(world, find.treasure)
  return {
    id: find.id,
    ...giverOf(world, find),
    win_treasure_type: type,
    treasure: { name, unit_price: String(price) },
    status: statusOf(world, find),
    created_at: timeText(find.found_at),
    write_off_at: timeText(find.redeemed?.at),
    failure_at: timeText(find.until),
  }
}

export default operations({
  // Players
  'GET hunt/treasure/myList': answer<typeof huntApi.treasureMyListApi>(({ world, me, data }) => {
    const { status = '' } = data
    const own = hunt(world).finds.filter(
      (find) => find.player === me.user_code && (status === '' || statusOf(world, find) === Number(status)),
    )
    const { items, pageInfo } = paged(own, data)
    return { items: items.map((find) => prizeAsSent(world, find)), pageInfo }
  }),
  'GET hunt/treasure/getQrCode': answer<typeof huntApi.getQrCodeApi>((call) => {
    const { world, me, data } = call
    const find = findBy(world, data.id)
    if (find.player !== me.user_code) throw refuse(500, '宝藏不存在')
    return { ...prizeAsSent(world, find), qrcode_url: codePicture(call, `bzhx:${find.code}`) }
  }),
  'GET hunt/treasure/getChargeOffInfo': answer<typeof huntApi.getChargeOffInfoApi>(({ world, me, data }) => {
    const find = prizeToRedeem(world, me, data.verify_code)
    return { ...prizeAsSent(world, find), user: playerOf(world, find.player) }
  }),
  'POST hunt/treasure/chargeOff': answer<typeof huntApi.chargeOffApi>(({ world, me, data }) => {
    redeem(world, me, data.verify_code)
  }),

  // Sponsors
  'GET hunt/treasure/getTreasureType': answer<typeof huntApi.getTreasureTypesApi>(() =>
    Object.entries(names).map(([type, name]) => ({ type: type as TreasureType, name })),
  ),
  'GET hunt/treasure/list': answer<typeof huntApi.listApi>(({ world, me, data }) => {
    const { status = '' } = data
    const own = hunt(world).treasures.filter(
      ({ owner, deleted, review }) =>
        owner === me.user_code && !deleted && (status === '' || review === reviews[Number(status)]),
    )
    return paged(own.sort((a, b) => b.created_at - a.created_at).map(asSent), data)
  }),
  'GET hunt/treasure/details': answer<typeof huntApi.detailApi>((call) => asSent(ownTreasure(call))),
  'POST hunt/treasure/addTreasure': answer<typeof huntApi.addTreasureApi>((call) => {
    const { world } = call
    const treasure = written(call)
    if (treasure.type !== 'red_packet' && !storesOf(call).length) throw refuse(500, '个人仅支持发布红包宝藏')
    return payFor(call, treasure, treasure.amount, () => {
      hunt(world).treasures.push(treasure)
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
      treasure.stock += more
      treasure.amount += more
    })
  }),
  'DELETE hunt/treasure/del': answer<typeof huntApi.delTreasureSetApi>((call) => {
    const treasure = ownTreasure(call)
    if (treasure.review === 'approved' && treasure.stock) throw refuse(500, '宝藏未发放完，不可删除')
    treasure.deleted = true
    return saying('删除成功')
  }),
})
