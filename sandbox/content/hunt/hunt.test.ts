/*
 * Plays the hunt end to end by sending requests as sponsors and players, then checks the answers,
 * wallets and notices that result. Sponsors' prizes go through place, which creates, pays for and
 * lays out a treasure. The newcomer then asks for a path, which also creates the stops, opens
 * boxes until one wins, finishes its tasks and extracts the prize. The requests share one sandbox
 * world, whose clock the tests move forward to pass the review or end an activity. The last test
 * skips the server and puts isFor through a table of audiences.
 */
import { expect, it, test } from 'vitest'
import type { RoadmapShop, RoadmapTreasure, TreasureTask, WinTreasure } from '@/api/earning/hunt-records'
import type { PagedList } from '@/api/shared'
import { askContent, freshSandbox } from '../../../tests/ask-content'
import { payBill } from '../../core/bills'
import { day } from '../../core/world'
import { balanceOf } from '../../trade/wallets'
import { buyer, merchant, newcomer, secondMerchant, type Person } from '../../world/people'
import { systemNotices } from '../chats/news'
import { isFor } from './paths'
import { hunt, placementBy } from './records'
import { reviewTime } from './treasures'

const sandbox = freshSandbox()
const askServer = askContent(sandbox)
/**
 * Only the first space is replaced, so 'GET roadmap/getUserRoadmap' is sent as 'GET
 * hunt/roadmap/getUserRoadmap'.
 */
const call = <Data>(who: Person, operation: string, data?: Record<string, unknown>) =>
  askServer<Data>(who, operation.replace(' ', ' hunt/'), data)
/**
 * Hands back the data without looking at the code, so a step whose refusal matters needs call or
 * refusal instead.
 */
const ask = async <Data>(...what: Parameters<typeof call>) => (await call<Data>(...what)).data
const refusal = async (...what: Parameters<typeof call>) => (await call(...what)).message

/**
 * Longitude comes first, as in the points that paths.ts measures between. The player stands here
 * and the prizes and check-in tasks use the same place, so their distance is 0 and the 1000 metre
 * check-in limit is met.
 */
const [long, lat] = [114.0596, 22.5431]
const location = `${long},${lat}`
const path = (activity_id = 1) =>
  ask<RoadmapShop[]>(newcomer, 'GET roadmap/getUserRoadmap', { activity_id, city_code: '4403', long, lat })
const boxesOf = (shop: RoadmapShop) =>
  ask<RoadmapTreasure[]>(newcomer, 'GET roadmap/getRoadmapTreasure', { roadmap_id: shop.id })

/**
 * Brings a treasure from creation to placement and returns the treasure's id, not that of the
 * placement. The order is fixed: a bill is paid first, then the clock passes the review, and only
 * then is the treasure laid out.
 */
async function place(sponsor: Person, treasure: Record<string, unknown>, placement: Record<string, unknown>) {
  const { order_id } = await ask<{ order_id?: number }>(sponsor, 'POST treasure/addTreasure', {
    name: '试试手气',
    unit_price: '2.5',
    amount: '3',
    ...treasure,
  })
  if (order_id) payBill(sandbox.world, `earning-${order_id}`)
  sandbox.world.advance(reviewTime)
  const {
    items: [made],
  } = await ask<PagedList<{ id: number }>>(sponsor, 'GET treasure/list', { page: 1 })
  // Sex 0 and age 0 let everybody find it. Callers override single fields through the spread at
  // the end.
  const sent = {
    activity_id: 1,
    treasure_set_id: made!.id,
    treasure_amount: '1',
    address: '市民中心',
    location,
    sex: 0,
    age: 0,
    distance: 1000,
    ...placement,
  }
  // The default treasure has 3 pieces, so asking for 4 must be refused. The refusal may not use up
  // stock, because the valid request right after it still needs those pieces.
  expect(await refusal(sponsor, 'POST sponsor/addSponsor', { ...sent, treasure_amount: '4' })).toContain(
    '剩余库存 3 份',
  )
  expect(await call(sponsor, 'POST sponsor/addSponsor', sent)).toMatchObject({ code: 200 })
  return made!.id
}

