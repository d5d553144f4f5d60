// The division of a store's award as a form: what stands in it, what is missing, and what is sent.
import type {
  DirectorTier,
  PayoutKind,
  RateField,
  RegularRole,
  SentShareBenefitConfig,
  ShareBenefitConfig,
  ShareholderTier,
} from '@/api/mall/store-awards'
import type { Amount } from '@/api/shared'

export const kinds: { text: string; value: PayoutKind }[] = [
  { text: '米粒', value: 1 },
  { text: '券', value: 2 },
]

interface RegularRow {
  label: string
  rate: RateField
  type: `${RegularRole}_type`
  holder: string
  note?: string
}

const row = (label: string, role: RegularRole, holder: string, note?: string): RegularRow => ({
  label,
  rate: role === 'post' || role === 'selection' ? role : `${role}_rate`,
  type: `${role}_type`,
  holder,
  note,
})

export const regularRows = [
  row('省级代理', 'province', '请输入省级代理的分配比例'),
  row('市级代理', 'city', '请输入市级代理的分配比例'),
  row('区县代理', 'area', '请输入区县代理的分配比例'),
  row('直推奖励', 'superior', '请输入直推的分配比例'),
  row('间推奖励', 'indirect_superior', '请输入间推的分配比例', '(间推就是购买者，直接推荐人的上级)'),
  row('Nebri驿站', 'post', '请输入Nebri驿站的分配比例'),
  row('选品官', 'selection', '请输入选品官的分配比例'),
  row('消费者', 'self', '请输入消费者分配比例'),
  row('商户', 'merchant', '请输入商户分配比例'),
  row('业务员', 'salesman', '请输入业务员分配比例'),
]

export const shareholders: Record<ShareholderTier, string> = {
  shareholder_one: '一级股东',
  shareholder_two: '二级股东',
  shareholder_three: '三级股东',
}

/** `count` stands before the number of people that the tier needs, `holder` in its field. */
export const directors: Record<DirectorTier, { name: string; count: string; holder: string }> = {
  director_one: { name: '董事', count: '董事分红', holder: '请输入达标所需的三级股东人数' },
  director_two: { name: '荣誉董事', count: '荣誉董事', holder: '请输入达标所需的董事人数' },
  director_three: { name: '全球董事', count: '全球董事', holder: '请输入达标所需的荣誉董事人数' },
}

const each = <Key extends string, Value>(keys: readonly Key[], value: () => Value) =>
  Object.fromEntries(keys.map((key) => [key, value()])) as Record<Key, Value>
const none = (): { num: Amount; rate: Amount; type: PayoutKind } => ({ num: 0, rate: 0, type: 1 })

export const emptyConfig = (): ShareBenefitConfig => ({
  ...each(
    regularRows.map(({ rate }) => rate),
    () => 0,
  ),
  ...each(
    regularRows.map(({ type }) => type),
    () => 1 as const,
  ),
  merchant_partner: { add_amount: 0, rate: 0, type: 1, reduce_amount: 0 },
  ...each(Object.keys(shareholders) as ShareholderTier[], () => ({ ...none(), performance: 0 })),
  ...each(Object.keys(directors) as DirectorTier[], none),
})

const isSet = (value: Amount) => Boolean(Number(value))

/** Directors come from the highest shareholders, so there are none without them. */
export const hasTopShareholders = ({ shareholder_three: { num, performance, rate } }: ShareBenefitConfig) =>
  [num, performance, rate].every(isSet)

/** People, and amounts of whole yuan, once their field is left. */
export const wholeText = (text: Amount) => String(text).trim() && String(Math.trunc(Number(text)))

type Check = 'complete' | 'untouched' | { missing: string }

/** Of several gaps the last one is named. A shareholder may need nobody invited, which alone says nothing yet. */
export function checkShareholder(
  tier: ShareholderTier,
  { num, performance, rate }: ShareBenefitConfig[ShareholderTier],
): Check {
  if (!isSet(performance) && !isSet(rate)) return 'untouched'
  const gap = !isSet(rate)
    ? '分配比例'
    : !isSet(performance)
      ? '达标的团队总业绩'
      : String(num).trim() === ''
        ? '达标的直推总人数'
        : ''
  return gap ? { missing: `请输入${shareholders[tier]}${gap}` } : 'complete'
}

export function checkDirector(tier: DirectorTier, { num, rate }: ShareBenefitConfig[DirectorTier]): Check {
  if (!isSet(num) && !isSet(rate)) return 'untouched'
  const { count, holder } = directors[tier]
  return !isSet(rate) ? { missing: `请输入${count}分配比例` } : isSet(num) ? 'complete' : { missing: holder }
}

type RegularShares = Pick<ShareBenefitConfig, RateField | `${RegularRole}_type`>

/** What is sent, or the first thing that is missing. Tiers that nobody has touched stay out. */
export function toSent(config: ShareBenefitConfig): SentShareBenefitConfig | { missing: string } {
  const tiers: Partial<Pick<ShareBenefitConfig, ShareholderTier | DirectorTier>> = {}
  for (const tier of Object.keys(shareholders) as ShareholderTier[]) {
    const check = checkShareholder(tier, config[tier])
    if (typeof check === 'object') return check
    if (check === 'complete') tiers[tier] = config[tier]
  }
  for (const tier of Object.keys(directors) as DirectorTier[]) {
    const check = checkDirector(tier, config[tier])
    if (typeof check === 'object') return check
    if (check === 'complete') tiers[tier] = config[tier]
  }
  const { add_amount, rate, reduce_amount, type } = config.merchant_partner
  const orEmpty = (value: Amount) => (isSet(value) ? value : '')
  return {
    ...(Object.fromEntries(
      regularRows.flatMap(({ rate: field, type: kind }) => [
        [field, config[field]],
        [kind, config[kind]],
      ]),
    ) as RegularShares),
    merchant_partner: {
      add_amount: orEmpty(add_amount),
      rate: orEmpty(rate),
      type,
      reduce_amount: orEmpty(reduce_amount),
    },
    ...tiers,
  }
}
