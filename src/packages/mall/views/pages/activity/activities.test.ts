import dayjs from 'dayjs'
import { expect, test, vi } from 'vitest'
import { payBill } from '#sandbox/core/bills'
import { disturbNext } from '#sandbox/core/controls'
import { assists, type Assist } from '#sandbox/mall/activities/assists'
import { campaignsOf } from '#sandbox/mall/activities/campaigns'
import { groups } from '#sandbox/mall/activities/group-buys'
import { endsAt, running, soldOf } from '#sandbox/mall/activities/seckills'
import { addressesOf } from '#sandbox/trade/addresses'
import { placeOrder } from '#sandbox/trade/orders'
import { quote } from '#sandbox/trade/quotes'
import { trade } from '#sandbox/trade/records'
import { accounts, buyer, merchant } from '#sandbox/world/people'
import { goBack, openPage, topPage } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { showPage } from '../../../../../../tests/show-page'

const at = <Name extends string>(name: Name) => `packages/mall/views/pages/activity/${name}/index` as const
const checkout = 'packages/mall/views/pages/users/order_confirm/index'
/** In the sheet: it covers the page's own buttons. */
const press = (words: string) =>
  [...document.querySelectorAll<HTMLElement>('[aria-modal] button')]
    .findLast(({ textContent }) => textContent.trim() === words)!
    .click()

test('somebody joins an open group and sees it fill up', async () => {
  const { world, tap, waitFor, view } = await showPage(at('combination_details'), { id: 40_002 })
  await waitFor('去拼单')
  const open = groups(world).find(({ campaign }) => campaign === 40_002)!
  await tap('去拼单')
  await waitFor('我要参团')
  await tap('我要参团')
  await waitFor('数量')
  press('我要参团')
  await vi.waitFor(() => expect(topPage()?.route).toBe(checkout))
  const line = trade(world).cart.find(({ id }) => id === Number(topPage()!.query.cartId))!
  expect(line.activity).toEqual({ kind: 4, id: 40_002, group: open.id })

  const order = placeOrder(
    world,
    quote(world, buyer.user_code, { lines: [line], address: addressesOf(world, buyer)[0] }),
  )
  payBill(world, `mall-${order.id}`)
  await openPage(at('combination_status'), { id: open.id })
  await waitFor('恭喜您拼团成功')
  expect(view().textContent).toContain('查看订单信息')
})

test('who is too late for a group reads so, and that their money has opened a new one', async () => {
  const { world, tap, waitFor, text } = await showPage(at('combination_details'), { id: 40_002 })
  await waitFor('去拼单')
  await tap('去拼单')
  await waitFor('我要参团')
  const group = groups(world).find(({ id }) => id === Number(topPage()!.query.id))!
  await tap('我要参团')
  await waitFor('数量')
  press('我要参团')
  await vi.waitFor(() => expect(topPage()?.route).toBe(checkout))
  const line = trade(world).cart.find(({ id }) => id === Number(topPage()!.query.cartId))!
  const { id: order_id } = placeOrder(
    world,
    quote(world, buyer.user_code, { lines: [line], address: addressesOf(world, buyer)[0] }),
  )
  await goBack()
  await tap('我要参团')
  while (group.members.length < group.size) group.members.push({ person: 'A10009' })
  group.state = 'full'
  press('我要参团')
  await waitFor('该团已满员，您可以自己开团')
  expect(text()).not.toContain('恭喜')
  await vi.waitFor(() => expect(text()).not.toContain('数量'))

  payBill(world, `mall-${order_id}`)
  await openPage('packages/mall/views/pages/order_pay_status/index', { order_id })
  await waitFor('您想参加的团已满员，已为您开了新团')
})

test('who follows a shared group may take no more than others', async () => {
  const { sandbox, tap, waitFor } = await showPage(at('combination_status'), { id: 901 })
  const { campaign } = groups(sandbox.world).find(({ id }) => id === 901)!
  const { most } = campaignsOf(sandbox.world, 4).find(({ id }) => id === campaign)!
  await waitFor('我要参团')
  await tap('我要参团')
  await waitFor('数量')
  await vi.waitFor(async () => {
    await tap('增加')
    expect(notice.text).toBe(`拼团时间段内最多购买${most}件！`)
  })
})

test('a seckill sells while its slot runs, says what is left after a purchase, and when it is over', async () => {
  const { world, waitFor, tap, text } = await showPage(at('combination_details'), { id: 40_002 })
  // Tomorrow, ten minutes into a slot.
  world.advance(new Date(world.now()).setHours(34, 10, 0, 0) - world.now())
  const one = running(world).find((campaign) => soldOf(world, campaign) < campaign.stock - 5)!
  await openPage(at('goods_seckill_details'), { id: one.id })
  await waitFor('秒杀购买')
  await tap('秒杀购买')
  await waitFor('数量')
  press('秒杀购买')
  await vi.waitFor(() => expect(topPage()).toMatchObject({ route: checkout, query: { seckillId: String(one.id) } }))
  const left = () => /库存:\d+/.exec(text())?.[0]
  const [line] = trade(world).cart
  payBill(
    world,
    `mall-${placeOrder(world, quote(world, buyer.user_code, { lines: [line!], address: addressesOf(world, buyer)[0] })).id}`,
  )
  await goBack()
  await vi.waitFor(() => expect(left()).toBe(`库存:${one.stock - soldOf(world, one)}`))
  world.advance(endsAt(world, one) - world.now())
  await openPage(at('goods_seckill_details'), { id: one.id })
  await waitFor('已结束')
})

