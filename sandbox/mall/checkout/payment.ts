// How an order gets paid: each way to pay asks something else of the app.
import type {
  getOrderPayStatusApi,
  payOrderApi,
  PayResult,
  payPointsOrderApi,
  payPresellOrderApi,
} from '@/api/mall/checkout'
import type { PayType } from '@/api/mall/orders'
import { sum, yuan } from '../../core/amounts'
import { bills } from '../../core/bills'
import { answer, operations, saying, type Call } from '../../core/server'
import { seconds, timeText, type World } from '../../core/world'
import { gainsOf, payByBalance } from '../../trade/orders'
import { deny, groupBy, ordersOf, trade } from '../../trade/records'
import { ownGroup, ownOrder } from '../../trade/rights'
import { kindCodes } from '../shopping/as-sent'

/** Web cashiers, by where the app looks for their address. */
const cashiers: Record<string, (address: string) => unknown> = {
  adapayAlipay: (pay_info) => ({ expend: { pay_info } }),
  adapayWechat: (wx_h5_pay_url) => ({ expend: { wx_h5_pay_url } }),
  hfAlipay: (qr_code) => ({ qr_code }),
  joinpayAlipay: (rc_Result) => ({ rc_Result }),
  yiAlipay: (pay_info) => ({ pay_info }),
  sand: (cashierUrl) => ({ cashierUrl }),
  shengAlipay: (payInfo) => ({ payInfo }),
}

/** Begins the payment of the bill `mall-ID`, and says what the app has to do for it. Whatever the mall sells is paid this way. */
export function startPayment(call: Call, id: number, method: string) {
  const { world, me, http } = call
  const name = `mall-${id}`
  const bill = bills(world).get(name)
  const reply = (status: string, config?: unknown, message = '') => {
    const result: PayResult['result'] = { order_id: id, config }
    return saying<PayResult>(message, { status, result })
  }
  if (!bill || bill.state === 'cancelled') throw deny('订单已取消')
  if (bill.state === 'paid') return reply('success', undefined, '支付成功')
  if (method === 'balance') {
    payByBalance(world, me.user_code, name)
    return reply('balance', undefined, '支付成功')
  }
  bill.method = method
  if (method === 'alipay') {
    return reply(
      'alipayApp',
      String(new URLSearchParams({ out_trade_no: name, total_amount: yuan(bill.amount), subject: bill.title })),
    )
  }
  if (method === 'weixin') {
    return reply('weixinApp', {
      appid: 'wx_sandbox0001',
      partnerid: '1900000109',
      prepayid: name,
      package: 'Sign=WXPay',
      noncestr: name,
      timestamp: seconds(world),
      sign: 'sandbox',
    })
  }
  if (method.endsWith('WxLite')) {
    return saying<PayResult>('', { status: 'shengWxLite', result: { order_id: id, mini_appid: 'wx_sandbox0001' } })
  }
  const config = cashiers[method]?.(`${new URL(http.req.url).origin}/sandbox/cashier/pay/${name}`)
  if (!config) throw deny('暂不支持该支付方式')
  return reply(method, config)
}

/** Ways to pay: their numbers, and what buyers read. */
const payments: readonly [method: RegExp, number: PayType, name: string][] = [
  [/^balance$/, 0, '余额支付'],
  [/alipay/i, 5, '支付宝支付'],
  [/weixin|wx|wechat/i, 2, '微信支付'],
  [/./, 10, '收银台支付'],
  // Nobody has tried to pay yet.
  [/^$/, -1, '--'],
]

/** How the bill `mall-ID` is paid. */
export function paymentOf(world: World, id: number) {
  const { method = '', state } = bills(world).get(`mall-${id}`) ?? {}
  const [, pay_type, name] = payments.find(([known]) => known.test(method))!
  return { pay_type, pay_type_text: state === 'paid' ? name : '未支付' }
}

/** What a number names: a payment group, or an order whose balance is paid. */
function paidFor(call: Call) {
  const { world, params } = call
  const isGroup = trade(world).groups.some(({ id }) => id === Number(params.id))
  return isGroup ? ordersOf(world, ownGroup(call)) : [ownOrder(call)]
}

export default operations({
  'POST order/pay/:id': answer<typeof payOrderApi>((call) =>
    startPayment(call, ownGroup(call).id, String(call.data.type)),
  ),
  'POST order/points/pay/:id': answer<typeof payPointsOrderApi>((call) =>
    startPayment(call, ownGroup(call).id, String(call.data.type)),
  ),
  'POST presell/pay/:id': answer<typeof payPresellOrderApi>((call) => {
    const { id, stage, balance } = ownOrder(call)
    if (stage !== 'balance due' || !balance) throw deny('订单无需支付尾款')
    if (balance.from > call.world.now()) throw deny('尾款支付还未开始')
    return startPayment(call, id, String(call.data.type))
  }),
  'GET order/status/:id': answer<typeof getOrderPayStatusApi>((call) => {
    const orders = paidFor(call)
    const [first] = orders as [(typeof orders)[number]]
    const bill = bills(call.world).get(`mall-${call.params.id}`)
    if (!bill) throw deny('没有这笔支付')
    return {
      paid: bill.state === 'paid' ? 1 : 0,
      pay_type: paymentOf(call.world, Number(call.params.id)).pay_type,
      pay_price: yuan(bill.amount),
      create_time: timeText(first.history[0]!.at),
      group_order_sn: groupBy(call.world, first.group).sn,
      integral: orders.reduce((all, { points }) => all + points, 0),
      give_integral: sum(orders.map((order) => gainsOf(call.world, order).points)),
      give_coupon: [],
      activity_type: first.activity?.kind ?? 0,
      activity_id: first.activity?.group ?? first.activity?.id ?? 0,
      orderList: orders.map(({ id, kind }) => ({
        order_id: id,
        is_virtual: kindCodes[kind],
      })),
    }
  }),
})
