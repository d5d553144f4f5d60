// Red packets as the app sees them: to send, to open, and the lists of both.
import type { packetApi, DrawnPacket, PacketKind, SentPacket } from '@/api/earning/packet'
import type { ReceiveRange } from '@/api/earning/shared'
import { answer, operations, paged, refuse, type Call, type Fields } from '../../core/server'
import { timeText } from '../../core/world'
import { priceOf } from '../../trade/products'
import { trade } from '../../trade/records'
import { serves } from '../../trade/rights'
import { personBy, type Person } from '../../world/people'
import { pointIn } from '../../world/places'
import { createOrder } from '../earning-orders'
import { coinsOf, giveCoins, openingCoins } from './coins'
import {
  describe,
  draw,
  leastPrices,
  leastRain,
  leftIn,
  nextId,
  packets,
  publish,
  published,
  rewardCoins,
  shareOf,
  type Packet,
} from './packets'
import { hasRole } from './roles'
import { personAsSent } from './tasks/as-sent'

/**
 * Only published packets are searched, so one still waiting for payment counts as missing. Ids are
 * compared as strings because the request may carry text where the packet has a number. Other
 * callers can pass an id that is not in rpk_id.
 */
export function packetOf(call: Call, id: unknown = call.data.rpk_id) {
  const packet = published(call.world).find((one) => String(one.id) === String(id))
  if (!packet) throw refuse(500, '红包不存在')
  return packet
}

/**
 * The part that the detail and both lists have in common; a field added here shows up in all
 * three.
 */
const rowOf = ({ id, kind, text, pictures }: Packet) => ({
  rpk_id: id,
  type: kind,
  content: text,
  image_urls: pictures,
})

// Sending

const ages = ['18-23', '24-30', '31-40', '41-50', '50+'] as const

/** Who may open it. Conditions that everybody meets are left out. */
function ruleOf({ gender, range_type, range_value, age }: Fields): ReceiveRange {
  // Form values may be text, so '1' and 1 both match. Anything outside the list, such as 0, finds
  // nothing and the condition is dropped instead of refused. A range also needs its value, or it
  // is dropped too.
  const sex = ([1, 2] as const).find((one) => one === Number(gender))
  const range = ([1, 2, 3] as const).find((one) => one === Number(range_type))
  const band = ages.find((one) => one === age)
  return {
    ...(sex && { gender: sex }),
    ...(range && range_value && { range_type: range, range_value: String(range_value) }),
    ...(band && { age: band }),
  }
}

/** Product pages are either HTML or an album. */
function textOf(content: unknown) {
  if (typeof content === 'string') return content
  // Spreading a missing content gives an empty object, so the defaults apply. A title A with one
  // image x becomes '<p>A</p><img src="x">'. With neither, the result is empty and create uses
  // describe(product) instead.
  const { title = '', image = [] } = { ...(content as { title?: string; image?: string[] }) }
  return [title && `<p>${title}</p>`, ...image.map((one) => `<img src="${one}">`)].join('')
}

/** Of a shop that the sender works for. */
function carried({ world, me, data }: Call) {
  const { products, stores } = trade(world)
  const product = products.find(({ id }) => String(id) === String(data.mall_product_id))
  const store = stores.find(({ id }) => id === product?.store)
  // An unknown product, a product without a store and a store that the sender does not serve all
  // end in the same refusal.
  if (!product || !store || !serves(store, me.user_code)) throw refuse(600102, '只能携带自己店铺的商品')
  return product
}

/**
 * price is the total for the whole packet and num the number of shares, so the minimum per share
 * is multiplied by num before they are compared. Rain has its own minimum; for the other kinds it
 * depends on whether the sender has the role.
 */
