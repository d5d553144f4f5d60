// What the staff of a store answer as long as nobody logs in to do it.
import { timeText, type World } from '../../core/world'
import { isRefunding } from '../../trade/orders'
import { priceOf, shelfOf, stockOf } from '../../trade/products'
import { goodsBehind } from '../../trade/quotes'
import {
  orderBy,
  productBy,
  refundBy,
  storeBy,
  trade,
  type Order,
  type Product,
  type RefundState,
  type Stage,
} from '../../trade/records'
import { passersBy } from '../../world/people'
import { staffOf, type Said, type Talk } from './talks'

/**
 * The text for "to ship" is only the ordinary case; aboutOrder looks for exceptions first.
 */
const aboutStage: Record<Stage, string> = {
  unpaid: '这笔订单还没有付款，付款后我们马上安排。',
  filling: '这笔拼团还差人，成团后就发货，没拼成会原路退款。',
  'balance due': '定金已经收到，记得在尾款时间内付清尾款哦。',
  'to ship': '订单已经付款，正在打包，48小时内发出。',
  'on its way': '包裹已经在路上了，在订单里点“查看物流”能看到走到哪里。',
  received: '看到您已经收到货了，用得还满意吗？有问题随时找我。',
  finished: '这笔订单已经完成了，有什么需要我处理的吗？',
  closed: '这笔订单没有付款，已经关闭了。需要的话可以重新下单。',
  refunded: '这笔订单已经全部退款，钱会原路退回。',
  lapsed: '尾款时间已经过了，这笔预售订单关闭了。',
}

/**
 * Only an order that waits to be shipped needs a closer look; for the others the stage says
 * enough.
 */
function aboutOrder(world: World, order: Order) {
  if (order.stage !== 'to ship') return aboutStage[order.stage]
  // Asked before the way and the kind: a buyer who wants a refund for a pickup order would
  // otherwise be told to come and fetch it.
  if (isRefunding(world, order)) return '这笔订单有退款申请，处理好以后再发货。'
  if (order.way === 'pickup') return '东西已经备好了，营业时间带上核销码来取就行。'
  if (order.kind === 'service') return '订单已经付款，我们会打电话和您约时间。'
  return aboutStage['to ship']
}

/**
 * The Record type demands a text for each state, so a new RefundState won't compile until it has
 * one here.
 */
const aboutRefund: Record<RefundState, string> = {
  'under review': '退款申请收到了，我们两天内审核好。',
  'send back': '申请已经通过，请把商品寄回，并在售后单里填上快递单号。',
  'on its way back': '寄回的包裹在路上，收到检查以后就退款，最迟七天。',
  paid: '退款已经原路退回，请留意到账。',
  refused: '这笔申请没有通过，原因写在售后单里。如果有新的照片，可以发给我再看看。',
  withdrawn: '这笔申请您已经撤回了，需要的话可以重新提交。',
}

/** The buyer's last order in this store. */
const lastOrder = (world: World, { store, buyer }: Talk): Order | undefined =>
  trade(world)
    .orders.filter((order) => order.buyer === buyer && (!store || order.store === store))
    .at(-1)

/** What there is of some goods. */
function offer({ name, specs, skus, unit }: Product) {
  // Price, choices and number all come from what is in stock. With red S sold out, two of red M
  // and one of blue M, the answer offers red and blue, size M, and three pieces.
  const there = skus.filter(({ stock }) => stock > 0)
  if (!there.length) return '这款暂时缺货，在商品页点“到货通知”，一到货就告诉您。'
  // The values of a sku stand in the order of the specs, so the same index serves both. The Set
  // names a value once even if several skus have it.
  const choices = specs.map(
    (spec, at) => `${spec.name}有${[...new Set(there.map(({ values }) => values[at]))].join('、')}，`,
  )
  return `${name.split(' ')[0]}现在${priceOf({ skus: there })}元，${choices.join('')}还有${stockOf({ skus: there })}${unit}现货，今天下单，48小时内发出。`
}

/** The goods that a question is about: two characters of their name are enough, or they were shown before. */
function meantBy(world: World, { store, said }: Talk, words: string) {
  // Looks for two neighbouring characters of the name's first word. 软毛扫把 gives 软毛, 毛扫 and 扫把, so a
  // question with just 扫把 finds it. A name of one character never matches.
  const isNamed = ([name = '']: string[]) =>
    [...name].some((char, at) => at > 0 && words.includes(name[at - 1]! + char))
  // Goods named in the question win over a card, and of several cards the latest counts. Without
  // either the result is undefined, and the caller asks which goods are meant.
  const shown = said.findLast(({ kind }) => kind === 4)
  return (
    shelfOf(world, store).find(({ name }) => isNamed(name.split(' '))) ??
    (shown && productBy(world, goodsBehind(world, { kind: 1, id: Number(shown.content) })))
  )
}

