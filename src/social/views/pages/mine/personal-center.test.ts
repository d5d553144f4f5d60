import { expect, test, vi } from 'vitest'
import { goBack, switchTab, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { useMineStore } from '@/store/modules/mine'
import { disturbNext } from '#sandbox/core/controls'
import { showPage } from '../../../../../tests/show-page'

const centre = 'packages/pexi/views/pages/mine/personal-center'
const arrives = (end: string) => vi.waitFor(() => expect(topPage()!.route).toContain(end))

test('merchants find what they run, and orders by what they wait for', async () => {
  const { text, tap, waitFor } = await showPage(centre, {}, { as: 'merchant' })
  await waitFor('店铺管理')
  await waitFor('驿站管理')
  expect(text()).not.toContain('供应链数据统计')
  await waitFor('商家入驻')
  await tap('全部订单')
  await arrives('order_list/index')
  expect(topPage()!.query).toEqual({ status: '-1' })
})

test('a service on the web opens there, whatever its address reads', async () => {
  const { sandbox, tap, waitFor } = await showPage('packages/pexi/views/pages/home/revision-index')
  const url = '/packages/pexi/views/pages/home/webView?url=https://mall.partner.example/start'
  disturbNext(sandbox.world, 'GET my/services', { reply: { code: 200, data: [{ name: '伙伴商城', icon: '', url }] } })
  await switchTab(centre)
  await waitFor('伙伴商城')
  await tap('伙伴商城')
  await arrives('home/webView')
  await vi.waitFor(() =>
    expect(document.querySelector('.on-top iframe')!.getAttribute('src')).toContain(
      'https://mall.partner.example/start',
    ),
  )
})

test('guests are asked to log in, and who declines is on the start page', async () => {
  await showPage(centre, {}, { as: 'guest' })
  await arrives('mine/login')
  await goBack()
  await arrives('home/revision-index')
})

test('without a list of services the mall is not offered either', async () => {
  const { sandbox, text, waitFor } = await showPage('packages/pexi/views/pages/home/revision-index')
  disturbNext(sandbox.world, 'GET my/services', { reply: { code: 200, message: '' } })
  await switchTab(centre)
  await waitFor('我的勋章')
  await vi.waitFor(() => expect(text()).not.toContain('商城订单'))
})

test('under review there are counters and three services only', async () => {
  const { text, waitFor, tap } = await showPage('packages/pexi/views/pages/home/revision-index')
  storage.set('defaultConfig', { new_version: '0.0.1', filter_phone: '' })
  await switchTab(centre)
  await waitFor('获赞')
  for (const hidden of ['签到', '我的勋章', '商城订单', '购物车']) expect(text()).not.toContain(hidden)
  await tap('我的作品')
  await arrives('mine/user-page')
})

test('the older personal centre leads to the wallet on the mall’s site, which knows who comes', async () => {
  const { tap, waitFor, view } = await showPage('packages/pexi/views/pages/mine/index')
  await useMineStore().getConfigDefaultApi()
  await waitFor('我的钱包')
  await tap('我的钱包')
  await vi.waitFor(async () => {
    const site = await fetch(view().querySelector('iframe')!.src)
    expect(await site.text()).toContain('林一舟的余额')
  })
})