/** Opens the boxes of a shop until one holds something. */
async function openWinning(shop: RoadmapShop) {
  // A shop can mix up to two empty boxes among its prizes, in any position, so the winning one has
  // to be searched for. Empty boxes passed on the way stay opened. The winning one stays closed
  // until extractTreasure, and its request body is returned for the steps that follow.
  for (const { id } of await boxesOf(shop)) {
    const { is_win, is_task } = await ask<{ is_win: number; is_task: number }>(newcomer, 'POST roadmap/openTreasure', {
      roadmap_treasure_id: id,
    })
    if (is_win) return { box: { roadmap_treasure_id: id }, is_task }
  }
  throw new Error('all boxes were empty')
}

test('a store lays out a prize, a player does its tasks, and only that store redeems it, once', async () => {
  const task_data: TreasureTask[] = [
    { task_name: '', task_tag: 'location-sign', task_addr: '市民中心', location },
    { task_name: '', task_tag: 'reach-store-card', task_addr: '景田', location },
  ]
  // The prize lies at the player's own position, and the path sorts the nearest placement first,
  // so this store is expected as the first shop.
  await place(merchant, { type: 'voucher', cate: 'merchant' }, { cate: 'merchant', mer_id: 1, is_task: 1, task_data })
  const [shop, other] = await path()
  expect(shop).toMatchObject({ merchant: { mer_name: '禾木生活馆' }, status: 0 })
  const { box, is_task } = await openWinning(shop!)
  expect(is_task).toBe(1)
  // The winning box now has a task under way, which blocks a box in another shop too: openBox
  // looks across all the player's current stops.
  expect(
    await call(newcomer, 'POST roadmap/openTreasure', { roadmap_treasure_id: (await boxesOf(other!))[0]!.id }),
  ).toMatchObject({ code: 8111 })
  expect(await refusal(newcomer, 'POST roadmap/extractTreasure', box)).toBe('请先完成宝箱的任务')

  const sign = { ...box, task_tag: 'location-sign' }
  // This position is about 17 km from the task's location, far outside the 1000 metres allowed.
  expect(
    await refusal(newcomer, 'POST roadmap/obtainThePassword', { ...sign, u_long: '113.9', u_lat: '22.5' }),
  ).toContain('还没有到达')
  const signed = await ask<{ verify_code: string }>(newcomer, 'POST roadmap/obtainThePassword', {
    ...sign,
    u_long: String(long),
    u_lat: String(lat),
  })
  // Getting the password does not finish the task; only submitting it marks the tag as done.
  await ask(newcomer, 'POST roadmap/submitTask', { ...sign, ...signed })
  // The card scan is keyed by the id of the task under way, which differs from the box id used
  // elsewhere.
  const { task_user } = await ask<{ task_user: { id: number } }>(newcomer, 'GET roadmap/getUserTask', box)
  const { qrcode_url } = await ask<{ qrcode_url: string }>(merchant, 'GET sponsor/getSponsorQrCode')
  const card = decodeURIComponent(qrcode_url).split('zelpo:')[1]
  const scan = { user_task_id: task_user.id }
  // A card code has at least seven characters, so 'X' can never match one.
  expect(await refusal(newcomer, 'POST userTask/getReachStoreCardVerifyCode', { ...scan, verify_code: 'X' })).toBe(
    '这不是本店的宝藏卡',
  )
  const { command } = await ask<{ command: object }>(newcomer, 'POST userTask/getReachStoreCardVerifyCode', {
    ...scan,
    verify_code: card,
  })
  // Passwords run from 100000 to 999999, so '1' is wrong for every task.
  expect(
    await refusal(newcomer, 'POST roadmap/submitTask', { ...box, task_tag: 'reach-store-card', verify_code: '1' }),
  ).toBe('宝藏口令不正确')
  await ask(newcomer, 'POST roadmap/submitTask', { ...box, task_tag: 'reach-store-card', ...command })
  expect(await ask(newcomer, 'POST roadmap/extractTreasure', box)).toEqual({ type: 'voucher' })

  // Asks the server again on each use, so the check after redeeming sees the new status.
  const mine = async () =>
    (await ask<PagedList<WinTreasure>>(newcomer, 'GET treasure/myList', { page: 1, page_size: 10, status: '' })).items
  const [won] = await mine()
  expect(won).toMatchObject({ treasure: { name: '试试手气' }, status: 0 })
  const code = decodeURIComponent(
    (await ask<WinTreasure>(newcomer, 'GET treasure/getQrCode', { id: won!.id })).qrcode_url!,
  ).split('bzhx:')[1]
  // Ownership is checked before the status and a refusal changes nothing, so the right store can
  // still redeem the same code next.
  expect(await refusal(secondMerchant, 'POST treasure/chargeOff', { verify_code: code })).toContain('不是您店铺的')
  await ask(merchant, 'POST treasure/chargeOff', { verify_code: code })
  expect(await refusal(merchant, 'POST treasure/chargeOff', { verify_code: code })).toContain('已经核销过')
  // The array match also demands equal length: the player holds exactly this one prize.
  expect(await mine()).toMatchObject([{ status: 2 }])
  expect((await ask<PagedList<object>>(merchant, 'GET sponsor/getSponsorAwardVerifyList')).items[0]).toMatchObject({
    award: { user: { user_name: newcomer.nickname } },
  })
})

