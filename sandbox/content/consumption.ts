// What people have paid for at the content server, by kind.
import type { userCenterApi } from '@/api/content/user'
import { answer, operations, paged, type Call } from '../core/server'
import { counter, dateText, day, drop, slice, timeText, type World } from '../core/world'
import { buyer, idOf } from '../world/people'
import { picture } from '../world/pictures'

/** By the number that asks for it; 0 is everything. */
const kinds = ['', 'paid_chat_reply', 'member', 'suzerain', 'experience'] as const
/**
 * Derived from the list, so a kind added there must also get a picture in `things`, or the types
 * no longer fit.
 */
type Kind = (typeof kinds)[number]
const things: Record<Kind, string> = {
  '': 'receipt',
  paid_chat_reply: 'incoming-envelope',
  member: 'crown',
  suzerain: 'triangular-flag',
  experience: 'sports-medal',
}

/**
 * Sample purchases and those noted by `notePurchase` share this shape. The subject of the order
 * isn't kept, only the kind and remark that follow from it.
 */
interface Purchase {
  id: number
  buyer: string
  kind: Kind
  title: string
  amount: number
  at: number
  remark: string
}

/** What people sell of themselves is paid once. */
const forGood = { paid_chat_reply: '一次付费，永久畅聊', paid_view_mobile: '一次付费，永久查看' }

/**
 * The fifth part is the subject, in the form that orders use, such as "paid_chat_reply 12".
 * `boughtBefore` collects it, so it must match what `order/create` writes.
 */
const chat = (seller: string) =>
  ['paid_chat_reply', `与${seller}私聊`, 1.99, forGood.paid_chat_reply, `paid_chat_reply ${idOf(seller)}`] as const
/**
 * Listed under the same kind as a chat, while the subject keeps the two apart: paying for one
 * doesn't count as having paid for the other.
 */
const contact = (seller: string) =>
  ['paid_chat_reply', `${seller}的联系方式`, 9.9, forGood.paid_view_mobile, `paid_view_mobile ${idOf(seller)}`] as const
/**
 * It has no subject, so it shows up in the list of purchases but not in `boughtBefore`.
 */
const quarter = ['member', '季度会员', 58, '有效期 90 天，到期不自动续费'] as const

/** The newest first. One membership begins where the last has ended. */
const samples: [
  daysAgo: number,
  what: readonly [kind: Kind, title: string, amount: number, remark: string, subject?: string],
][] = [
  [1, quarter],
  [2.4, chat('程屿')],
  [9.2, contact('程屿')],
  [16.7, chat('沈知夏')],
  [31.1, ['suzerain', '龙华区领地', 199, '领地公告板已开通']],
  [33.3, ['experience', '龙华区体验官', 99, '每月可申请三次新品体验']],
  [47.2, chat('梁老师')],
  [62.9, contact('沈知夏')],
  [91, quarter],
  [97.3, chat('江晚')],
  [118.2, chat('黄小厨')],
  [121, ['member', '月度会员', 25, '有效期 30 天，到期不自动续费']],
  [133.1, contact('黄小厨')],
  [150.4, chat('豆豆妈')],
]

/** What the buyer has bought of others before, by the subjects of such orders. */
export const boughtBefore = new Set(samples.flatMap(([, [, , , , subject]]) => subject ?? []))

/**
 * Ids count down while the index goes up: of the 14 samples the newest gets 14 and the oldest 1.
 */
const purchases = slice((world): Purchase[] =>
  samples.map(([daysAgo, [kind, title, amount, remark]], at) => ({
    id: samples.length - at,
    buyer: buyer.user_code,
    kind,
    title,
    amount,
    remark,
    at: world.now() - daysAgo * day,
  })),
)

const nextId = counter(() => samples.length)

/** Subjects of orders say what was sold: "paid_view_mobile 12", "member 2". */
function kindOf(subject: string): Kind {
  // Has to catch "paid_view_mobile 12" too, which starts with none of the names in `kinds`.
  if (/^paid_/.test(subject)) return 'paid_chat_reply'
  if (/landlord|territory/.test(subject)) return 'suzerain'
  // The empty kind is skipped because every text starts with an empty one. "member 2" gives
  // `member`; a subject that fits nothing gets the empty kind and is listed only when everything
  // is asked for.
  return kinds.find((kind) => kind && subject.startsWith(kind)) ?? ''
}

/**
 * Called when an order is paid. The first word of the subject picks the remark, and subjects
 * without one in `forGood` get an empty remark.
 */
export function notePurchase(
  world: World,
  { subject, ...sale }: { subject: string; buyer: string; title: string; amount: number },
) {
  purchases(world).unshift({
    ...sale,
    id: nextId(world),
    kind: kindOf(subject),
    at: world.now(),
    remark: forGood[subject.split(' ')[0] as keyof typeof forGood] ?? '',
  })
}

/**
 * A missing kind, like the empty one, lets all purchases of this person through.
 */
const own = ({ world, me }: Call, kind: unknown) =>
  purchases(world).filter((one) => one.buyer === me.user_code && (!kind || one.kind === kind))

export default operations({
  'GET order/list': answer<typeof userCenterApi.orderListApi>((call) =>
    paged(own(call, kinds[Number(call.data.type)]), call.data, ({ id, kind, amount, at, title, remark }) => ({
      id,
      title,
      remark,
      avatar: picture(`signs/${things[kind]}.svg`),
      order_no: `Q${dateText(at).replace(/\D/g, '')}${1000 + id}`,
      pay_price: amount.toFixed(2),
      pay_time: timeText(at),
    })),
  ),
  'DELETE order/batchDel': answer<typeof userCenterApi.orderBatchDelApi>((call) => {
    const { ids = [], select_all, order_type } = call.data
    // Takes a single id as well as a list, and compares as text.
    const wanted = [ids].flat().map(String)
    // The choice starts from the person's own purchases, so ids of other people have no effect,
    // even with `select_all`.
    const gone = own(call, order_type).filter(({ id }) => Number(select_all) === 1 || wanted.includes(String(id)))
    drop(purchases(call.world), ...gone)
  }),
})