/**
 * The first pattern that fits decides, so the order matters. "地址写错了，还没发货吧，请帮我改" also contains 发货
 * and would get the answer about delivery if changing an address didn't come first. Likewise 能到
 * has to come before the colours and sizes, which a question about delivery may mention.
 */
const topics: [RegExp, (world: World, talk: Talk, words: string) => string][] = [
  [
    /地址.*[改错换]|[改错换].*地址/,
    (world, talk) =>
      lastOrder(world, talk)?.stage === 'to ship'
        ? '下单以后改不了地址。您的订单还没发出：先申请退款，再用对的地址重新下单就行。'
        : '下单以后改不了地址。包裹要是已经在路上，可以打快递公司的电话请他们改送。',
  ],
  [
    /发货|物流|快递|到哪|多久到|什么时候到|能到|几天/,
    (world, talk, words) => {
      // Who asks before buying says "现在下单", who waits "下单九天了".
      const order = /下单|拍/.test(words) && !/了|没/.test(words) ? undefined : lastOrder(world, talk)
      // The slice keeps month and day of a time that begins with a four-digit year. Somebody
      // without an order gets the general answer, even if the question sounds like waiting.
      return order
        ? `查到您${timeText(order.history[0]!.at).slice(5, 10)}的订单：${aboutOrder(world, order)}`
        : '付款后48小时内发货，一般两到三天送到。'
    },
  ],
  [/退|换|售后/, () => '收到货七天内都可以退换。在订单详情里点“申请退款”，我们两天内审核。'],
  [/优惠|便宜|券|打折|活动/, () => '店铺首页有优惠券可以领，下单时会自动用上最划算的一张。'],
  [
    /营业|[开关]门|几点|地址|在哪|自提/,
    (world, { store }) => {
      // Store 0 is the mall, which has neither an address nor hours of its own to look up here.
      if (!store) return '平台客服每天9:00-22:00在线。'
      const { address, hours } = storeBy(world, store)
      return `我们在${address}，营业时间${hours}，欢迎过来。`
    },
  ],
  [
    /尺码|\d\s*码|大小|规格|色|有货|还有.*吗|现货|库存|多少钱|价格/,
    (world, talk, words) => {
      const product = meantBy(world, talk, words)
      return product ? offer(product) : '把想要的商品发给我，我帮您查库存和规格。'
    },
  ],
  [/谢|好的|知道了|明白/, () => '不客气，有需要随时找我。'],
  [/^(你好|您好|在吗).{0,3}$/, () => '您好，在的。有什么可以帮您？'],
]

/**
 * Undefined means that nothing is said, and answerSoon then plans no message. For cards the
 * content is the number of what they show, not words.
 */
export function answerTo(world: World, talk: Talk, { kind, content }: Said) {
  // A message of kind 100 takes back an earlier one and has that one's number as its content. It
  // must be caught here, because 100 would also pass the test for kinds above 6.
  if (kind === 100) return undefined
  if (kind === 4) return offer(productBy(world, goodsBehind(world, { kind: 1, id: Number(content) })))
  if (kind === 5) return aboutOrder(world, orderBy(world, content))
  if (kind === 6) return aboutRefund[refundBy(world, content).state]
  if (kind === 3) return '图片收到了，我看一下，请稍等。'
  if (kind === 2) return '我在的，有什么可以帮您？'
  if (kind > 6) return '这个活动正在进行，数量有限，喜欢就早点下单。'
  // The other kinds have been dealt with by now, so the content is text that the patterns can
  // read.
  const topic = topics.find(([words]) => words.test(content))
  if (topic) return topic[1](world, talk, content)
  // Staff that log in themselves answer the rest.
  if (!passersBy(world).some(({ user_code }) => user_code === staffOf(world, talk.store))) return undefined
  // Reached only when a passer-by speaks for the store. Instead of guessing, the answer names the
  // phone and the hours.
  const { phone, hours } = storeBy(world, talk.store)
  return `这个我说不准，怕答错了。您打店里电话${phone}问问，${hours}都有人接。`
}
