import { nextTick } from 'vue'
import { expect, test } from 'vitest'
import { pressBack } from '@/platform/pages'
import { chooseFrom, dialog, dialogs, sheets } from '@/platform/ui'
import { showPage } from '../../../tests/show-page'

test('the back key closes what lies on top: a dialog before the sheet below it', async () => {
  await showPage('packages/pexi/views/pages/publish/agreement')
  const answers = [chooseFrom(['拍照']), dialog({ title: '确定吗' })]
  await nextTick()
  pressBack()
  expect([dialogs.length, sheets.length]).toEqual([0, 1])
  await nextTick()
  pressBack()
  expect(await Promise.all(answers)).toEqual([-1, undefined])
})
