// What the staff of a store answer as long as nobody logs in to do it.
import { pick, timeText, type World } from '../../core/world'
import { priceOf, stockOf } from '../../trade/products'
import { goodsBehind } from '../../trade/quotes'
import { orderBy, productBy, refundBy, storeBy, trade, type Order, type RefundState, type Stage } from '../../trade/records'
import { serviceGreetings } from '../../world/texts'
import type { Said, Talk } from './talks'

const aboutOrder: Record<Stage, string> = {
  'unpaid': '这笔订单还没有付款，付款后我们马上安排。', 'filling': '这笔拼团还差人，成团后就发货，没拼成会原路退款。', 'balance due': '定金已经收到，记得在尾款时间内付清尾款哦。',
  'to ship': '订单已经付款，正在打包，48小时内发出。', 'on its way': '包裹已经在路上了，在订单里点“查看物流”能看到走到哪里。',
  'received': '看到您已经收到货了，用得还满意吗？有问题随时找我。', 'finished': '这笔订单已经完成了，有什么需要我处理的吗？',
  'closed': '这笔订单没有付款，已经关闭了。需要的话可以重新下单。', 'refunded': '这笔订单已经全部退款，钱会原路退回。', 'lapsed': '尾款时间已经过了，这笔预售订单关闭了。',
}

const aboutRefund: Record<RefundState, string> = {
  'under review': '退款申请收到了，我们今天内审核好。', 'send back': '申请已经通过，请把商品寄回，并在售后单里填上快递单号。',
  'on its way back': '寄回的包裹在路上，我们一收到就退款。', 'paid': '退款已经原路退回，请留意到账。',
  'refused': '这笔申请没有通过，原因写在售后单里。如果有新的照片，可以发给我再看看。', 'withdrawn': '这笔申请您已经撤回了，需要的话可以重新提交。',
}

/** The buyer's last order in this store. */
const lastOrder = (world: World, { store, buyer }: Talk): Order | undefined =>
  trade(world).orders.filter((order) => order.buyer === buyer && (!store || order.store === store)).at(-1)

const topics: [RegExp, (world: World, talk: Talk) => string][] = [
  [/发货|物流|快递|到哪|多久到|什么时候到/, (world, talk) => {
    const order = lastOrder(world, talk)
    return order ? `查到您${timeText(order.history[0]!.at).slice(5, 10)}的订单：${aboutOrder[order.stage]}` : '付款后48小时内发货，一般两到三天送到。'
  }],
  [/退|换|售后/, () => '收到货七天内都可以退换。在订单详情里点“申请退款”，我们当天审核。'],
  [/优惠|便宜|券|打折|活动/, () => '店铺首页有优惠券可以领，下单时会自动用上最划算的一张。'],
  [/营业|几点|地址|在哪|自提/, (world, { store }) => {
    if (!store) return '平台客服每天9:00-21:00在线。'
    const { address, hours } = storeBy(world, store)
    return `我们在${address}，营业时间${hours}，欢迎过来。`
  }],
  [/尺码|大小|规格|颜色|有货|现货|库存/, () => '把想要的商品发给我，我帮您查库存和规格。'],
  [/谢|好的|知道了|明白/, () => '不客气，有需要随时找我。'],
]

export function answerTo(world: World, talk: Talk, { kind, content }: Said) {
  if (kind === 100) return undefined
  if (kind === 4) {
    const product = productBy(world, goodsBehind(world, { kind: 1, id: Number(content) }))
    const stock = stockOf(product)
    return stock ? `这款现在${priceOf(product)}元，还有${stock}${product.unit}现货，今天下单，48小时内发出。` : '这款暂时缺货，在商品页点“到货通知”，一到货就告诉您。'
  }
  if (kind === 5) return aboutOrder[orderBy(world, content).stage]
  if (kind === 6) return aboutRefund[refundBy(world, content).state]
  if (kind === 3) return '图片收到了，我看一下，请稍等。'
  if (kind === 2) return '我在的，有什么可以帮您？'
  if (kind > 6) return '这个活动正在进行，数量有限，喜欢就早点下单。'
  const topic = topics.find(([words]) => words.test(content))
  if (topic) return topic[1](world, talk)
  return talk.said.length < 2 || /你好|您好|在吗/.test(content) ? '您好，在的。有什么可以帮您？' : pick(serviceGreetings, `${content}${talk.said.length}`)
}
