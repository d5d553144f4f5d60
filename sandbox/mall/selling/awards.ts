// A store divides the award in its sales, and sees what that has come to.
import type {
  AwardedName,
  getShareBenefitConfigApi,
  getShareBenefitDataApi,
  getShareBenefitStatisticsApi,
  SentShareBenefitConfig,
  setShareBenefitConfigApi,
  ShareBenefitStatistics,
} from '@/api/mall/store-awards'
import { amountOf, yuan } from '../../core/amounts'
import { answer, operations, saying, type Call } from '../../core/server'
import { awards, configOf, configure, roles, type AwardRole } from '../../trade/awards'
import { within } from '../../trade/periods'
import { takings } from '../../trade/orders'
import { deny, orderBy } from '../../trade/records'
import { ownedStore, staffedStore } from '../../trade/rights'

function sharingStore(call: Call, store = staffedStore(call)) {
  if (!store.shares) throw deny('店铺未开通奖励分配授权')
  return store
}

function given(call: Call) {
  const { id } = sharingStore(call)
  return awards(call.world)
    .filter(({ store }) => store === id)
    .filter(within(call.world, call.data.date))
}

/** "indirect_superior" as its figures are named: "IndirectSuperior". */
const named = (role: string) => role.replace(/(?:^|_)(\w)/g, (_, letter: string) => letter.toUpperCase()) as AwardedName

export default operations({
  'GET h5/merchant/getShareBenefitConfig': answer<typeof getShareBenefitConfigApi>((call) => {
    const config = configOf(call.world, sharingStore(call))
    if (!config) return undefined
    const none = { num: 0, rate: 0, type: 1 } as const
    const tier = { ...none, performance: 0 }
    return {
      shareholder_one: tier,
      shareholder_two: tier,
      shareholder_three: tier,
      director_one: none,
      director_two: none,
      director_three: none,
      ...config,
    }
  }),
  'POST h5/merchant/setShareBenefitConfig': answer<typeof setShareBenefitConfigApi>((call) => {
    const config = { ...call.data }
    delete config.mer_id
    configure(call.world, sharingStore(call, ownedStore(call)), config as SentShareBenefitConfig)
    return saying('保存成功')
  }),
  'GET h5/merchant/getShareBenefitStatistics': answer<typeof getShareBenefitStatisticsApi>((call) => {
    const orders = [...new Set(given(call).map(({ order }) => order))].map((id) => orderBy(call.world, id))
    return [
      { name: '奖励订单数', count: orders.length, field: '笔' },
      { name: '奖励订单总金额', count: yuan(takings(call.world, orders)), field: '元' },
    ]
  }),
  'GET h5/merchant/getShareBenefitData': answer<typeof getShareBenefitDataApi>((call) => {
    const all = given(call)
    const people = (rows: typeof all) => new Set(rows.map(({ person }) => person)).size
    const each = (Object.keys(roles) as AwardRole[]).map((role) => ({
      name: named(role),
      own: all.filter((award) => award.role === role),
    }))
    return {
      priceData: Object.fromEntries([
        ['sumPrice', yuan(amountOf(all))],
        ...each.map(({ name, own }) => [`sum${name}Price`, yuan(amountOf(own))]),
      ]) as ShareBenefitStatistics['priceData'],
      priceNum: Object.fromEntries([
        ['countNum', people(all)],
        ...each.map(({ name, own }) => [`count${name}Num`, people(own)]),
      ]) as ShareBenefitStatistics['priceNum'],
    }
  }),
})
