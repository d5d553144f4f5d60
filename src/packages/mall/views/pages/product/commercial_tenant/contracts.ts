// A store's registration with each payment provider: how far it is, and what the merchant can do next.
import type { PayContractRecord } from '@/api/mall/merchant-payments'

export type Step = 'apply' | 'sign' | 'reason' | 'mend'
type Look = 'waiting' | 'done' | 'failed' | 'open'
/**
 * A state without steps leaves the merchant nothing to do, and toCards then hands out an empty
 * list.
 */
interface State {
  text: string
  look: Look
  steps?: readonly { name: string; step: Step }[]
}

const refused = [
  { name: '查看原因', step: 'reason' },
  { name: '去修改', step: 'mend' },
] as const

const huifu: Record<number, State> = {
  [-1]: { text: '未进件', look: 'open' },
  0: { text: '系统审核中', look: 'waiting' },
  1: { text: '签约成功', look: 'done' },
  2: { text: '进件失败', look: 'failed', steps: refused },
}
/**
 * Status 2 is not listed, as the huiju channel turns to contracts there.
 */
const huiju: Record<number, State> = {
  [-1]: { text: '未进件', look: 'open', steps: [{ name: '申请进件', step: 'apply' }] },
  0: { text: '系统审核中', look: 'waiting' },
  1: { text: '系统审核中', look: 'waiting' },
  3: { text: '进件失败', look: 'failed', steps: refused },
  4: { text: '重新进件', look: 'open', steps: [{ name: '重新进件', step: 'apply' }] },
}
/** Once the second provider has taken the store, its contract counts. */
const contracts: Record<number, State> = {
  1: { text: '进件成功', look: 'open', steps: [{ name: '收款合同签约', step: 'sign' }] },
  2: { text: '签约成功', look: 'done' },
  3: { text: '已冻结', look: 'failed' },
  4: { text: '认证中', look: 'waiting' },
}

const channels: Record<
  string,
  { name: string; sign: string; states: (record: PayContractRecord) => State | undefined }
> = {
  huifu: { name: '汇付支付', sign: '付', states: ({ status }) => huifu[status] },
  huiju: {
    name: '汇聚支付',
    sign: '聚',
    // At status 2 the contract decides: with mch_status 1 the card reads 进件成功 and offers the
    // signature. At any other status mch_status is ignored, so status 1 with mch_status 2 stays
    // 系统审核中.
    states: ({ status, mch_status = 0 }) => (status === 2 ? contracts[mch_status] : huiju[status]),
  },
}

export const toCards = (records: Record<string, PayContractRecord>) =>
  Object.entries(records).map(([key, record]) => {
    // An unknown channel still gets a card, with empty name and sign. It has no states either, so
    // the next line falls back to an empty text, the look 'open' and no steps; the same happens to
    // a status that its table does not list.
    const { name = '', sign = '', states } = channels[key] ?? {}
    const { text = '', look = 'open', steps = [] } = states?.(record) ?? {}
    return { record, name, sign, text, look, steps, isActive: look === 'done' }
  })
