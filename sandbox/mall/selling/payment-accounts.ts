// The account that a store's payments are split into, and its contracts with the payment providers.
import type { getMerchantRegionApi, MerchantRegion } from '@/api/mall/merchant'
import type {
  applyForHuijuApi,
  createHuijuOrderApi,
  getBankInfoApi,
  getBankListApi,
  getIndustryCategoryApi,
  getPayContractsApi,
  getRoutingRatioApi,
  getSplitAccountApi,
  openSplitAccountApi,
  SplitAccount,
} from '@/api/mall/merchant-payments'
import { answer, mallPaged, operations, saying, type Call } from '../../core/server'
import { applyForContract, openAccount } from '../../trade/payment-accounts'
import { providerBanks } from '../../trade/payout-accounts'
import { deny } from '../../trade/records'
import { ownedStore } from '../../trade/rights'
import { providerRate } from '../../trade/store-money'
import { regionsBelow } from '../../world/regions'

const kinds = { gt: '个体工商户', qy: '企业' }
const trades: Record<string, string[]> = {
  零售: [
    '便利店',
    '日用百货',
    '生鲜水果',
    '服饰鞋包',
    '数码家电',
    '图书文具',
    '鲜花绿植',
    '美妆护肤',
    '母婴玩具',
    '运动户外',
  ],
  餐饮: ['中餐', '小吃快餐', '咖啡茶饮', '烘焙甜品'],
  生活服务: ['洗衣维修', '美容美发', '宠物服务', '家政服务'],
  教育文化: ['培训', '书店', '摄影'],
  住宿旅游: ['酒店民宿', '户外活动'],
}
const industries = Object.entries(kinds).flatMap(([key, kind]) =>
  Object.entries(trades).flatMap(([trade, shops], group) =>
    shops.map((shop, at) => ({
      hj_key: `${key}-${String(group + 1).padStart(2, '0')}${String(at + 1).padStart(2, '0')}`,
      describe: `${kind}-${trade}-${shop}`,
    })),
  ),
)

/** Provinces, cities and districts by their numbers. The payment provider writes them with six digits. */
const regions = (parent: number, levels: number): Record<string, MerchantRegion> =>
  Object.fromEntries(
    regionsBelow(parent).map(({ id, name }) => [
      id,
      { id, name, huifu_code: String(id).padEnd(6, '0'), ...(levels > 1 && { items: regions(id, levels - 1) }) },
    ]),
  )

const apply = (call: Call) => {
  applyForContract(call.world, ownedStore(call))
  return saying('申请已提交')
}

export default operations({
  'GET h5/merchant/getAddressNew': answer<typeof getMerchantRegionApi>(() => regions(0, 3)),
  'GET getRoutingRatio': answer<typeof getRoutingRatioApi>(() => ({ ratio: (providerRate * 100).toFixed(2) })),
  'GET h5/merchant/getIndustryCategory': answer<typeof getIndustryCategoryApi>(({ data }) =>
    mallPaged(
      industries.filter(({ describe }) => describe.includes(data.keyword ?? '')),
      data,
    ),
  ),
  'POST h5/merchant/get_bank_list': answer<typeof getBankListApi>(({ data: { keyword, bank_code } }) =>
    providerBanks
      .filter((bank) => (bank_code ? bank.bank_code === bank_code : keyword && bank.bank_name.includes(keyword)))
      .slice(0, 10),
  ),
  /** What the recognition service reads. */
  'POST h5/merchant/getBankInfo': answer<typeof getBankInfoApi>(({ me, data }) => {
    if (!data.url) throw deny('请上传图片')
    return { bankName: '招商银行', cardNumber: `6225880100${String(me.id).padStart(6, '0')}` }
  }),

  'POST h5/merchant/get_open_an_account': answer<typeof getSplitAccountApi>((call) => {
    const { account, huiju } = ownedStore(call).settings
    if (!account) return undefined
    const { three_in_one, sfz_f, sfz_z, xkz, bank_img } = account
    const { bank_name, bank_code, card_no, prov_id, area_id, branch_code, bank_acct_type } = account
    return {
      ...account,
      huiju_status: huiju.status,
      attach_files: { three_in_one, sfz_f, sfz_z, xkz, bank_img },
      card_info: { bank_name, bank_code, card_no, prov_id, area_id, branch_code, bank_acct_type },
    }
  }),
  'POST h5/merchant/openAnAccountNew': answer<typeof openSplitAccountApi>((call) => {
    openAccount(call.world, ownedStore(call), call.data as SplitAccount)
    return saying('提交成功，请等待审核')
  }),

  'GET h5/merchant/getApplicationSubmissionRecord': answer<typeof getPayContractsApi>((call) => {
    const { id, settings } = ownedStore(call)
    const { account, huiju } = settings
    return {
      huifu: { id: id * 10 + 1, status: account?.status ?? -1, feedback: account?.feedback ?? '', sign_info: '' },
      huiju: {
        id: id * 10 + 2,
        ...huiju,
        sign_info: `${new URL(call.http.req.url).origin}/sandbox/site/contract?store=${id}`,
      },
    }
  }),
  'POST h5/merchant/applyForHuiju': answer<typeof applyForHuijuApi>(apply),
  'POST h5/merchant/huijuCreateOrder': answer<typeof createHuijuOrderApi>(apply),
})
