/*
 * Follows red packets from the form to the refund, asking the operations as a chosen person and
 * reading wallets and coins straight from the sandbox's world. A packet only starts to count when
 * its bill is paid, so the helper that sends one pays it too. Time moves when a test advances the
 * clock, and that is what ends packets and returns the rest. The tables hold the cases in which
 * opening or sending is turned down, each next to one that just passes.
 */
import { expect, test } from 'vitest'
import type { RedPacket, SentPacket } from '@/api/earning/packet'
import type { HomepageInfo } from '@/api/earning/home'
import type { PagedList } from '@/api/shared'
import { askContent, freshSandbox } from '../../../tests/ask-content'
import { payBill } from '../../core/bills'
import { day } from '../../core/world'
import { balanceOf, entriesOf } from '../../trade/wallets'
import { buyer, merchant, newcomer, salesman, secondMerchant, type Person } from '../../world/people'
import { coinsOf } from './coins'

/**
 * The same spot for sending and for looking at the map. Longitude comes first.
 */
const here = { location: '114.0579,22.5431', location_area_code: '440304' }
/**
 * 6 yuan for 3 people, so each share is 2. The cases replace single fields of it.
 */
const plain = { price: '6', num: 3, type: 1, content: '面包出炉了', image_urls: '', ...here }

const sandbox = freshSandbox()
const ask = askContent(sandbox)

/**
 * Creates and pays in one go, for packets that the form accepts. The bill is found by the order's
 * id, while the packet has an id of its own.
 */
async function send(who: Person, fields: Record<string, unknown> = {}) {
  const { data } = await ask<{ id: number; order_id: number }>(who, 'POST hongbao/create', { ...plain, ...fields })
  payBill(sandbox.world, `earning-${data.order_id}`)
  return data.id
}
/**
 * Gives the message only: the one for success, or the reason why it stays shut.
 */
const open = async (who: Person, rpk_id: number) => (await ask(who, 'POST hongbao/draw', { rpk_id })).message
const coupons = ({ user_code }: Person) => balanceOf(sandbox.world, user_code, 'exchange coupons')
/**
 * The homepage keeps packets of members apart from the others; a test shouldn't depend on which
 * list holds one.
 */
const onMapOf = async (who: Person) => {
  const { data } = await ask<HomepageInfo>(who, 'GET money/homepage', { ...here, area_code: '440304' })
  return [...data.red_packet, ...data.member_red_packet].map(({ rpk_id }) => rpk_id)
}

test('a paid packet is found on the map, opened once by each, and what is left goes back to its sender', async () => {
  // Not through send, because the moment between creating and paying is what the next check needs.
  const created = await ask<{ id: number; order_id: number }>(buyer, 'POST hongbao/create', plain)
  expect(await onMapOf(merchant)).not.toContain(created.data.id)
  payBill(sandbox.world, `earning-${created.data.order_id}`)
  const rpk_id = created.data.id
  expect(await onMapOf(merchant)).toContain(rpk_id)

  // Taken before both attempts, so the difference also shows that the refused second one cost and
  // brought nothing.
  const before = { coupons: coupons(merchant), coins: coinsOf(sandbox.world, merchant.user_code) }
  expect(await open(merchant, rpk_id)).toBe('操作成功')
  expect(await open(merchant, rpk_id)).toBe('你已领取过该红包')
  // One share of 2 in coupons, for the 10 coins that opening costs.
  expect([coupons(merchant) - before.coupons, coinsOf(sandbox.world, merchant.user_code) - before.coins]).toEqual([
    2, -10,
  ])
  expect(await onMapOf(merchant)).not.toContain(rpk_id)

  expect((await ask(merchant, 'GET hongbao/drawUsers', { rpk_id })).message).toBe('只有红包主可查看')
  const sent = (await ask<PagedList<SentPacket>>(buyer, 'GET hongbao/list', { status: 2 })).data.items[0]
  expect(sent).toMatchObject({ rpk_id, num: 3, stock_num: 2 })

  // One day past the week that a packet lasts. Passers-by may open it meanwhile, so the number of
  // takers is asked for instead of assumed. They stop once no more than half is left: after the
  // merchant at most one more gets in, and at least 2 yuan go back.
  sandbox.world.advance(8 * day)
  const taken = (await ask<unknown[]>(buyer, 'GET hongbao/drawUsers', { rpk_id })).data.length
  const back = entriesOf(sandbox.world, buyer.user_code, 'yuan').find(({ cause }) => cause === `packet ${rpk_id} over`)
  expect(back!.amount).toBe(6 - 2 * taken)
  // A closed packet counts as empty, even though a share was never taken.
  expect(await open(salesman, rpk_id)).toBe('手慢了，红包已派发完')
})

