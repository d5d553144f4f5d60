// Between reading and deciding others may write: nobody lets in, or agrees to, what they haven't read.
import { expect, test, vi } from 'vitest'
import type { PageRoute } from '@/app/page-table'
import type { World } from '#sandbox/core/world'
import { applications, decideApplication } from '#sandbox/trade/applications'
import { decide } from '#sandbox/trade/products'
import { storeBy, trade } from '#sandbox/trade/records'
import { sampleAllot } from '#sandbox/trade/store-settings'
import { openPage } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { showPage } from '../../../../../../../tests/show-page'

interface Case {
  who: string
  route: PageRoute
  query: (world: World) => Record<string, number>
  read: string
  button: string
  /** Somebody else writes this. */
  change: (world: World) => void
  now: string
  isDecided: (world: World) => boolean
}

const applied = (world: World) => applications(world).find(({ state }) => state === 'waiting')!
const offered = (world: World) => trade(world).products.find(({ store, station }) => store === 1 && !station)!
const allot = (world: World) => storeBy(world, 1).settings.allot!

const cases: Record<string, Case> = {
  'an application for a store': {
    who: 'salesman',
    route: 'packages/mall/views/pages/users/merchant_audit/index',
    query: (world) => ({ mer_intention_id: applied(world).id }),
    read: '门店名称',
    button: '提交',
    change: (world) => Object.assign(applied(world).papers, { mer_name: '一舟棋牌室' }),
    now: '一舟棋牌室',
    isDecided: (world) =>
      !applications(world).some(({ papers, state }) => papers.mer_name === '一舟棋牌室' && state === 'waiting'),
  },
  'goods of a store': {
    who: 'salesman',
    route: 'packages/mall/views/pages/users/good_auditing_list/index',
    query: (world) => {
      offered(world).review = 'waiting'
      return { mer_id: 1, product_id: offered(world).id }
    },
    read: '商品名称',
    button: '提交',
    change: (world) => Object.assign(offered(world), { name: '电子烟' }),
    now: '电子烟',
    isDecided: (world) => offered(world).review !== 'waiting',
  },
  'shares in counter payments': {
    who: 'merchant',
    route: 'packages/mall/views/pages/admin/business/merchant-message-notification',
    query: () => ({ mer_id: 1 }),
    read: '分配总比例：6.00%',
    button: '确认',
    change: (world) => Object.assign(allot(world), { allot_content: { ...sampleAllot, total_ratio: '30.00' } }),
    now: '分配总比例：30.00%',
    isDecided: (world) => allot(world).status === 2,
  },
}

test.each(Object.entries(cases))('%s', async (_, { who, route, query, read, button, change, now, isDecided }) => {
  const page = await showPage('packages/pexi/views/pages/mine/follow-list', {}, { as: who })
  const { world } = page
  await openPage(route, query(world))
  await page.waitFor(read)
  change(world)
  await page.tap(button)
  await page.waitFor(now)
  expect(notice.text).toBe('内容刚有变化，请看过后再决定')
  expect(isDecided(world)).toBe(false)
  await page.tap(button)
  await vi.waitFor(() => expect(isDecided(world)).toBe(true))
})

test.each([
  ['an application for a store', (world: World) => decideApplication(world, applied(world), '')],
  ['goods of a store', (world: World) => decide(offered(world), true)],
])('%s that was decided about elsewhere is only shown', async (name, decideElsewhere) => {
  const { who, route, query, read, button } = cases[name]!
  const page = await showPage('packages/pexi/views/pages/mine/follow-list', {}, { as: who })
  const { world } = page
  await openPage(route, query(world))
  await page.waitFor(read)
  decideElsewhere(world)
  await page.tap(button)
  await vi.waitFor(() => expect(page.text()).not.toContain(button))
  expect(page.text()).toContain(read)
})
