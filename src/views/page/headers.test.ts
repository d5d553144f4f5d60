import { defineComponent, h, type Component } from 'vue'
import { expect, test, vi } from 'vitest'
import { onBackPress, topPage } from '@/platform/pages'
import { showPart } from '../../../tests/show-part'
import CHeader from './c-header.vue'
import INav from './i-nav.vue'

test.each<[string, Component]>([
  ['c-header', CHeader],
  ['i-nav', INav],
])('%s leads back, unless its left part is another one or empty', async (_, header) => {
  const { view } = await showPart(() =>
    h('div', [h(header), h(header, null, { left: () => '关闭' }), h(header, null, { left: () => [] })]),
  )
  expect(
    [...view().querySelectorAll('header')].map((bar) =>
      bar.querySelector('[aria-label=返回]') ? '返回' : bar.textContent,
    ),
  ).toEqual(['返回', '关闭', ''])
})

test('the arrow asks the page before it leaves, as the back key does', async () => {
  const mayStay = vi.fn().mockReturnValueOnce(true)
  const { tap } = await showPart(() => h(defineComponent(() => (onBackPress(mayStay), () => h(INav)))))
  const { id } = topPage()!
  await tap('返回')
  expect(topPage()!.id).toBe(id)
  await tap('返回')
  await vi.waitFor(() => expect(topPage()!.id).not.toBe(id))
})