test('a red packet exists once it is paid, goes to one player, and no prize is left for the next', async () => {
  // Unlike the treasure that place makes, this one's bill is never paid.
  await call(buyer, 'POST treasure/addTreasure', { type: 'red_packet', name: '没付款', unit_price: 1, amount: 1 })
  await place(buyer, { type: 'red_packet', cate: 'personal' }, { cate: 'personal', is_task: 2 })
  const [shop] = await path()
  const { box } = await openWinning(shop!)
  expect(await ask(newcomer, 'POST roadmap/extractTreasure', box)).toEqual({ type: 'red_packet' })
  // A red packet is paid into the wallet as it is awarded, with no redeeming step: one piece at
  // 2.5 yuan.
  expect(balanceOf(sandbox.world, newcomer.user_code, 'yuan')).toBe(2.5)
  // The opened box is refused before any stock or money is touched, so asking twice cannot pay
  // twice.
  expect(await refusal(newcomer, 'POST roadmap/extractTreasure', box)).toBe('这个宝箱已经打开过了')
  const { items } = await ask<PagedList<{ treasure_stock: number }>>(buyer, 'GET sponsor/list', { page: 1 })
  expect(items[0]).toMatchObject({ treasure_stock: 0, sum_value: '2.50' })
})

test('what nobody has found when the activity ends can be laid out again', async () => {
  const id = await place(buyer, { type: 'red_packet', cate: 'personal' }, { cate: 'personal', treasure_amount: '2' })
  // Of 3 pieces 2 are laid out, leaving 1. Once the activity is over, those 2 return and make it 3
  // again.
  expect(await ask(buyer, 'GET treasure/details', { id })).toMatchObject({ stock: 1 })
  sandbox.world.advance(30 * day)
  expect(await ask(buyer, 'GET treasure/details', { id })).toMatchObject({ stock: 3 })
})

test('red packets that their sponsor has deleted are paid back: at once, and what is out when its activity ends', async () => {
  const id = await place(newcomer, { type: 'red_packet', cate: 'personal' }, { cate: 'personal', treasure_amount: '3' })
  const money = () => balanceOf(sandbox.world, newcomer.user_code, 'yuan')
  await ask(newcomer, 'DELETE treasure/del', { id })
  // All 3 pieces are laid out, so deleting pays nothing back yet. They can still be found until
  // the activity ends, when 3 × 2.5 = 7.5 comes back.
  expect(money()).toBe(0)
  sandbox.world.advance(30 * day)
  expect(money()).toBe(7.5)

  const terms = { type: 'red_packet', cate: 'personal', name: '不要了', unit_price: 1, amount: 2 }
  const { order_id } = await ask<{ order_id: number }>(newcomer, 'POST treasure/addTreasure', terms)
  payBill(sandbox.world, `earning-${order_id}`)
  const { items } = await ask<PagedList<{ id: number }>>(newcomer, 'GET treasure/list', { page: 1 })
  await ask(newcomer, 'DELETE treasure/del', { id: items[0]!.id })
  // None of these 2 pieces was laid out, so 2 × 1 is added to the 7.5 at once.
  expect(money()).toBe(9.5)
})

test('a task that is under way when its activity ends keeps no other box closed', async () => {
  const [shop] = await path(2)
  // Asking for the path has just created this road, so the records can be read directly. The task
  // must be set before the box is opened, because openBox starts a task only if the placement
  // already has one.
  const { boxes } = hunt(sandbox.world).roads[0]!.current[0]!
  placementBy(sandbox.world, boxes.find(({ placement }) => placement)!.placement).tasks = [
    { task_name: '', task_tag: 'watch-video', video_url: '/camping.mp4' },
  ]
  expect(await openWinning(shop!)).toMatchObject({ is_task: 1 })
  const [other] = await path()
  // A refused attempt leaves the box closed, so the second call tries the very same box.
  const open = async () =>
    (await call(newcomer, 'POST roadmap/openTreasure', { roadmap_treasure_id: (await boxesOf(other!))[0]!.id })).code
  expect(await open()).toBe(8111)
  // Long enough to end activity 2 while activity 1 still runs; ownBox would refuse a prize box of
  // an ended activity.
  sandbox.world.advance(19 * day)
  expect(await open()).toBe(200)
})

