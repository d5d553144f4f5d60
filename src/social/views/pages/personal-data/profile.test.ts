import { expect, test, vi } from 'vitest'
import { disturbNext } from '#sandbox/core/controls'
import { accounts, idOf } from '#sandbox/world/people'
import { goBack } from '@/platform/pages'
import { useMineStore } from '@/store/modules/mine'
import { showPage } from '../../../../../tests/show-page'

const refused = { reply: { code: 500, message: '系统繁忙' } }

test('a paid service is on once the server agrees, at no more than the highest price', async () => {
  const { sandbox, type, waitFor, view } = await showPage('packages/pexi/views/pages/personal-data/index')
  const me = () => accounts(sandbox.world)[0]!
  const service = '是否付费查看联系方式'
  const turner = () => view().querySelector<HTMLElement>(`[role=switch][aria-label="${service}"]`)!
  const isOn = () => turner().getAttribute('aria-checked') === 'true'
  await waitFor('登录手机号')

  disturbNext(sandbox.world, 'POST user/editBaseInfo', refused)
  turner().click()
  await waitFor('系统繁忙')
  expect(isOn()).toBe(false)

  turner().click()
  await vi.waitFor(() => expect(isOn()).toBe(true))
  await type('请设置查看费用，最低1元，最高199元', '250')
  const price = view().querySelector<HTMLInputElement>('input')!
  expect(price.value).toBe('199')
  price.dispatchEvent(new Event('blur'))
  await vi.waitFor(() => expect(me()).toMatchObject({ paid_view_mobile: 1, view_mobile_price: 199 }))

  await type('请设置查看费用，最低1元，最高199元', '0')
  price.dispatchEvent(new Event('blur'))
  await waitFor('请设置正确的费用')
  expect(me().view_mobile_price).toBe(199)

  disturbNext(sandbox.world, 'POST user/editBaseInfo', refused)
  await type('请设置查看费用，最低1元，最高199元', '50')
  price.dispatchEvent(new Event('blur'))
  await vi.waitFor(() => expect(price.value).toBe('199'))
  await type('请设置查看费用，最低1元，最高199元', '60')
  await goBack()
  await vi.waitFor(() => expect(me().view_mobile_price).toBe(60))
})

test('whoever has paid for a phone number sees it from then on', async () => {
  const { sandbox, tap, text, waitFor, view } = await showPage('packages/pexi/views/pages/personal-data/details', {
    user_id: idOf('骑行老梁'),
  })
  const { mobile } = accounts(sandbox.world).find(({ nickname }) => nickname === '骑行老梁')!
  await waitFor('付费查看')
  expect(text()).not.toContain(mobile)
  vi.useFakeTimers({ shouldAdvanceTime: true })
  await tap('付费查看')
  await waitFor('支付宝')
  await tap('支付宝')
  await waitFor('用支付宝支付')
  await tap('用支付宝支付')
  await vi.advanceTimersByTimeAsync(3500)
  await waitFor('恭喜您，已解锁用户：骑行老梁 的联系方式！')
  await vi.waitFor(() => expect(view().textContent).toContain(mobile))
  vi.useRealTimers()
})

test('what has just been saved isn’t taken back by an answer from before', async () => {
  const { sandbox, view, waitFor } = await showPage('packages/pexi/views/pages/personal-data/index')
  const service = () => view().querySelector<HTMLElement>('[role=switch][aria-label="是否付费查看联系方式"]')!
  await waitFor('登录手机号')
  disturbNext(sandbox.world, 'GET user/baseInfo', { late: 300 })
  const late = useMineStore().baseInfoApi()
  disturbNext(sandbox.world, 'GET user/baseInfo', { lost: true })
  service().click()
  await waitFor('保存成功')
  await late
  expect(service().getAttribute('aria-checked')).toBe('true')
})
