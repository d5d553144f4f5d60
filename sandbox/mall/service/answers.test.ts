/*
 * Puts one question per case to the ready answers and matches the reply against a pattern;
 * undefined means that no reply may come. All cases share one world, but each passes a copy of the
 * talk that holds only its own question.
 */
import { expect, test } from 'vitest'
import { createWorld } from '../../core/world'
import '../../trade/history'
import { trade } from '../../trade/records'
import { buyer } from '../../world/people'
import { answerTo } from './answers'
import { talkOf } from './talks'

const world = createWorld()
/**
 * A store where the buyer has certainly ordered, so that questions about delivery find an order.
 */
const bought = trade(world).orders.findLast((order) => order.buyer === buyer.user_code)!.store

test.each<[store: number, asked: string, answer: RegExp | undefined]>([
  [1, '扫把还有灰色吗？', /^软毛扫把簸箕现在[\d.]+元，颜色有/],
  [10, '墨绿色 42 码现在下单，周日前能到吗？', /^付款后48小时内发货/],
  [10, '几点关门？', /营业时间/],
  [bought, '下单九天了，怎么还没发货？', /^查到您.*的订单/],
  [bought, '地址写错了，还没发货吧，请帮我改', /改不了地址/],
  // Whoever logs in for a store answers the rest; the others name who knows.
  [1, '能不能刻字？', undefined],
  [3, '能不能刻字？', /电话/],
])('store %i is asked "%s"', (store, content, answer) => {
  const said = { id: 1, side: 'buyer' as const, from: buyer.user_code, kind: 1 as const, content, at: world.now() }
  const text = answerTo(world, { ...talkOf(world, store, buyer.user_code), said: [said] }, said)
  if (answer) expect(text).toMatch(answer)
  else expect(text).toBeUndefined()
})
