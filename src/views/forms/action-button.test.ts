// What is being sent can't be written on, unless the work itself asks something.
import { h } from 'vue'
import { expect, test, vi } from 'vitest'
import { topPage } from '@/platform/pages'
import { dialog, dialogs, holdsTaps } from '@/platform/ui'
import { showPart } from '../../../tests/show-part'
import ActionButton from './action-button.vue'

test('the button of a form holds the page until the outcome, and lets go for a question', async () => {
  let end = () => {}
  const save = async () => {
    if (!(await dialog({ content: '确定保存？' }))) return
    await new Promise<void>((resolve) => {
      end = resolve
    })
  }
  const { tap, view } = await showPart(() => [
    h('input', { 'aria-label': '姓名' }),
    h(ActionButton, { sends: true, onClick: save }, () => '保存'),
  ])
  const field = view().querySelector('input')!
  field.focus()
  await tap('保存')
  // An iPhone would leave the keyboard open.
  expect(document.activeElement).not.toBe(field)
  const held = () => holdsTaps(topPage()!)
  expect(held()).toBe(false)
  dialogs[0]!.answer(true)
  await vi.waitFor(() => expect(held()).toBe(true))
  end()
  await vi.waitFor(() => expect(held()).toBe(false))
})
