// Whoever has paid pays once, whatever becomes of the news of it.
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { bills, payBill } from '#sandbox/core/bills'
import { disturbNext } from '#sandbox/core/controls'
import type { World } from '#sandbox/core/world'
import { conversationWith, say } from '#sandbox/content/chats/conversations'
import { tasks } from '#sandbox/content/earning/tasks/record'
import { trade } from '#sandbox/trade/records'
import { accounts, buyer, merchant } from '#sandbox/world/people'
import { loginAs } from '@/app/dev-tools'
import type { PageRoute } from '@/app/page-table'
import { leaveUser } from '@/infrastructure/utils/session'
import { DeviceError } from '@/platform/device/outcome'
import { playNext } from '@/platform/device/played'
import { openPage, relaunch, topPage, type QueryRecord } from '@/platform/pages'
import { payDeposit } from '../../../tests/buy'
import { showPage, type ShownPage } from '../../../tests/show-page'

interface Kind {
  as?: string
  route: PageRoute
  query?: (world: World) => QueryRecord
  /** Taps and typing that lead to the ways to pay. */
  steps: (page: ShownPage) => Promise<unknown>
  /** Tells the server's word on the payment. */
  asks: string
}

const press = (page: ShownPage, selector: string) =>
  vi.waitFor(() => (page.view().querySelector<HTMLElement>(selector) ?? expect.fail(`no ${selector}`)).click())
const agreed = (selector: string) => async (page: ShownPage) => {
  await vi.waitFor(() => {
    const box = page.view().querySelector('[role=checkbox]')!
    if (box.getAttribute('aria-checked') !== 'true') (box as HTMLElement).click()
    expect(box.getAttribute('aria-checked')).toBe('true')
  })
  await press(page, selector)
}
const tapping =
  (...words: string[]) =>
  async (page: ShownPage) => {
    for (const word of words) {
      await page.waitFor(word)
      await page.tap(word)
    }
  }

const unpaid = (world: World, person: string) =>
  trade(world).groups.find((one) => one.buyer === person && one.state === 'open')!.id
const earning = { asks: 'GET pay/checkOrderPayStatus' }
const area = 'packages/save-money/views/pages'
const mall = 'packages/mall/views/pages'

const kinds: Record<string, Kind> = {
  membership: { ...earning, route: `${area}/member/index`, steps: (page) => press(page, '.buy-now') },
  'the role of experience officer': {
    ...earning,
    route: `${area}/member/experience-officer`,
    steps: agreed('.buy-box > .button'),
  },
  'a territory': {
    ...earning,
    route: `${area}/territory/index`,
    query: () => ({ area_code: '440306' }),
    steps: agreed('.lower > .button'),
  },
  'a higher reward': {
    ...earning,
    route: `${area}/mission/task-publish`,
    query: (world) => ({ rid: tasks(world).find(({ name }) => name === '周末徒步路线问卷')!.id }),
    async steps(page) {
      await tapping('加价')(page)
      await page.type('请输入提升单价', '2')
      await page.tap('确认提升')
    },
  },
  'a phone number': {
    ...earning,
    route: 'packages/pexi/views/pages/personal-data/details',
    query: (world) => ({ user_id: accounts(world).find(({ paid_view_mobile }) => paid_view_mobile === 1)!.id }),
    steps: tapping('付费查看'),
  },
  'private answers': {
    ...earning,
    route: 'packages/pexi/views/pages/message/chat',
    query(world) {
      const seller = accounts(world).find(({ paid_chat_reply }) => paid_chat_reply === 1)!
      say(world, conversationWith(world, buyer, seller), seller, { kind: 'text', content: '有空，怎么了？' })
      return { user_id: seller.id }
    },
    steps: tapping('付费查看'),
  },
  'an order': {
    asks: 'GET order/status/:id',
    route: `${mall}/order_details/stay`,
    query: (world) => ({ order_id: unpaid(world, buyer.user_code) }),
    steps: tapping('立即付款'),
  },
  'the balance of a presell': {
    asks: 'GET order/status/:id',
    route: `${mall}/order_details/index`,
    query: (world) => ({ order_id: payDeposit(world).id }),
    steps: tapping('立即付款'),
  },
  'stock of a post station': {
    as: 'merchant',
    asks: 'GET order/status/:id',
    route: `${mall}/users/post-station/stay`,
    query: (world) => ({ order_id: unpaid(world, merchant.user_code), welfare_post_id: 1 }),
    steps: tapping('立即付款'),
  },
  'the mall’s membership': {
    asks: 'GET svip/user_info',
    route: `${mall}/annex/vip_paid/index`,
    steps: tapping('季度会员', '立即开通'),
  },
}

const question = '上一笔可能已经付款'
const elsewhere = 'packages/pexi/views/pages/mine/follow-list'
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

beforeEach(() => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
})
afterEach(() => {
  vi.useRealTimers()
})

const happenings = ['server late', 'state refused', 'outcome unknown', 'page left', 'app ended'] as const

test.each(Object.keys(kinds).flatMap((name) => happenings.map((happening) => [name, happening] as const)))(
  '%s, %s: one payment',
  async (name, happening) => {
    const { as, route, query, steps, asks } = kinds[name]!
    let page = await showPage(elsewhere, {}, { as })
    const { sandbox } = page
    const { world } = sandbox
    const wanted = query?.(world)
    const before = new Map([...bills(world)].map(([id, { state }]) => [id, state]))
    const changed = () =>
      [...bills(world)].filter(([id, { state, method }]) =>
        state === 'open' ? !before.has(id) || method : before.get(id) !== state,
      )
    async function pay() {
      if (topPage()!.route !== route) await openPage(route, wanted)
      await steps(page)
      const way = asks === earning.asks ? '支付宝' : '支付宝支付'
      await page.waitFor(way)
      await page.tap(way)
    }

    playNext('pay', happening === 'outcome unknown' ? new DeviceError('failed', undefined, '8000') : 'done')
    await pay()
    const [bill] = await vi.waitFor(() => changed()[0] ?? expect.fail('nothing to pay'))
    await pass(2)
    // Orders and the mall's membership lead on.
    if (asks !== earning.asks) await vi.waitFor(() => expect(topPage()!.route).not.toBe(route))

    if (happening === 'page left') {
      await relaunch(elsewhere)
      payBill(world, bill)
      await pass(10)
      await page.waitFor('去看看')
      await page.tap('去看看')
      await vi.waitFor(() => expect(topPage()!.route).not.toBe(elsewhere))
    } else {
      if (happening === 'app ended') {
        page = await showPage(elsewhere, {}, { sandbox })
        leaveUser('out')
        await loginAs(as ?? 'buyer')
      }
      const refusal = { reply: { code: 500, status: 400, message: '数据库连接失败' } }
      if (happening === 'state refused') for (let time = 0; time < 20; time++) disturbNext(world, asks, refusal)
      await pay()
      await pass(5)
      await page.waitFor(question)
      await page.tap('再等等')
      payBill(world, bill)
    }
    await pass(5)
    expect(changed().map(([id, { state }]) => [id, state])).toEqual([[bill, 'paid']])
  },
)
