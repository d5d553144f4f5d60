/*
 * Checks what a newly registered person starts with and how coins, stars and exchange coupons
 * reach them. Each test talks to the sandbox through its operations as one person or another, and
 * steps outside them only to move the clock, pay a bill or read a balance. A new friend is
 * registered before each test, while buyer comes with the sample world. Within a test the steps
 * build on each other, since later totals include the coins booked earlier.
 */
import { beforeEach, expect, test } from 'vitest'
import type { GoldList, HomepageInfo } from '@/api/earning/home'
import type { CoinTask } from '@/api/earning/task-center'
import type { UserPageProfile } from '@/api/content/user'
import { askContent, freshSandbox } from '../../tests/ask-content'
import { payBill } from '../core/bills'
import { balanceOf } from '../trade/wallets'
import { buyer, register, type Person } from '../world/people'

const sandbox = freshSandbox()
let friend: Person
beforeEach(() => {
  friend = register(sandbox.world, '13900000001', 'secret123')
})
const ask = askContent(sandbox)
/**
 * The newest entry is expected first, so `last` is the remark of the latest booking. With no
 * entries it is undefined.
 */
const coins = async (who: Person) => {
  const { gold_num, items } = (await ask<GoldList>(who, 'GET gold/list', { page: 1, pageSize: 15 })).data
  return { gold_num, last: items[0]?.remark }
}

test('whoever has just registered has no past, however much later others look at them', async () => {
  // Three days pass before anybody looks, so a past that was made up from the time of asking, not
  // of registering, would show here.
  sandbox.world.advance(3 * 86_400_000)
  expect((await ask<UserPageProfile>(friend, 'GET my/personal')).data).toMatchObject({
    fans_num: 0,
    attention_num: 0,
    like_num: 0,
    medals: [],
  })
  expect((await ask(friend, 'GET task/center/getSignInInfo')).data).toMatchObject({
    gold_num: 0,
    continuous_day_num: 0,
    usable_fill_num: 0,
  })
  expect((await ask(friend, 'GET hongbao/drawList')).data).toMatchObject({ items: [] })
  expect((await ask(friend, 'GET middle/block_n', { area_name: '深圳' })).data).toEqual({ n: 0 })
  // toEqual ignores undefined properties, so this also holds that there is no last entry.
  expect(await coins(friend)).toEqual({ gold_num: 0 })
})

test('coins that are announced are booked, and an invitation pays both once the friend has proved their name', async () => {
  const profile = { signature: '你好', birthday: '1999-01-01', home_city: '广东省 深圳市' }
  expect((await ask(friend, 'POST user/editBaseInfo', profile)).data).toMatchObject({ task_gold: 20 })
  expect(await coins(friend)).toEqual({ gold_num: 20, last: '完善个人资料' })
  expect((await ask(friend, 'POST activity/joinGroupChat')).data).toMatchObject({ task_gold: 20 })
  expect(await coins(friend)).toEqual({ gold_num: 40, last: '加入群聊' })

  const before = (await coins(buyer)).gold_num
  // The reward is taken from the task list, so the test compares what is booked with what is
  // announced and not with a fixed number.
  const promised = (await ask<CoinTask[]>(buyer, 'GET task/center/list')).data.find(
    ({ is_invite_money }) => is_invite_money,
  )!.gold!
  await ask(buyer, 'POST task/center/completeTask', { task_tag: 'rights_invite_user', link_id: '0' })
  await ask(friend, 'POST user/settingInviteCode', { invite_code: buyer.user_code })
  // Neither completing the task nor entering the code has paid the inviter anything so far; the
  // real name is still to come.
  expect((await coins(buyer)).gold_num).toBe(before)
  const stars = async (who: Person) => {
    const place = { location: '114.0579,22.5431', area_code: '440304' }
    return (await ask<HomepageInfo>(who, 'GET money/homepage', place)).data.user!.star
  }
  // Taken before the name is proved, because only the difference counts: the friend gains one star
  // and the inviter none.
  const had = [await stars(friend), await stars(buyer)]
  await ask(friend, 'POST user/realName', { name: '王小明', identity_card: '440300199901011234' })
  expect([await stars(friend), await stars(buyer)]).toEqual([had[0]! + 1, had[1]])
  expect(await coins(buyer)).toEqual({ gold_num: before + promised, last: '邀请好友' })
  // The friend's 40 come from the profile and the group chat, 20 each, and the invitation adds the
  // same sum that the inviter got.
  expect(await coins(friend)).toEqual({ gold_num: 40 + promised, last: '新人见面礼' })
})

test('whoever sells their answers has four fifths of the price in exchange coupons, and it counts on their page', async () => {
  await ask(friend, 'POST user/editBaseInfo', { paid_chat_reply: 1, chat_reply_price: 5 })
  const order = { order_type: 'paid_chat_reply', sell_user_id: friend.id }
  const { order_id } = (await ask<{ order_id: number }>(buyer, 'POST order/create', order)).data
  // Placing the order moves nothing yet. Once the bill is paid, four fifths of the price of 5 make
  // 4.
  expect(balanceOf(sandbox.world, friend.user_code, 'exchange coupons')).toBe(0)
  payBill(sandbox.world, `earning-${order_id}`)
  expect(balanceOf(sandbox.world, friend.user_code, 'exchange coupons')).toBe(4)
  expect((await ask<UserPageProfile>(friend, 'GET my/personal')).data.paid_chat_reply_num).toBe(1)
})