test('packets of the sample world end after a week like others, and there are new ones to find', async () => {
  // The buyer sent two of the sample packets, but one is already over. Only the running one is
  // listed here, and only that one is paid back below.
  const [first] = (await ask<PagedList<SentPacket>>(buyer, 'GET hongbao/list', { status: 2 })).data.items
  const before = await onMapOf(newcomer)
  sandbox.world.advance(8 * day)
  expect((await ask<PagedList<SentPacket>>(buyer, 'GET hongbao/list', { status: 2 })).data.items).toEqual([])
  const back = entriesOf(sandbox.world, buyer.user_code, 'yuan').filter(({ title }) => title === '红包未领完退回')
  expect(back.map(({ cause }) => cause)).toEqual([`packet ${first!.rpk_id} over`])
  // Passers-by send theirs again under new ids when the old ones end, so the map isn't empty and
  // shares no id with before.
  const found = await onMapOf(newcomer)
  expect(found.length).toBeGreaterThan(5)
  expect(found.filter((id) => before.includes(id))).toEqual([])
})

// Refusals are tried in a fixed order, so each case breaks just one rule. Distances are in
// kilometres. The last case meets gender, age and range together.
test.each<[why: string, who: Person, fields: Record<string, unknown>, message: string]>([
  ['its own sender', buyer, {}, '不能领取自己的红包'],
  ['somebody without coins', newcomer, {}, '账户金币不足，无法领取红包'],
  ['men', secondMerchant, { gender: 2 }, '该红包仅限女性领取'],
  ['the wrong age', salesman, { age: '50+' }, '该红包仅限50岁以上的用户领取'],
  ['another district', salesman, { range_type: 2, range_value: '440305' }, '你不在该红包的领取范围内'],
  ['somebody far away', salesman, { range_type: 3, range_value: '1' }, '你不在该红包的领取范围内'],
  ['whom it is for', merchant, { gender: 2, age: '31-40', range_type: 1, range_value: '4403' }, '操作成功'],
])('a packet is opened, or not, by %s', async (_, who, fields, message) => {
  expect(await open(who, await send(buyer, fields))).toBe(message)
})

test('a video brings the coins for a packet, as often as somebody is sent there', async () => {
  // Both packets are sent first. The first opening uses up what the video brought, so the newcomer
  // is short again at the second, and the video has to pay twice.
  for (const rpk_id of [await send(buyer), await send(buyer)]) {
    expect(await open(newcomer, rpk_id)).toBe('账户金币不足，无法领取红包')
    await ask(newcomer, 'POST task/center/completeTask', { task_tag: 'task_browse_video', link_id: '1' })
    expect(await open(newcomer, rpk_id)).toBe('操作成功')
  }
})

// In these cases 600101 goes with a missing role and 600102 with values that don't fit. A member
// pays at least 0.05 for each piece, so 3 pieces need 0.15 and 0.14 fails. Rain starts at 1000
// pieces, at 0.02 each 20 yuan.
test.each<[what: string, who: Person, fields: Record<string, unknown>, code: number]>([
  ['rain of somebody without a role', newcomer, { type: 2, num: 1000, price: '20' }, 600101],
  ['too little rain', buyer, { type: 2, num: 999, price: '20' }, 600102],
  ['the price of members for somebody who is none', newcomer, { price: '0.15' }, 600101],
  ['less than a member pays', buyer, { price: '0.14' }, 600102],
  ['goods of another shop', buyer, { type: 4, mall_product_id: 101 }, 600102],
  ['an empty packet', buyer, { content: ' ' }, 600102],
  ['the least that a member pays', buyer, { price: '0.15' }, 200],
])('%s is answered as the form expects', async (_, who, fields, code) => {
  expect((await ask(who, 'POST hongbao/create', { ...plain, ...fields })).code).toBe(code)
})

test('a reward goes from the reader to the sender, once', async () => {
  const rpk_id = await send(buyer)
  const had = [merchant, buyer].map(({ user_code }) => coinsOf(sandbox.world, user_code))
  const { reward_gold_num } = (await ask<RedPacket>(merchant, 'GET hongbao/detail', { rpk_id })).data
  await ask(merchant, 'POST hongbao/reward', { rpk_id })
  // Tried again before the coins are counted, so a second charge would show in the sums.
  expect((await ask(merchant, 'POST hongbao/reward', { rpk_id })).message).toBe('已打赏过该红包')
  const has = [merchant, buyer].map(({ user_code }) => coinsOf(sandbox.world, user_code))
  expect(has).toEqual([had[0]! - reward_gold_num, had[1]! + reward_gold_num])
})
