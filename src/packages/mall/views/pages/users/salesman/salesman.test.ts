import dayjs from 'dayjs'
import { expect, it, test } from 'vitest'
import { systemNotices } from '#sandbox/content/chats/news'
import { disturbNext } from '#sandbox/core/controls'
import { applications } from '#sandbox/trade/applications'
import { prospects, type Prospect } from '#sandbox/trade/prospects'
import { productBy, trade } from '#sandbox/trade/records'
import { codeOf } from '#sandbox/world/people'
import { openPage } from '@/platform/pages'
import { showPage } from '../../../../../../../tests/show-page'
import { countText } from '../good_auditing_list/rows'
import { daysText, monthOf } from './reward-days'
import { emptySplit, splitProblem } from './split'

const good = {
  total_ratio: '6',
  superiors_ratio: '8',
  platform_ratio: '12',
  purchaser_superior_ratio: '10',
  purchaser_ratio: '35',
  merchant_ratio: '12',
  salesman_ratio: '8',
  province_agent_ratio: '3.00',
  city_agent_ratio: '5.00',
  area_agent_ratio: '7.00',
}
test.each([
  [{}, undefined],
  [{ total_ratio: '0.1' }, '分配总比例取值必须在0.1-99%之间'],
  [{ total_ratio: '99.01' }, '分配总比例取值必须在0.1-99%之间'],
  [{ platform_ratio: '4.99' }, '平台返佣比例不能小于5%'],
  [{ salesman_ratio: '35.5' }, '业务员返佣比例取值必须在1-35%之间'],
  [{ salesman_ratio: '35.5', superiors_ratio: '' }, '商户上级返佣比例取值必须在1-35%之间'],
  [{ salesman_ratio: '7.99' }, '各角色返佣之和需为 100'],
  [{ superiors_ratio: '8.07', salesman_ratio: '7.93' }, undefined],
])('a split with %j: %s', (change, problem) => {
  expect(splitProblem({ ...emptySplit(), ...good, ...change })).toBe(problem)
})

test('days and counts as people read them', () => {
  expect(monthOf(dayjs('2024-02-10'))).toEqual({ begin_date: '2024-02-01', end_date: '2024-02-29' })
  expect(daysText({ begin_date: '2024-12-25', end_date: '2025-01-05' })).toBe('2024年12月（12月25日-1月5日）')
  expect([1, 10, 11, 20, 21, 99, 100].map(countText)).toEqual(['一', '十', '十一', '二十', '二十一', '九十九', '一百'])
})

it('nobody decides about an application that they have not seen', async () => {
  const page = await showPage('packages/mall/views/pages/users/salesman/index', {}, { as: 'salesman' })
  await page.waitFor('小厨私房菜')
  disturbNext(page.world, 'POST h5/salesman/get_apply_details', { status: 500 })
  await page.tap('小厨私房菜')
  await page.waitFor('加载失败，点击重试')
  expect(page.text()).not.toContain('提交')
  await page.tap('加载失败，点击重试')
  await page.waitFor('提交')
})

it('one retry brings back all that a broken line has taken away', async () => {
  const page = await showPage('packages/pexi/views/pages/mine/follow-list', {}, { as: 'salesman' })
  const lists = 'POST h5/salesman/get_enterprises_list'
  for (const operation of ['GET h5/salesman/get_user_channel', lists, lists])
    disturbNext(page.world, operation, { status: 500 })
  await openPage('packages/mall/views/pages/users/salesman/index')
  await page.waitFor('加载失败，点击重试')
  await page.tap('加载失败，点击重试')
  await page.waitFor('待审核(2)')
  await page.waitFor('已入驻(7)')
  await page.waitFor('商户邀请码：A10004')
})

it('a salesman refuses an application for a reason, which stands among those not let in', async () => {
  const page = await showPage('packages/mall/views/pages/users/salesman/index', {}, { as: 'salesman' })
  await page.waitFor('待审核(2)')
  await page.tap('小厨私房菜')
  await page.waitFor('深圳市小厨私房菜商贸有限公司')
  await page.tap('驳回')
  await page.tap('提交')
  await page.waitFor('驳回原因')
  await page.type('驳回原因', '证件照片反光')
  await page.tap('确认提交')
  await page.waitFor('提交成功！')
  await page.waitFor('待审核(1)')
  await page.tap('未入驻')
  await page.waitFor('小厨私房菜')
  await page.tap('小厨私房菜')
  await page.waitFor('证件照片反光')
  const [notice] = systemNotices(page.world)
  expect(notice!.to).toBe(codeOf('黄小厨'))
  expect(notice!.content).toContain('证件照片反光')
  expect(applications(page.world).filter(({ state }) => state === 'refused')).toHaveLength(2)
})

it('goods of a store come up for sale when its salesman approves them', async () => {
  const page = await showPage(
    'packages/mall/views/pages/users/commodity_audit/index',
    { mer_id: 1 },
    { as: 'salesman' },
  )
  const { id, name, specs } = trade(page.world).products.find(
    ({ store, station, review }) => store === 1 && !station && review === 'waiting',
  )!
  await page.waitFor(name)
  await page.tap(name)
  await page.waitFor('平台分类')
  await page.tap('商品规格')
  await page.waitFor(specs.length ? '多规格' : '单规格')
  await page.tap('提交')
  await page.waitFor('提交成功！')
  await expect.poll(() => page.text()).not.toContain(name)
  expect(productBy(page.world, id).review).toBe('approved')
})

it("what is noted on a visit stands first in the shop's history", async () => {
  const page = await showPage(
    'packages/mall/views/pages/users/salesman/note-record',
    { potential_id: 1 },
    { as: 'salesman' },
  )
  const [
    {
      visits: [{ note }],
    },
  ] = prospects(page.world) as [Prospect]
  await page.waitFor('已加载全部记录~')
  await page.tap('新增记录')
  await page.waitFor('备注信息')
  await page.type('请输入', '菜品照片拍好了，下周入驻')
  await page.tap('保存')
  await page.waitFor('菜品照片拍好了，下周入驻')
  expect(page.text().indexOf('菜品照片拍好了')).toBeLessThan(page.text().indexOf(note))
})
