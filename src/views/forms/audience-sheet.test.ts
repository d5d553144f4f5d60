// Who may take part, as it is sent.
import { h } from 'vue'
import { expect, test, vi } from 'vitest'
import { notice } from '@/platform/ui'
import { showPart } from '../../../tests/show-part'
import AudienceSheet from './audience-sheet.vue'

test('a place that was never chosen limits nobody; roles exclude "everybody"', async () => {
  const confirmed = vi.fn()
  const { tap, waitFor } = await showPart(() =>
    h(AudienceSheet, {
      show: true,
      title: '谁可以完成任务',
      roles: true,
      audience: { gender: 0, age: '0', range_type: 0 },
      onConfirm: confirmed,
    }),
  )
  await waitFor('确认')
  await tap('女')
  await tap('区县')
  await waitFor('保存')
  await tap('取消')
  await tap('确认')
  expect(notice.text).toBe('请选择角色')
  for (const role of ['体验官', '不限', '会员', '领主']) await tap(role === '不限' ? '体验官' : role)
  await tap('确认')
  expect(confirmed).toHaveBeenLastCalledWith({
    gender: 2,
    age: '0',
    range_type: 0,
    range_value: undefined,
    role: [2, 1, 3],
  })
})
