import { h, type Component } from 'vue'
import { expect, test } from 'vitest'
import { showPart } from '../../../tests/show-part'
import CHeader from './c-header.vue'
import INav from './i-nav.vue'

test.each<[string, Component]>([['c-header', CHeader], ['i-nav', INav]])('%s leads back, unless its left part is another one or empty', async (_, header) => {
  const { view } = await showPart(() => h('div', [h(header), h(header, null, { left: () => '关闭' }), h(header, null, { left: () => [] })]))
  expect([...view().querySelectorAll('header')].map((bar) => bar.querySelector('[aria-label=返回]') ? '返回' : bar.textContent)).toEqual(['返回', '关闭', ''])
})
