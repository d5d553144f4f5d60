// The dialogs and the sheet report what was tapped; who closes them differs.
import { createApp, h, nextTick, ref, type Component } from 'vue'
import { afterEach, expect, test, vi } from 'vitest'
import { pageKey, pressBack, type Page } from '@/platform/pages'
import CModal from './c-modal.vue'
import CustomPopup from './custom-popup.vue'
import GNewModal from './g-new-modal.vue'
import IModal from './i-modal.vue'
import PageSheet from './page-sheet.vue'

let stop = () => {}
afterEach(() => stop())

async function show(component: Component, props: Record<string, unknown>) {
  document.body.innerHTML = '<button id="opener"></button><div id="app"></div>'
  document.querySelector<HTMLElement>('#opener')!.focus()
  const heard: string[] = []
  const listeners = (component === CustomPopup ? ['onConfirm', 'onClose'] : ['confirm', 'close', 'change']).map(
    (name) => [`on${name[0]!.toUpperCase()}${name.slice(1)}`, () => heard.push(name)],
  )
  const dialog = ref<{ open: () => void }>()
  const app = createApp(() =>
    h(component, { ref: dialog, content: '确定吗', ...Object.fromEntries(listeners), ...props }),
  )
  app.provide(pageKey, { onTop: ref(true) } as unknown as Page)
  app.mount('#app')
  stop = () => app.unmount()
  dialog.value!.open()
  await nextTick()
  heard.length = 0
  return heard
}

/** A dialog on its way out is no longer open. */
const isOpen = () => !document.querySelector('[role=dialog]')!.className.includes('leave')
const button = (name: string) =>
  [...document.querySelectorAll<HTMLElement>('[role=dialog] button')].find((one) =>
    [one.textContent, one.getAttribute('aria-label')].includes(name),
  )
const mask = () => document.querySelector<HTMLElement>('.van-overlay')!.click()

test.each<[name: string, Component, Record<string, unknown>, tap: string, heard: string, open: boolean]>([
  ['buttons leave the closing to the host', IModal, {}, '确定', 'confirm', true],
  ['buttons leave the closing to the host', IModal, {}, '取消', 'close', true],
  ['a tap beside it says nothing', IModal, {}, 'mask', '', false],
  ['isMaskClick blocks that tap', IModal, { isMaskClick: true }, 'mask', '', true],
  ['the back key closes it', IModal, {}, 'back', '', false],
  ['the back key refuses where it may not close', IModal, { isMaskClick: true }, 'back', 'close', true],
  ['the round button says nothing', IModal, { showXBtn: true }, '关闭', '', false],

  ['buttons leave the closing to the host', CModal, {}, '确定', 'confirm', true],
  ['every closing is a change', CModal, {}, 'mask', 'change', false],
  ['mask_click allows that tap', CModal, { mask_click: false }, 'mask', '', true],
  ['the round button closes', CModal, { showXBtn: true }, '关闭', 'change', false],
  ['or only asks for it', CModal, { showXBtn: true, xBtnIsEmitClose: true }, '关闭', 'close', true],

  ['one button, even without a text', GNewModal, { btn_type: '1', confirmText: '' }, '我知道了', 'confirm', true],
  ['two buttons', GNewModal, { btn_type: '2' }, '取消', 'close', true],
  ['every closing is a change', GNewModal, {}, 'mask', 'change', false],

  ['confirming closes the sheet', CustomPopup, {}, '确认', 'onConfirm', false],
  ['unless the host wants it open', CustomPopup, { click_confirm_close: false }, '确认', 'onConfirm', true],
  ['its cross reports', CustomPopup, { is_mask_click: false }, '关闭', 'onClose', false],
])('%s', async (_, component, props, tap, events, open) => {
  const heard = await show(component, props)
  if (tap === 'mask') mask()
  else if (tap === 'back') expect(pressBack()).toBe(true)
  else button(tap)!.click()
  await nextTick()
  await nextTick()
  expect(isOpen()).toBe(open)
  expect(heard.join()).toBe(events)
})

test('an empty text leaves its button out', async () => {
  await show(CModal, { cancelText: '', confirmText: '好' })
  expect([button('取消'), button('好')?.textContent]).toEqual([undefined, '好'])
})

test('the focus goes into the dialog and comes back', async () => {
  await show(IModal, {})
  await nextTick()
  expect(document.activeElement?.getAttribute('role')).toBe('dialog')
  mask()
  await nextTick()
  expect(document.activeElement?.id).toBe('opener')
})

test('one "yes" counts once, while its work goes on and when the dialog is on its way out', async () => {
  let finish = () => {}
  let runs = 0
  const onConfirm = () =>
    new Promise<void>((resolve) => {
      runs += 1
      finish = resolve
    })
  await show(IModal, { onConfirm })
  button('确定')!.click()
  button('确定')!.click()
  expect(runs).toBe(1)
  mask()
  finish()
  await nextTick()
  await nextTick()
  button('确定')!.click()
  expect(runs).toBe(1)
})

test('a sheet makes its content anew at each opening', async () => {
  const made = vi.fn()
  const Content = { setup: () => (made(), () => h('p')) }
  const shown = ref(false)
  const app = createApp(() =>
    h(
      PageSheet,
      {
        show: shown.value,
        'onUpdate:show': (now: boolean) => {
          shown.value = now
        },
      },
      () => h(Content),
    ),
  )
  app
    .provide(pageKey, { onTop: ref(true) } as unknown as Page)
    .mount(document.body.appendChild(document.createElement('div')))
  stop = () => app.unmount()
  for (const open of [true, false, true]) {
    shown.value = open
    await nextTick()
  }
  expect(made).toHaveBeenCalledTimes(2)
})