test.each([
  ['as the server has it', 0],
  ['that is ahead', 20_000],
])(
  'whoever waits for a seckill, by a clock %s, sees it begin in the list and on the page of its goods',
  async (_, ahead) => {
    vi.useFakeTimers({ shouldAdvanceTime: true })
    vi.setSystemTime(dayjs().endOf('day').add(10, 'hour').subtract(5, 'second').valueOf())
    const { world, view, waitFor } = await showPage(at('goods_seckill'))
    world.advance(-ahead)
    const chosen = () => view().querySelector('[aria-selected=true]')?.textContent
    await vi.waitFor(() => expect(chosen()).toBe('08:00抢购中'))
    const next = campaignsOf(world, 1).find(
      (campaign) => endsAt(world, campaign) === dayjs().hour(12).startOf('hour').valueOf(),
    )!
    await openPage(at('goods_seckill_details'), { id: next.id })
    await waitFor('未开始')
    await vi.advanceTimersByTimeAsync(ahead ? 70_000 : 10_000)
    await waitFor('秒杀购买')
    await goBack()
    await vi.waitFor(() => expect(chosen()).toBe('10:00抢购中'))
    vi.useRealTimers()
  },
)

test('a mall without seckills says so', async () => {
  const { world, waitFor } = await showPage(at('presell'))
  const none = { seckillTime: [], seckillTimeIndex: 0 }
  disturbNext(world, 'GET store/product/seckill/select', { reply: { status: 200, data: none } })
  await openPage(at('goods_seckill'))
  await waitFor('暂无商品，去看点什么吧')
})

test('a presell shows its terms and takes the deposit', async () => {
  const { world, waitFor, tap, text } = await showPage(at('presell_details'), { id: 50_002 })
  await vi.waitFor(() => expect(text()).toMatch(/立即支付定金：\d+(\.\d)?元起/))
  expect(text()).toContain('支付尾款时间：')
  await tap(/立即支付定金：[\d.]+元起/.exec(text())![0])
  await waitFor('数量')
  expect(text()).toMatch(/定金¥\d/)
  press(/立即支付定金：[\d.]+元起/.exec(text())![0])
  await vi.waitFor(() => expect(topPage()?.route).toBe(checkout))
  expect(trade(world).cart[0]!.activity).toEqual({ kind: 2, id: 50_002, group: undefined })
  expect(campaignsOf(world, 2).some(({ id }) => id === 50_002)).toBe(true)
})

test('a friend helps once and may begin an assist of their own', async () => {
  const { world, waitFor, tap } = await showPage(at('assist_detail'), { id: 2 })
  const [, assist] = assists(world)
  expect(assist!.owner).toBe(merchant.user_code)
  await waitFor('为好友助力')
  await tap('为好友助力')
  await waitFor('已成功助力好友')
  expect(assist!.helpers[0]!.person).toBe(accounts(world)[0]!.user_code)
  await tap('我也要发起助力')
  await waitFor('邀请好友助力')
  expect(assists(world).at(-1)).toMatchObject({ owner: buyer.user_code, campaign: assist!.campaign })
})

test.each<[string, number, (assist: Assist) => void, string, string]>([
  [
    'has all its friends',
    2,
    ({ helpers }) => {
      helpers.push(...Array.from({ length: 9 }, () => ({ person: 'friend', at: 0 })))
    },
    '好友已助力成功',
    '我也要发起助力',
  ],
  [
    'is over',
    2,
    (assist) => {
      assist.ends_at = 0
    },
    '助力已结束',
    '我也要发起助力',
  ],
  [
    "of one's own is over",
    1,
    (assist) => {
      assist.ends_at = 0
    },
    '助力已结束',
    '重新发起助力',
  ],
])('an assist that %s says so, and a new one can begin', async (_, id, end, reason, again) => {
  const { world, waitFor, tap } = await showPage(at('goods_seckill'))
  const assist = assists(world)[id - 1]!
  end(assist)
  await openPage(at('assist_detail'), { id })
  await waitFor(reason)
  await tap(again)
  await waitFor('邀请好友助力')
  expect(assists(world).at(-1)).toMatchObject({ owner: buyer.user_code, campaign: assist.campaign })
})

test('an assist that is over only by the phone’s clock goes on once its owner asks for another one', async () => {
  const { world, waitFor, tap } = await showPage(at('goods_seckill'))
  const [assist] = assists(world)
  world.advance(-86_400_000)
  assist!.ends_at = world.now() + 3_600_000
  await openPage(at('assist_detail'), { id: 1 })
  await waitFor('助力已结束')
  await tap('重新发起助力')
  await waitFor('邀请好友助力')
})