function checkPrice({ world, me }: Call, kind: PacketKind, price: number, num: number) {
  const isPrivileged = hasRole(world, me)
  if (kind === 2 && !isPrivileged) throw refuse(600101, '红包雨权益已失效')
  // Written as a negation so that NaN, which a missing or unreadable amount turns into, is refused
  // as well; price <= 0 would let it through.
  if (!(price > 0) || !Number.isInteger(num) || num < 1) throw refuse(600102, '请填写正确的金额和个数')
  if (kind === 2 && num < leastRain) throw refuse(600102, `红包雨${leastRain}个红包起发`)
  const { member_rain_price, member_price, user_price } = leastPrices
  const least = kind === 2 ? member_rain_price : isPrivileged ? member_price : user_price
  // The margin absorbs floating-point error. With a minimum of 0.1 and 3 shares the product is
  // 0.30000000000000004, and an exact comparison would turn down a price of 0.3.
  if (price >= least * num - 1e-6) return
  // If the sender's membership has just run out, that explains the low price.
  throw !isPrivileged && price >= member_price * num - 1e-6
    ? refuse(600101, '发布特权已失效')
    : refuse(600102, `红包单价不能低于${least}元`)
}

const titles: Record<PacketKind, string> = { 1: '红包', 2: '红包雨', 4: '引流广告红包' }

function create(call: Call) {
  const { world, me, data } = call
  // Any other type, a missing one included, is taken as an ordinary packet.
  const kind = ([2, 4] as const).find((one) => one === Number(data.type)) ?? 1
  const price = Number(data.price)
  const num = Number(data.num)
  checkPrice(call, kind, price, num)
  // The pictures arrive as one comma-separated text. Splitting an empty text still gives one empty
  // entry, which the filter removes. Pictures after the ninth are dropped silently.
  const pictures = String(data.image_urls ?? '')
    .split(',')
    .filter(Boolean)
    .slice(0, 9)
  const place = pointIn(data.location)
  if (!place) throw refuse(600102, '获取位置失败')
  const product = kind === 4 ? carried(call) : undefined
  // Only the product's id is kept; mountOf looks the product up again at each view, so price and
  // picture are current. The text of a packet with a product is stored whole, other texts are
  // trimmed and cut to 500 characters.
  const packet: Packet = {
    id: nextId(world),
    kind,
    sender: me.user_code,
    price,
    num,
    rule: ruleOf(data),
    pictures,
    product: product?.id,
    text: product
      ? textOf(data.content) || describe(product)
      : String(data.content ?? '')
          .trim()
          .slice(0, 500),
    link: { title: String(data.website_title ?? '').slice(0, 15), url: String(data.website_url ?? '') },
    place,
    closed: false,
    draws: [],
    likes: new Set(),
    rewards: new Set(),
  }
  // A packet with a product is exempt, because its text falls back to the product's description.
  if (kind !== 4 && !packet.text && !pictures.length) throw refuse(600102, '请填写红包内容或上传红包发布图片')
  // Stored before payment but not yet published, so packetOf and the lists, which go through
  // published, do not show it until onPaid has run.
  packets(world).unshift(packet)
  return {
    id: packet.id,
    ...createOrder(call, {
      title: titles[kind],
      amount: price,
      subject: `packet ${packet.id}`,
      onPaid: () => publish(world, packet),
    }),
  }
}

// Opening

function statusFor({ world }: Call, { draws }: Packet, { user_code }: Person) {
  // Having opened it comes first, so somebody who spent their last coins on this packet still sees
  // it as opened. After that 2 means too few coins and 0 enough. The packet's rule is not weighed
  // here; the app gets it as draw_rule.
  if (draws.some(({ person }) => person === user_code)) return 1
  return coinsOf(world, user_code) < openingCoins ? 2 : 0
}

/**
 * Gives undefined for a packet without a product and for a product no longer listed. A listed one
 * must have at least one picture and one sku; the old price shown is the highest among its skus.
 */
function mountOf({ world }: Call, { product: id }: Packet) {
  const product = trade(world).products.find((one) => one.id === id)
  return (
    product && {
      product_id: product.id,
      image: product.pictures[0]!,
      store_name: product.name,
      price: priceOf(product).toFixed(2),
      ot_price: Math.max(...product.skus.map(({ original_price }) => original_price)).toFixed(2),
    }
  )
}

