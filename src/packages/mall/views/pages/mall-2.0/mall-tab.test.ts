import { expect, test, vi } from 'vitest'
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
  const { sandbox, waitFor } = await showPage(route)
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
