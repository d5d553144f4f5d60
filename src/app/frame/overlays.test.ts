import { nextTick } from 'vue'
import { expect, test } from 'vitest'
import { openPages, pressBack } from '@/platform/pages'
import { chooseFrom, dialog, dialogs, sheets } from '@/platform/ui'
import { preview, previewImages } from '@/platform/ui/image-preview'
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

test('a picture is called off by the back key also while its viewer is being loaded', async () => {
  await showPage('packages/pexi/views/pages/publish/agreement')
  const before = openPages().length
  previewImages(['https://a.example/1.jpg'])
  await nextTick()
  pressBack()
  expect([preview.value, openPages().length]).toEqual([undefined, before])
})