export default operations({
  'POST hongbao/create': answer<typeof packetApi.createApi>(create),
  'GET hongbao/detail': answer<typeof packetApi.packetDetailApi>((call) => {
    const { me } = call
    const packet = packetOf(call)
    const { id: user_id, nickname, avatar } = personAsSent(call.world, packet.sender)
    return {
      ...rowOf(packet),
      user: { user_id, nickname, user_name: nickname, avatar },
      pay_time: timeText(packet.published!),
      draw_rule: packet.rule,
      user_draw_status: statusFor(call, packet, me),
      ticket: shareOf(packet).toFixed(2),
      draw_user: packet.draws.slice(-8).map(({ person }) => ({ avatar: personAsSent(call.world, person).avatar })),
      website_title: packet.link.title,
      website_url: packet.link.url,
      mount_product: mountOf(call, packet),
      reward_gold_num: rewardCoins,
      is_like: packet.likes.has(me.user_code) ? 1 : 0,
      like_nums: packet.likes.size,
      is_reward: packet.rewards.has(me.user_code),
    }
  }),
  'POST hongbao/draw': answer<typeof packetApi.drawApi>((call) => {
    // draw reports a refusal as a text and does not throw, so it has to be turned into an error
    // here or the app would take the opening as done.
    const refusal = draw(call.world, packetOf(call), call.me)
    if (refusal) throw refuse(500, refusal)
  }),
  'POST hongbao/reward': answer<typeof packetApi.rewardApi>((call) => {
    const { world, me } = call
    const { sender, rewards } = packetOf(call)
    if (sender === me.user_code) throw refuse(500, '不能打赏自己的红包')
    if (rewards.has(me.user_code)) throw refuse(500, '已打赏过该红包')
    // The giver is charged before the sender is credited. Should the charge throw, no coins appear
    // from nowhere and the person is not marked as having rewarded, so they can try again.
    giveCoins(world, me.user_code, -rewardCoins, '打赏红包')
    giveCoins(world, sender, rewardCoins, '红包被打赏')
    rewards.add(me.user_code)
  }),

  'GET hongbao/drawUsers': answer<typeof packetApi.drawUsersApi>((call) => {
    const packet = packetOf(call)
    if (packet.sender !== call.me.user_code) throw refuse(500, '只有红包主可查看')
    // reverse works in place, but on the array that map has just made, so the packet's own draws
    // keep their order.
    return packet.draws
      .map(({ person }) => personAsSent(call.world, person))
      .reverse()
      .map(({ avatar, nickname }) => ({ avatar, nickname }))
  }),
  'GET hongbao/drawList': answer<typeof packetApi.drawListApi>((call) => {
    // One pass both picks the packets this person has opened and keeps the time of opening, which
    // the sort below needs: the list goes by when they opened it, not by when it was published.
    const own = published(call.world).flatMap((packet) => {
      const drawn = packet.draws.find(({ person }) => person === call.me.user_code)
      return drawn ? [{ packet, at: drawn.at }] : []
    })
    return paged(
      own.sort((one, other) => other.at - one.at),
      call.data,
      ({ packet, at }): DrawnPacket => {
        // The amount in the row comes from shareOf, which looks at the packet alone, so whoever
        // opened the same packet sees the same amount.
        const { nickname, avatar, gender, member_level } = personAsSent(call.world, packet.sender)
        const signature = personBy(call.world, 'user_code', packet.sender)?.signature ?? ''
        return {
          ...rowOf(packet),
          nickname,
          avatar,
          gender,
          member_level,
          signature,
          vip: member_level,
          ticket: shareOf(packet).toFixed(2),
          created_at: timeText(at),
        }
      },
    )
  }),
  /** `status`: 2 there is some left, 3 it is over. */
  'GET hongbao/list': answer<typeof packetApi.distributeListApi>(({ world, me, data }) =>
    paged(
      published(world)
        .filter((packet) => packet.sender === me.user_code && leftIn(packet) > 0 === (Number(data.status) === 2))
        .map((packet): SentPacket => ({
          ...rowOf(packet),
          pay_time: timeText(packet.published!),
          num: packet.num,
          stock_num: leftIn(packet),
        })),
      data,
    ),
  ),
})