test('who signs up in advance is told when the hunt begins', async () => {
  await ask(newcomer, 'POST apply/activity', { id: 4 })
  const told = () => systemNotices(sandbox.world).filter(({ to }) => to === newcomer.user_code)
  // Counted after signing up, so only notices that arrive as time passes make the difference.
  const before = told().length
  sandbox.world.advance(10 * day)
  expect(told().length).toBe(before + 1)
  expect(told()[0]!.content).toContain('深圳湾夏夜寻宝')
})

test('when every shop of a path is finished, the next ones come and the old ones lie behind', async () => {
  const first = await path()
  expect(first).toHaveLength(6)
  for (const shop of first) {
    for (const { id } of await boxesOf(shop)) {
      const box = { roadmap_treasure_id: id }
      const { is_task, is_win } = await ask<{ is_task: number; is_win: number }>(
        newcomer,
        'POST roadmap/openTreasure',
        box,
      )
      // getUserTask is refused for a box with no task under way, so empty and task-free boxes get
      // an empty list instead.
      const { task_user } =
        is_win && is_task === 1
          ? await ask<{ task_user: { task_data: TreasureTask[] } }>(newcomer, 'GET roadmap/getUserTask', box)
          : { task_user: { task_data: [] } }
      for (const { task_tag } of task_user.task_data) {
        // This request refuses 'reach-store-card' and check-ins over 1000 metres away, so the loop
        // relies on these six shops having no such tasks.
        const password = await ask<object>(newcomer, 'POST roadmap/obtainThePassword', {
          ...box,
          task_tag,
          u_long: long,
          u_lat: lat,
        })
        await ask(newcomer, 'POST roadmap/submitTask', { ...box, task_tag, ...password })
      }
      // Empty boxes were already marked opened by openTreasure; a winning one counts towards
      // finishing the shop only after this.
      if (is_win) await ask(newcomer, 'POST roadmap/extractTreasure', box)
    }
  }
  // The path moves on only when it is asked for: this request shifts the six finished shops into
  // the past and fetches new ones.
  const next = await path()
  expect(next.map(({ id }) => id)).not.toContain(first[0]!.id)
  const past = await ask<PagedList<RoadmapShop>>(newcomer, 'GET roadmap/getUserRoadmapHistory', {
    activity_id: 1,
    long,
    lat,
    page: 1,
    page_size: 10,
  })
  // The finished stretch is put into the past in reverse, so shops met as 1 to 6 are listed as 6
  // to 1, each with status 2.
  expect(past.items.map(({ id, status }) => [id, status])).toEqual(first.map(({ id }) => [id, 2]).reverse())
})

it.each<[who: string, audience: Partial<{ sex: number; age: number; distance: number }>, found: boolean]>([
  ['anybody', {}, true],
  ['women', { sex: 2 }, false],
  ['men of 26 to 35', { sex: 1, age: 2 }, true],
  ['people of 18 to 25', { age: 1 }, false],
  ['people within 1 km', { distance: 1000 }, false],
  ['people within 10 km', { distance: 10_000 }, true],
])('what a sponsor lays out for %s', (_, audience, found) => {
  // Starts from an audience without limits, so each row tests just the fields it names. The spot
  // is about 4.1 km from the player: too far for 1000 metres, near enough for 10,000.
  const placement = {
    audience: { sex: 0, age: 0, distance: 99_999_999, ...audience },
    spot: [114.02, 22.54] as [number, number],
  }
  // This player is 30 on the given date, which falls in age group 2 (26 to 35) and outside group 1
  // (18 to 25).
  expect(isFor({ gender: 1, birthday: '1995-04-12' }, placement, [long, lat], Date.parse('2026-01-01'))).toBe(found)
  // Gender 3 equals neither sex a sponsor can pick here, and a birthday that cannot be parsed
  // gives an age of NaN, which fails both range comparisons. Such a player finds only what has no
  // sex or age limit, with distance still applying.
  expect(isFor({ gender: 3, birthday: '' }, placement, [long, lat], Date.parse('2026-01-01'))).toBe(
    found && !audience.sex && !audience.age,
  )
})
