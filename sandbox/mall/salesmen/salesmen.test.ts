// Salesmen, the stores that they bring in, and those who run them see the same records.
import { beforeEach, expect, it, test } from 'vitest'
import { approveAllotApi, getAllotApi } from '@/api/mall/merchant-payments'
import {
  getEnterprisesApi,
  getMerchantAllotApi,
  getPotentialMerchantsApi,
  getRewardTotalsApi,
  getSalesmanRewardsApi,
  saveMerchantAllotApi,
} from '@/api/mall/salesman'
import { Cache } from '@/infrastructure/request/mall-cache'
import { connect } from '../../../tests/connect'
import { createToken } from '../../core/tokens'
import { createSandbox, type Sandbox } from '../../index'
import { move } from '../../trade/orders'
import { trade } from '../../trade/records'
import { refundAll } from '../../trade/refunds'
import { balanceOf } from '../../trade/wallets'
import { buyer, merchant, salesman, secondMerchant, type Person } from '../../world/people'

let sandbox: Sandbox
const as = (person: Person) =>
  Cache.set('LOGIN_STATUS_TOKEN', createToken(sandbox.world, person.user_code, 'mall').token)

beforeEach(() => {
  sandbox = createSandbox()
  connect(sandbox)
  as(salesman)
})

it('shares hold once the merchant has confirmed them, and the agents keep theirs', async () => {
  const { active, customize } = (await getMerchantAllotApi({ mer_id: 1 })).data
  const proposal = {
    ...customize!.allot_content!,
    total_ratio: '9.00',
    purchaser_ratio: '30.00',
    superiors_ratio: '13.00',
    city_agent_ratio: '50.00',
  }
  await saveMerchantAllotApi({ ...proposal, mer_id: 1, name: '新方案' })
  expect((await getMerchantAllotApi({ mer_id: 1 })).data).toMatchObject({
    active,
    customize: { name: '新方案', status: 1 },
  })
  as(merchant)
  expect((await getAllotApi({ mer_id: 1 })).data.customize!.allot_content).toMatchObject({
    total_ratio: '9.00',
    city_agent_ratio: '5.00',
  })
  await approveAllotApi({ mer_id: 1 })
  as(salesman)
  expect((await getMerchantAllotApi({ mer_id: 1 })).data).toMatchObject({
    active: { total_ratio: '9.00' },
    customize: { status: 2 },
  })
})

it("an order that a buyer receives earns its store's salesman coupons, once", async () => {
  const { world } = sandbox
  await getRewardTotalsApi()
  const order = trade(world).orders.find(({ store, stage }) => store === 1 && stage === 'on its way')!
  const before = {
    totals: (await getRewardTotalsApi()).data,
    wallet: balanceOf(world, salesman.user_code, 'exchange coupons'),
  }
  move(world, order, 'received')
  const { data: after } = await getRewardTotalsApi()
  const gained = Number(after.sum_ticket) - Number(before.totals.sum_ticket)
  expect(gained).toBeGreaterThan(0)
  expect(Number(after.today_ticket) - Number(before.totals.today_ticket)).toBe(gained)
  expect(balanceOf(world, salesman.user_code, 'exchange coupons') - before.wallet).toBe(gained)

  const ask = { page: 1, limit: 50, begin_date: '', end_date: '9999', type: '' } as const
  const { list } = (await getSalesmanRewardsApi(ask)).data
  expect(list[0]).toMatchObject({ id: order.id, type: 2, merchant: { mer_name: '禾木生活馆' } })
  const firsts = (await getSalesmanRewardsApi({ ...ask, type: 1 })).data.list.map(({ merchant }) => merchant!.mer_name)
  expect(new Set(firsts).size).toBe(firsts.length)
  refundAll(world, order, '')
  expect((await getRewardTotalsApi()).data).toEqual(before.totals)
  expect(balanceOf(world, salesman.user_code, 'exchange coupons')).toBe(before.wallet)
})

test.each([
  ['a buyer', buyer, () => getPotentialMerchantsApi({ page: 1, limit: 10, u_long: '', u_lat: '' })],
  ['a merchant', merchant, () => getMerchantAllotApi({ mer_id: 1 })],
  ['a merchant who is named by nobody', secondMerchant, () => saveMerchantAllotApi({ mer_id: 10, name: '' } as never)],
])('%s is no salesman', async (_, person, ask) => {
  as(person)
  await expect(ask()).rejects.toMatch(/仅业务员|没有权限/)
  expect((await getEnterprisesApi({ status: 0 })).data).toEqual([])
})
