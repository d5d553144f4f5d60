// Coupons on their way to rice grains, and what the market tells of it.
import { expect, test, vi } from 'vitest'
import { setFirstPayPasswordApi } from '@/api/mall/user'
import { goBack, openPage, topPage } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { disturbNext } from '#sandbox/core/controls'
import { exchangeCoupons } from '#sandbox/trade/coupon-market'
import { couponTrades } from '#sandbox/trade/coupon-trades'
import { balanceOf, pay } from '#sandbox/trade/wallets'
import { buyer, merchant } from '#sandbox/world/people'
import { showPage } from '../../../../../../../tests/show-page'

const folder = 'packages/mall/views/pages/supply/new_convert_rice_grains'

test('coupons are exchanged once, by who knows the password, and everybody sees it', async () => {
  const app = await showPage('packages/pexi/views/pages/mine/follow-list')
  const { world } = app.sandbox
  // The page opens while the mall is busy.
  disturbNext(world, 'POST ticket/rate/change', { reply: { status: 400, message: '系统繁忙' } })
  await openPage(`${folder}/exchangeOut`)
  const has = () =>
    [balanceOf(world, buyer.user_code, 'exchange coupons'), balanceOf(world, buyer.user_code, 'rice grains')] as const
  const [coupons, grains] = has()
  await setFirstPayPasswordApi({ type: 0, account: buyer.mobile, pwd: '246810', re_pwd: '246810', sms_code: '9307' })
  await vi.waitFor(() => expect(app.view().querySelector('input')!.disabled).toBe(false))

  await app.type('兑换券数量', '99999')
  await app.waitFor('温馨提示')
  await app.tap('我知道了')
  await app.type('兑换券数量', '1.5')
  await app.tap('提交')
  expect(notice.text).toBe('兑换券只能整张兑出')
  await app.type('兑换券数量', '10')
  await app.tap('提交')
  await app.tap('确认')
  expect(notice.text).toBe('请输入二级密码')
  await app.type('输入二级密码', '111111')
  await app.tap('确认')
  await vi.waitFor(() => expect(notice.text).toBe('二级密码错误'))
  expect(has()).toEqual([coupons, grains])
  await app.type('输入二级密码', '246810')
  await Promise.all([app.tap('确认'), app.tap('确认')])
  await vi.waitFor(() => expect(notice.text).toBe('兑换成功'))
  expect(has()[0]).toBeCloseTo(coupons - 10)
  expect(has()[1]).toBeGreaterThan(grains)

  await openPage(`${folder}/index`)
  await app.waitFor(String(buyer.mall_uid))
  const rows = () => [...app.view().querySelectorAll('.trades [role=row]')].slice(1).map((row) => row.textContent)
  /** The newest of their own trades. Others trade too, and finished orders bring coupons at any moment. */
  const ownTrade = () =>
    vi.waitFor(() => {
      const found = rows().find((row) => row?.includes(`${buyer.mall_uid}查证`))
      expect(found).toBeTruthy()
      return found
    })
  await ownTrade()
  await app.tap('兑出')
  await ownTrade()
  app.view().querySelector<HTMLElement>('.trades button')!.click()
  await vi.waitFor(() => expect(notice.text).toBe('正在上链中'))

  // The feed grows at its top by itself, past gifts with the same numbers. What it pushes down goes on to the chain all the same.
  await app.tap('全部')
  const own = await ownTrade()
  pay(world, merchant.user_code, 'credit', 500, { cause: 'test', title: '' })
  pay(world, merchant.user_code, 'exchange coupons', 50, { cause: 'test', title: '' })
  for (let coupons = 1; coupons < 20; coupons += 1) {
    world.advance(4000)
    exchangeCoupons(world, merchant.user_code, 1)
  }
  const ownRow = () => rows().indexOf(own!)
  await vi.waitFor(() => expect(ownRow()).toBeGreaterThan(18))
  app.view().querySelectorAll<HTMLElement>('.trades button')[ownRow()]!.click()
  await app.waitFor('支付宝扫码查证（首次需授权）')
})

test('after a long look elsewhere no trade is missing between the new ones and the old ones', async () => {
  const app = await showPage(`${folder}/index`)
  const { world } = app.sandbox
  await app.tap('兑出')
  const numbers = () =>
    [...app.view().querySelectorAll('.trades [role=row]')].slice(1).map((row) => row.children[2]!.textContent)
  await vi.waitFor(() => expect(numbers().length).toBeGreaterThan(10))
  await openPage(`${folder}/myExchange`)
  pay(world, merchant.user_code, 'credit', 5000, { cause: 'test', title: '' })
  pay(world, merchant.user_code, 'exchange coupons', 500, { cause: 'test', title: '' })
  for (let coupons = 1; coupons <= 25; coupons += 1) {
    world.advance(4000)
    exchangeCoupons(world, merchant.user_code, coupons)
  }
  await goBack()
  await vi.waitFor(() => expect(numbers()[0]).toContain('25'))
  const made = couponTrades(world)
    .filter(({ kind }) => kind === 'exchange')
    .map(({ coupons }) => String(coupons))
  expect(numbers()).toEqual(made.slice(0, numbers().length))
})

test.each([
  ['buyer', '4'],
  ['newcomer', '53'],
])('the board of the %s goes on with place %s', async (as, place) => {
  const app = await showPage(`${folder}/ranking`, {}, { as })
  await vi.waitFor(() => expect(app.view().querySelector('section .holder i')?.textContent).toBe(place))
  // Nobody comes with coupons.
  if (as === 'newcomer') await app.waitFor('柚子(未上榜)')
})

test.each([
  ['the market', ['index', 'exchangeOut', 'myExchange', 'exchangeOut'], `${folder}/index`],
  [
    'the wallet, for who came to the market from their records',
    ['myExchange', 'index'],
    'packages/mall/views/pages/supply/supply_chain/index',
  ],
] as const)('the way back leads to %s', async (_, [first, ...others], to) => {
  const app = await showPage(`${folder}/${first}`)
  for (const name of others) await openPage(`${folder}/${name}`)
  await app.tap('返回')
  await vi.waitFor(() => expect(topPage()!.route).toBe(to))
})
