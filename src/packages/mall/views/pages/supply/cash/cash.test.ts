import { expect, test, vi } from 'vitest'
import { buyer } from '#sandbox/world/people'
import { disturbNext } from '#sandbox/core/controls'
import { goBack, openPage } from '@/platform/pages'
import { useMallAppStore } from '@/store/modules/mall-app'
import { cardsOf, removeCard } from '#sandbox/trade/payout-accounts'
import { withdrawals } from '#sandbox/trade/withdrawals'
import { showPage, type ShownPage } from '../../../../../../../tests/show-page'

const route = 'packages/mall/views/pages/supply/cash/index'
/** The title says the same. */
const withdraw = ({ view }: ShownPage) => view().querySelector<HTMLElement>('.send')!.click()

test('without a card nothing is sent: the way to a first one opens', async () => {
  const page = await showPage(route)
  await page.waitFor('快速选择已绑定银行卡')
  const { world } = page.sandbox
  const before = withdrawals(world).length
  for (const { id } of cardsOf(world, buyer.user_code)) removeCard(world, buyer.user_code, id)
  await page.tap('提现日志')
  await page.waitFor('没有更多内容啦~')
  await page.tap('返回')
  await page.waitFor('请选择银行卡')
  await page.type('提现金额', '100')
  withdraw(page)
  await page.waitFor('添加银行卡')
  expect(withdrawals(world)).toHaveLength(before)
})

test('saved cards that could not be had are asked for again, and need no list of banks', async () => {
  const page = await showPage('packages/mall/views/pages/supply/supply_chain/index')
  const { world } = page.sandbox
  disturbNext(world, 'GET user/extract/banklst', { status: 500 })
  disturbNext(world, 'GET user/bank_card/list', { status: 500 })
  await openPage(route)
  await page.waitFor('请选择银行卡')
  await page.tap('请选择银行卡')
  await page.waitFor('银行卡号：6214837550019289')
})

test('money goes to the card that shows, whatever was looked at before', async () => {
  const page = await showPage(route)
  await page.waitFor('6214837550019289')
  await page.tap('银行卡')
  await page.tap('结算账户')
  await page.waitFor('6217850000123456787')
  await page.tap('结算账户')
  await page.tap('银行卡')
  await page.waitFor('6214837550019289')
  await page.type('提现金额', '100')
  const { world } = page.sandbox
  const before = withdrawals(world).length
  // Done, although nobody hears of it.
  disturbNext(world, 'POST user/extract/create_boss_price', { lost: true })
  withdraw(page)
  await page.waitFor('提现申请已提交')
  withdraw(page)
  expect(withdrawals(world).slice(before)).toMatchObject([
    { way: 'bank card', bank: '招商银行', number: '6214837550019289', amount: 100 },
  ])
})

test('whoever comes back while their withdrawal is on its way makes no second one, and the wallet sees when it is through', async () => {
  const page = await showPage('packages/mall/views/pages/supply/supply_chain/index')
  const { world } = page.sandbox
  const figure = () => page.view().querySelector('.grains b')!.textContent
  await vi.waitFor(() => expect(figure()).toMatch(/\d/))
  const [before, held] = [withdrawals(world).length, figure()]
  disturbNext(world, 'POST user/extract/create_boss_price', { delay: 5000 })
  for (const visit of [1, 2]) {
    await openPage(route)
    await page.waitFor('6214837550019289')
    await page.type('提现金额', '100')
    withdraw(page)
    if (visit === 1) await goBack()
  }
  await page.waitFor('提现申请已提交，请等待审核')
  await vi.waitFor(() => expect(figure()).not.toBe(held))
  expect(withdrawals(world)).toHaveLength(before + 1)
})

test('whoever has no account at the payment provider can add one, also where its record comes without a number', async () => {
  const page = await showPage('packages/pexi/views/pages/mine/follow-list', {}, { as: 'newcomer' })
  const data = { bank_name: '', card_info: [] }
  disturbNext(page.sandbox.world, 'GET user/hf/list', { reply: { status: 200, message: '', data } })
  await openPage('packages/mall/views/pages/supply/settle_accounts/index')
  await page.waitFor('添加结算账户')
})

test('nobody reads that there is no way to withdraw because the mall is busy', async () => {
  const page = await showPage('packages/pexi/views/pages/mine/follow-list')
  // Nor has it answered when the app started.
  delete useMallAppStore().globalData.withdraw_type
  disturbNext(page.world, 'GET config', { status: 500 })
  await openPage(route)
  await page.waitFor('加载失败，点击重试')
  await page.tap('加载失败，点击重试')
  await page.waitFor('提现至')
})
