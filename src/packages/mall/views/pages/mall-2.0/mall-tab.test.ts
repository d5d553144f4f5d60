import { expect, test, vi } from 'vitest'
import { setTopMerchantApi } from '@/api/mall/stores'
import { dispatchLink } from '@/infrastructure/utils/links'
import { switchTab } from '@/platform/pages'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { showPage } from '../../../../../../tests/show-page'

const route = 'packages/pexi/views/pages/mall-home/index'
const start = 'packages/pexi/views/pages/home/revision-index'
const shownPane = () => document.querySelector('.pane:not([inert])')?.textContent ?? ''
const press = (words: string, at = 0) =>
  [...document.querySelectorAll<HTMLElement>('.pane:not([inert]) button')]
    .filter(({ textContent }) => textContent.trim() === words)
    [at]!.click()

test('links lead to a page of the tab, and what is sorted there is sorted in all zones', async () => {
  const { sandbox, tap, waitFor } = await showPage(route)
  await waitFor('限时秒杀')
  await switchTab(start)
  await dispatchLink({ target: 'keyword', url: 'preferredZone' } as never)
  /** Zones whose goods were asked for in an order. */
  const zones = (order: string) =>
    new Set(
      callLog(sandbox.world).flatMap(({ operation, data }) => {
        const query = data as Record<string, string>
        return query.is_zone && query.order === order ? operation : []
      }),
    ).size
  await vi.waitFor(() => expect([shownPane().includes('筛选'), zones('')]).toEqual([true, 4]))
  press('综合')
  await vi.waitFor(() => press('评分'))
  await vi.waitFor(() => expect(zones('rate')).toBe(4))
  // Another tab closes the options.
  press('评分')
  await vi.waitFor(() => expect(document.querySelector('.sort-bar ul')).not.toBeNull())
  await tap('本地生活')
  expect(document.querySelector('.sort-bar ul')).toBeNull()
})

test('a store pinned near by stands on the home until it is taken off', async () => {
  const { tap, waitFor } = await showPage(route)
  await waitFor('本地生活')
  await tap('本地生活')
  await vi.waitFor(() => expect(shownPane()).toContain('置顶到首页'))
  const name = document.querySelector('.pane:not([inert]) .near-card .title')!.textContent
  press('置顶到首页')
  await waitFor('置顶成功')
  await tap('商城首页')
  const head = () => document.querySelector('.shop-top .title')?.textContent
  await vi.waitFor(() => expect(head()).toBe(name))

  await tap('本地生活')
  press('取消置顶')
  await vi.waitFor(() => expect(head()).toBeUndefined())
})

test('a home that could not be loaded can be asked for again', async () => {
  const { sandbox, tap, waitFor } = await showPage('packages/pexi/views/pages/mine/login')
  disturbNext(sandbox.world, 'GET diy', { status: 500 })
  await switchTab(route)
  await waitFor('加载失败，点击重试')
  await tap('加载失败，点击重试')
  await waitFor('拼团活动')
})

test("a pinned store comes once the mall can be reached, and takes no room for goods that it hasn't", async () => {
  const { sandbox, tap, waitFor } = await showPage(start)
  await setTopMerchantApi({ mer_id: 1 })
  for (const lost of ['GET diy', 'GET local/merchant/getHomeTopMerchant'])
    disturbNext(sandbox.world, lost, { status: 500 })
  disturbNext(sandbox.world, 'GET product/spu/merchant/:id', {
    reply: { status: 200, message: '', data: { list: [], count: 0 } },
  })
  await switchTab(route)
  await waitFor('加载失败，点击重试')
  await tap('加载失败，点击重试')
  await waitFor('拼团活动')
  await switchTab(start)
  await switchTab(route)
  const store = () => document.querySelector('.shop-top')
  await vi.waitFor(() => expect(store()!.textContent).toContain('禾木生活馆'))
  await vi.waitFor(() => expect(store()!.childElementCount).toBe(1))
})
