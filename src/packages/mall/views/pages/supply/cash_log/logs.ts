// How withdrawals and settlements read in their logs.
import type { ExtractRecord, SettleRecord } from '@/api/mall/payouts'
import type { Page } from '@/platform/pages'
import { dialog } from '@/platform/ui'

/** Nothing, in numbers or in texts, is a dash. */
const shown = (value: unknown) => (Number(value) === 0 || value === undefined || value === null ? '--' : value)

const look = (succeeded: boolean, failed: boolean) => (succeeded ? 'done' : failed ? 'failed' : 'waiting')

export const withdrawalRow = (one: ExtractRecord) =>
  ({
    title: `提现到${one.bank_address}${one.bank_code}账户`,
    state: one.status_str || { 1: '成功', [-1]: '已拒绝' }[one.status] || '申请中',
    look: look(one.status === 1, one.status === -1),
    facts: [
      ['扣除米粒数', shown(one.actual_deduct_rice_grains)],
      ['提现金额', shown(one.extract_price)],
      ['实际到账', shown(one.actual_amount)],
      ['手续费', shown(one.service_charge)],
      ['米粒余额', shown(one.balance)],
      ['折现额度', shown(Number(one.discount_amount ?? 0))],
      ['时间', one.create_time],
    ],
  }) as const

const settleStates: Record<string, string> = { pending: '处理中', succeeded: '成功', failed: '失败' }
const settleTypes: Record<string, string> = { T1: 'T+1日结算', D1: 'D+1日结算' }

export const settlementRow = (one: SettleRecord) =>
  ({
    title: '提现结算单',
    state: settleStates[one.settle_stat] ?? '',
    look: look(one.settle_stat === 'succeeded', one.settle_stat === 'failed'),
    facts: [
      ['姓名', one.card_name || '--'],
      ['结算金额', shown(one.settle_amt)],
      ['卡号', one.card_no || '--'],
      ['手续费', shown(one.settle_fee_amt)],
      ['结算方式', settleTypes[one.settle_type] ?? ''],
      ['结算日期', one.settle_date],
    ],
  }) as const

/** Tells why something failed; whoever wants to can try again. */
export async function explain(page: Page, reason: string, { title, label }: { title?: string; label: string }) {
  const again = await dialog({
    title,
    content: `${label}: ${reason || '无，请联系客服查询'}`,
    cancelText: '关闭',
    confirmText: '重新申请',
  })
  if (again) await page.replace('packages/mall/views/pages/supply/cash/index')
}
