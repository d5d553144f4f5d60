// Talks that the people of the sample world have had with stores about what they bought there.
import { between, chance, minute, type World } from '../../core/world'
import { trade, type Order } from '../../trade/records'
import { buyer } from '../../world/people'
import { serviceTalks } from '../../world/texts'
import { nextId, staffOf, type Said, type Talk } from './talks'

/**
 * Who speaks, and what: plain words, a card or an emoji. Which order or goods a card shows is
 * decided later, in written.
 */
type Line = ['buyer' | 'staff', string | { card: 'order' | 'goods' } | { emoji: string }]

/**
 * talkAbout picks from these with a fixed 4, both in drawing the first script and in going round.
 * Another script is only used in full once both numbers are changed.
 */
const scripts: Line[][] = [
  [
    ['buyer', { card: 'order' }],
    ['buyer', '你好，这单能放门口吗？'],
    ['staff', '可以的，已经给快递员备注了“放门口”。'],
    ['buyer', '谢谢，太贴心了'],
    ['staff', '不客气，收到有任何问题随时找我。'],
  ],
  [
    ['buyer', { card: 'goods' }],
    ['buyer', '这个和上次买的是同一批吗？'],
    ['staff', '是新到的一批，日期更新鲜，规格没有变。'],
    ['buyer', '那我再拍一份'],
    ['staff', '好的，下单后今天就给您发。'],
    ['buyer', { emoji: 'em-tlj-9' }],
  ],
  [
    ['buyer', '请问可以开发票吗？'],
    ['staff', '可以，在订单详情里点“申请开票”，收货第二天就能在“发票管理”里看到。'],
    ['buyer', '抬头写错了能改吗'],
    ['staff', '没开出来之前都能改，您告诉我一声就行。'],
    ['buyer', '好的，知道了'],
  ],
  [
    ['buyer', '收到了，包装有点压坏'],
    ['staff', '抱歉给您添麻烦了，东西有没有受影响？'],
    ['buyer', '里面是好的'],
    ['staff', '那就好。下次我们多裹一层再发。'],
    ['buyer', '不用这么客气，谢谢'],
  ],
]

/** What stands in a message that goes with an order. */
function written(what: Line[1], { id, lines }: Order): Pick<Said, 'kind' | 'content'> {
  // Turns a line into the kinds that messages have: 1 for words, 2 for an emoji, 4 for goods and 5
  // for an order. A goods card shows the first line of the order. Numbers are written as text
  // because content is always a string.
  if (typeof what === 'string') return { kind: 1, content: what }
  if ('emoji' in what) return { kind: 2, content: what.emoji }
  return what.card === 'order' ? { kind: 5, content: String(id) } : { kind: 4, content: String(lines[0]!.product) }
}

/**
 * Expects at least one order, all of the same store and buyer, with the latest at the end.
 * sampleTalks groups them that way.
 */
function talkAbout(world: World, orders: Order[], lengthy: boolean): Talk {
  const [{ store, buyer }] = orders as [Order]
  const staff = staffOf(world, store)
  // The talk ends some hours after the last order was placed, but at least twenty minutes ago. For
  // an order placed two hours ago and a draw of five hours the end would lie in the future, so the
  // twenty minutes apply.
  const lastAt = Math.min(
    world.now() - 20 * minute,
    orders.at(-1)!.history[0]!.at + between(1, 9, `${store}${buyer}`) * 60 * minute,
  )
  // A regular has talked to the store many times.
  const parts = Array.from(
    { length: lengthy ? 9 : 1 },
    (_, n) => scripts[(Math.floor(chance(`${store}${buyer}`) * 4) + n) % 4]!,
  )
  const said = parts
    .flatMap((lines, n) =>
      lines.map(([side, what], at): Omit<Said, 'id'> => ({
        side,
        from: side === 'buyer' ? buyer : staff,
        ...written(what, orders.at(-1 - (n % orders.length))!),
        at: lastAt - (parts.length - 1 - n) * 37 * 60 * minute - (lines.length - 1 - at) * 1.3 * minute,
      })),
    )
    .map((one) => ({ ...one, id: nextId(world) }))
  const last = said.at(-1)!.id
  // Now and then somebody waits for an answer.
  const waits = chance(`${buyer}${store} waits`) < 0.3
  return { store, buyer, said, read: { buyer: last, staff: waits ? said.at(-2)!.id : last } }
}

/** What the ready buyer has asked before buying. */
const asked = (world: World): Talk[] =>
  serviceTalks.map(({ goods, lines }, n) => {
    // The goods are recognised by their picture's path. If no product has such a picture,
    // destructuring undefined throws and the sample talks can't be built.
    const { id, store } = trade(world).products.find(({ pictures }) => pictures[0]!.includes(`/${goods}`))!
    // The talks end 1, 27, 53 hours ago and so on, so they don't all fall on one moment.
    const end = world.now() - (n * 26 + 1) * 60 * minute
    // Each talk opens with the card of the goods, so the words after it needn't name them.
    const said = [
      { side: 'buyer' as const, kind: 4 as const, content: String(id) },
      ...lines.map(([isBuyer, content]) => ({
        side: isBuyer ? ('buyer' as const) : ('staff' as const),
        kind: 1 as const,
        content,
      })),
    ].map((one, at, all): Said => ({
      ...one,
      id: nextId(world),
      from: one.side === 'buyer' ? buyer.user_code : staffOf(world, store),
      at: end - (all.length - 1 - at) * 1.3 * minute,
    }))
    const last = said.at(-1)!.id
    return { store, buyer: buyer.user_code, said, read: { buyer: last, staff: last } }
  })

export function sampleTalks(world: World): Talk[] {
  const pairs = new Map<string, Order[]>()
  // Orders that involve a post station, as seller or as buyer, don't lead to talks.
  for (const order of trade(world).orders.filter(({ station, buys_for }) => !station && !buys_for)) {
    const pair = `${order.store} ${order.buyer}`
    pairs.set(pair, [...(pairs.get(pair) ?? []), order])
  }
  const first = asked(world)
  // talkOf returns the first talk of a store and a buyer. A second one for the same pair would
  // never be opened, so the questions before buying take the place of a talk about orders.
  for (const { store } of first) pairs.delete(`${store} ${buyer.user_code}`)
  const own = [...pairs.values()].filter(([order]) => order!.buyer === buyer.user_code)
  // With equal numbers the first stays. Without any orders the result is a new empty array, which
  // is none of the groups below, so nobody gets the long talk.
  const longest = own.reduce<Order[]>((most, one) => (one.length > most.length ? one : most), [])
  // The ready buyer gets a talk for every pair that is left, other buyers for about six in ten.
  // chance is given a text made from buyer and store, so each pair has a draw of its own.
  const made = [...pairs.values()]
    .filter(([order]) => order!.buyer === buyer.user_code || chance(`${order!.buyer}${order!.store} asks`) < 0.6)
    .map((orders) => talkAbout(world, orders, orders === longest))
    .concat(first)
  // The last words of one store still wait to be read.
  const unread = made.find((talk) => talk.buyer === buyer.user_code && talk.said.at(-1)!.side === 'staff')
  // Moves the buyer's mark back to the message before, which leaves exactly the staff's last one
  // unread.
  if (unread) unread.read.buyer = unread.said.at(-2)!.id
  return made
}
