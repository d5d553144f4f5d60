import { expect, test, vi } from 'vitest'
import { disturbNext } from '#sandbox/core/controls'
import { playNext, type Outcome, type Results } from '@/platform/device/played'
import { goBack, openPage, topPage } from '@/platform/pages'
import { forgetPlace, showPage } from '../../../../../tests/show-page'

/** `place` is what the phone finds there. */
async function openCoupons(place: Outcome<Results['locate']>) {
  const page = await showPage('packages/pexi/views/pages/mine/follow-list')
  await forgetPlace()
  playNext('locate', place)
  await openPage('packages/pexi/views/pages/explore/meituan-coupon')
  return page
}

test('a coupon of Meituan is found by category and by words, and its command copied', async () => {
  const page = await showPage('packages/pexi/views/pages/explore/meituan-coupon')
  await page.waitFor('阿婆牛肉面｜15元外卖代金券')
  await page.tap('美食')
  await page.waitFor('海边小火锅｜四人火锅套餐')
  await page.type('搜索商品，按券购买', '100%')
  await page.tap('搜索')
  await page.waitFor('搜索条件不能包含%')
  await page.type('搜索商品，按券购买', '火锅')
  await page.tap('搜索')
  await vi.waitFor(() => expect(topPage()!.route).toBe('packages/pexi/views/pages/explore/meituan-search'))
  await page.waitFor('海边小火锅｜四人火锅套餐')
  await page.tap('分享')
  await page.waitFor('复制口令成功')
})

test('a category chosen while the phone looks for its place waits for it', async () => {
  let find = (_: unknown) => {}
  const page = await openCoupons({ value: new Promise((resolve) => (find = resolve)) as never })
  await page.tap('美食')
  await vi.waitFor(() => expect(page.view().querySelector('.coming')).not.toBeNull())
  find({ longitude: 114.0596, latitude: 22.5431 })
  await page.waitFor('海边小火锅｜四人火锅套餐')
})

test('without a place the page asks for it, and leaves when the user does not want to tell', async () => {
  const page = await openCoupons({ value: null })
  await page.waitFor('需要开启定位权限才能获取当前位置，请前往设置中心开启。')
  await page.tap('取消')
  await vi.waitFor(() => expect(topPage()!.route).not.toContain('meituan'))
})

test('a phone that allows everything, and has only found no place, looks again', async () => {
  const page = await openCoupons({ value: null })
  await page.waitFor('去开启')
  await page.tap('去开启')
  await page.waitFor('阿婆牛肉面｜15元外卖代金券')
})

test('the explore page leads to a shop of a partner once its risks are accepted', async () => {
  const page = await showPage('packages/pexi/views/pages/explore/index')
  await page.waitFor('企业助力')
  await page.tap('企业助力')
  await page.waitFor('山间茶席')
  await page.tap('山间茶席')
  await page.waitFor('风险告知书')
  await page.tap('我已阅读并同意')
  await vi.waitFor(() => expect(page.view().querySelector('iframe')?.src).toContain('/sandbox/site/partner/tea'))
})

test('the links are there when the people are not, who come at a tap', async () => {
  const page = await showPage('packages/pexi/views/pages/explore/local-coupon')
  disturbNext(page.sandbox.world, 'GET explore/users', { status: 500 })
  await openPage('packages/pexi/views/pages/explore/index')
  await page.waitFor('加载失败，点击重试')
  await page.waitFor('企业助力')
  await page.tap('加载失败，点击重试')
  await vi.waitFor(() => expect(page.text()).not.toContain('加载失败'))
})

test('a partner with one shop alone makes room for it', async () => {
  const page = await showPage('packages/pexi/views/pages/explore/index')
  await page.waitFor('企业助力')
  const shop = { id: 1, title: '山间茶席', content: 'https://partner.example.com/', status: 1 }
  disturbNext(page.sandbox.world, 'GET home/dictData', {
    reply: { code: 200, message: '', data: { items: [shop], pageInfo: { total: 1, totalPage: 1 } } },
  })
  await page.tap('企业助力')
  await vi.waitFor(() => expect(topPage()!.route).toBe('packages/pexi/views/pages/home/webView'))
  await goBack()
  expect(topPage()!.route).toBe('packages/pexi/views/pages/explore/index')
})

test('an offer of Taobao opens by its link, which comes without "https:"', async () => {
  const open = vi.spyOn(window, 'open').mockReturnValue({} as Window)
  playNext('hasApp', { value: false })
  const page = await showPage('packages/pexi/views/pages/explore/taobao-coupon')
  await page.waitFor('领券')
  await page.tap('领券')
  await vi.waitFor(() => expect(open).toHaveBeenCalled())
  expect(open.mock.calls[0]![0]).toMatch(/^https:\/\/example\.com\/taobao\/\d+$/)
  open.mockRestore()
})
