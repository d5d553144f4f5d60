import { expect, test, vi } from 'vitest'
import { getShareBenefitDataApi, setShareBenefitConfigApi, type ShareBenefitConfig } from '@/api/mall/store-awards'
import { openPage } from '@/platform/pages'
import { disturbNext } from '#sandbox/core/controls'
import { awards } from '#sandbox/trade/awards'
import { move } from '#sandbox/trade/orders'
import { productBy, trade } from '#sandbox/trade/records'
import { showPage } from '../../../../../../tests/show-page'
import { checkDirector, checkShareholder, emptyConfig, toSent } from './awardAllot/config'

const mer_id = 1

test('a store divides its award, the next finished order is shared out that way, and the figures tell of it', async () => {
  const { world, waitFor, tap, view } = await showPage(
    'packages/mall/views/pages/award/awardAllot/index',
    { mer_id },
    { as: 'merchant' },
  )
  await waitFor('常规奖励')
  const field = (holder: string) => view().querySelector<HTMLInputElement>(`[placeholder="${holder}"]`)!
  const fill = (holder: string, text: string) => {
    field(holder).value = text
    field(holder).dispatchEvent(new Event('input'))
  }
  fill('请输入消费者分配比例', '90')
  await tap('保存')
  await waitFor('分配比例总和不能超过100%')
  fill('请输入消费者分配比例', '20')
  await tap('保存')
  await waitFor('保存成功')

  const marked = (id: number) => productBy(world, id).more?.is_share_benefit
  const order = trade(world).orders.find(
    ({ store, station, stage, lines }) =>
      store === mer_id &&
      !station &&
      stage === 'received' &&
      lines.every(({ product, open }) => open && marked(product)),
  )!
  const award = order.lines.reduce(
    (all, { product, sku, open }) =>
      all +
      open * Number(productBy(world, product).skus.find(({ unique }) => unique === sku)!.more!.share_benefit_price),
    0,
  )
  const sumOf = async () =>
    Number((await getShareBenefitDataApi({ mer_id, date: 'today' })).data.priceData!.sumSelfPrice)
  const before = await sumOf()
  move(world, order, 'finished')
  const given = awards(world).filter((one) => one.order === order.id)
  expect(given.find(({ role }) => role === 'self')).toMatchObject({
    person: order.buyer,
    amount: expect.closeTo(award * 0.2, 1),
  })
  expect(
    trade(world).ledger.find(({ account, cause }) => account === 'store 1' && cause === `order ${order.id} award`)!
      .amount,
  ).toBeCloseTo(-given.reduce((all, { amount }) => all + amount, 0))
  expect((await sumOf()) - before).toBeCloseTo(award * 0.2, 1)
  await expect(setShareBenefitConfigApi({ ...emptyConfig(), mer_id: 2 })).rejects.toBe('您没有权限进行此操作')
})

test('directors open with the highest shareholders; what was changed is dropped by "取消"', async () => {
  const { waitFor, tap, view } = await showPage(
    'packages/mall/views/pages/award/awardAllot/index',
    { mer_id },
    { as: 'merchant' },
  )
  await waitFor('常规奖励')
  const field = (group: string, holder: string) =>
    view().querySelector<HTMLInputElement>(`[aria-label="${group}"] [placeholder="${holder}"]`)!
  const directors = () => field('董事', '请输入达标所需的三级股东人数')
  expect(directors().disabled).toBe(false)
  const performance = field('三级股东', '请输入达标的团队总业绩')
  performance.value = ''
  performance.dispatchEvent(new Event('input'))
  await vi.waitFor(() => expect(directors().disabled).toBe(true))
  await tap('保存')
  await waitFor('请输入三级股东达标的团队总业绩')
  await tap('取消')
  await vi.waitFor(() => expect(directors().disabled).toBe(false))
})

test('a store that has never divided its award can do so', async () => {
  const { sandbox, waitFor } = await showPage('packages/mall/views/pages/award/index', { mer_id }, { as: 'merchant' })
  disturbNext(sandbox.world, 'GET h5/merchant/getShareBenefitConfig', { reply: { status: 200, message: '', data: [] } })
  await openPage('packages/mall/views/pages/award/awardAllot/index', { mer_id })
  await waitFor('常规奖励')
})

test.each([
  [{ num: '3' }, 'untouched'],
  [{ num: 0, performance: 10, rate: 5 }, 'complete'],
  [{ num: '', performance: 10, rate: 5 }, { missing: '请输入二级股东达标的直推总人数' }],
  [{ rate: 5 }, { missing: '请输入二级股东达标的团队总业绩' }],
  [{ performance: 10 }, { missing: '请输入二级股东分配比例' }],
])('shareholders with %j: %j', (tier, outcome) => {
  expect(checkShareholder('shareholder_two', { num: 0, performance: 0, rate: 0, type: 1, ...tier })).toEqual(outcome)
})

test.each([
  [{}, 'untouched'],
  [{ num: 2, rate: 5 }, 'complete'],
  [{ rate: 5 }, { missing: '请输入达标所需的三级股东人数' }],
  [{ num: 2 }, { missing: '请输入董事分红分配比例' }],
])('directors with %j: %j', (tier, outcome) => {
  expect(checkDirector('director_one', { num: 0, rate: 0, type: 1, ...tier })).toEqual(outcome)
})

test('only complete tiers are sent, and nothing that the server has added', () => {
  const config = {
    ...emptyConfig(),
    id: 5,
    create_time: '2026-01-01',
    shareholder_one: { num: 0, performance: 100, rate: 5, type: 2 },
  } as ShareBenefitConfig
  const sent = toSent(config)
  expect(sent).toMatchObject({
    shareholder_one: { num: 0, type: 2 },
    merchant_partner: { add_amount: '', rate: '', reduce_amount: '', type: 1 },
  })
  for (const left of ['id', 'create_time', 'shareholder_two', 'director_one']) expect(sent).not.toHaveProperty(left)
})
