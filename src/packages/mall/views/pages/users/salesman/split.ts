// Who gets what of a store's counter payments, as a salesman writes it: the rows of the form, and what must hold before it is sent.
import type { AllotContent, AllotRole } from '@/api/mall/merchant-payments'
import { add } from '@/infrastructure/utils/decimals'

export type SplitForm = { name: string; total_ratio: string } & Record<`${AllotRole}_ratio`, string> &
  Record<`${AllotRole}_type`, 1 | 2>

export interface SplitRole {
  role: AllotRole
  label: string
  /** As messages name it. */
  called: string
  /** The mall sets it. */
  isFixed?: boolean
}

export const splitRoles: readonly SplitRole[] = [
  { role: 'superiors', label: '商户上级返佣', called: '商户上级返佣' },
  { role: 'platform', label: '平台返佣', called: '平台返佣' },
  { role: 'purchaser_superior', label: '消费者上级返佣', called: '消费者上级返佣' },
  { role: 'purchaser', label: '消费者返佣', called: '消费者返佣' },
  { role: 'merchant', label: '商家自身', called: '商户自身返佣' },
  { role: 'salesman', label: '业务员', called: '业务员返佣' },
  { role: 'province_agent', label: '省级代理', called: '省级代理返佣', isFixed: true },
  { role: 'city_agent', label: '市级代理', called: '市级代理返佣', isFixed: true },
  { role: 'area_agent', label: '区县代理', called: '区县代理返佣', isFixed: true },
]

export const ratioKeys = ['total_ratio', ...splitRoles.map(({ role }) => `${role}_ratio` as const)] as const

/** The mall is paid in rice grains, everybody else in exchange coupons. */
export const emptySplit = () =>
  ({
    name: '',
    total_ratio: '',
    ...Object.fromEntries(
      splitRoles.flatMap(({ role }) => [
        [`${role}_ratio`, ''],
        [`${role}_type`, role === 'platform' ? 1 : 2],
      ]),
    ),
  }) as SplitForm

export const isFilled = (form: SplitForm) => ratioKeys.every((key) => Number(form[key]) > 0)

/** Why it can't be sent; nothing when it can. */
export function splitProblem(form: SplitForm) {
  const total = Number(form.total_ratio)
  if (!(total > 0.1 && total <= 99)) return '分配总比例取值必须在0.1-99%之间'
  if (!(Number(form.platform_ratio) >= 5)) return '平台返佣比例不能小于5%'
  const odd = splitRoles.find(({ role, isFixed }) => {
    const ratio = Number(form[`${role}_ratio`])
    return role !== 'platform' && !isFixed && !(ratio >= 1 && ratio <= 35)
  })
  if (odd) return `${odd.called}比例取值必须在1-35%之间`
  if (splitRoles.reduce((sum, { role }) => add(sum, form[`${role}_ratio`]), 0) !== 100) return '各角色返佣之和需为 100'
}

/** Ratios as the server writes them, with two decimals. */
export const toAllot = ({ name: _, ...form }: SplitForm) =>
  ({ ...form, ...Object.fromEntries(ratioKeys.map((key) => [key, Number(form[key]).toFixed(2)])) }) as AllotContent
