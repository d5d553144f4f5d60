/*
 * Runs records of two channels through toCards and checks the text, the active flag and the step
 * names of the resulting card. The huiju rows vary both status fields, because the second one
 * counts only at status 2.
 */
import { expect, test } from 'vitest'
import { toCards } from './contracts'

test.each<
  [channel: string, status: number, mch_status: number | undefined, text: string, isActive: boolean, steps: string[]]
>([
  ['huifu', 0, undefined, '系统审核中', false, []],
  ['huifu', 1, undefined, '签约成功', true, []],
  ['huifu', 2, undefined, '进件失败', false, ['查看原因', '去修改']],
  ['huifu', 7, undefined, '', false, []],
  ['huiju', 1, 2, '系统审核中', false, []],
  ['huiju', 2, 1, '进件成功', false, ['收款合同签约']],
  ['huiju', 2, 2, '签约成功', true, []],
  ['huiju', 2, 9, '', false, []],
  ['huiju', 4, undefined, '重新进件', false, ['重新进件']],
  ['huiju', -1, undefined, '未进件', false, ['申请进件']],
])('%s with %i and %s', (channel, status, mch_status, text, isActive, steps) => {
  // The channel is the key of the record, as toCards finds the provider by it.
  const [card] = toCards({ [channel]: { id: 1, status, mch_status, feedback: '', sign_info: '' } })
  expect(card).toMatchObject({ text, isActive })
  expect(card!.steps.map(({ name }) => name)).toEqual(steps)
})
