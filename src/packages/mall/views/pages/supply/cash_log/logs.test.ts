import { expect, test } from 'vitest'
import type { ExtractRecord, SettleRecord } from '@/api/mall/payouts'
import { settlementRow, withdrawalRow } from './logs'

test.each<[Partial<ExtractRecord>, string, string]>([
  [{ status: 1 }, '成功', 'done'],
  [{ status: -1 }, '已拒绝', 'failed'],
  [{ status: 0 }, '申请中', 'waiting'],
  [{ status: 0, status_str: '银行处理中' }, '银行处理中', 'waiting'],
])('a withdrawal with %o: %s', (one, state, look) => {
  const row = withdrawalRow({ discount_amount: '0', ...one } as ExtractRecord)
  expect([row.state, row.look]).toEqual([state, look])
  expect(Object.fromEntries(row.facts)).toMatchObject({ 折现额度: '--', 手续费: '--' })
})

test.each<[Partial<SettleRecord>, string, unknown]>([
  [{ settle_stat: 'failed', settle_type: 'T1' }, '失败', 'T+1日结算'],
  [{ settle_stat: 'pending', settle_type: 'B' }, '处理中', ''],
  [{ settle_stat: 'other' as never }, '', ''],
])('a settlement with %o: %s', (one, state, way) => {
  const row = settlementRow(one as SettleRecord)
  expect([row.state, Object.fromEntries(row.facts)['结算方式']]).toEqual([state, way])
})
