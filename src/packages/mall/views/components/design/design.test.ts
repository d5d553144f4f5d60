import { expect, test } from 'vitest'
import type { DiyBlockConfig } from '@/api/mall/design'
import { storage } from '@/platform/storage'
import { blocksOf, takeFooter, turning } from './design'

const cart = { name: '购物车', link: '/packages/mall/views/pages/order_addcart/order_addcart' }
const block = (name: string, more = {}) => ({ name, timestamp: name, ...more }) as DiyBlockConfig

test('blocks stand in the order of their keys as texts, without the tab bar among them', () => {
  const value = {
    2: block('goodList'), 10: block('seckill'), 1: block('pageFoot', { status: { status: true }, menuList: [{ link: '' }, cart] }), 11: block('titles'),
  }
  const { blocks, footer } = takeFooter(blocksOf({ id: 7, value }))
  expect(blocks.map(({ name, did }) => [name, did])).toEqual([['seckill', 7], ['titles', 7], ['goodList', 7]])
  expect(footer).toBeDefined()
  expect([storage.get('FOOTER_BAR'), storage.get('FOOTER_ADDCART')]).toEqual([true, 1])
  expect(blocksOf({ id: 7 })).toEqual([])
})

test('a few goods turn in pages of three', () => {
  expect(turning(['A', 'B'], 7, 5).pages).toEqual([['A', 'B', 'A'], ['B', 'A', 'B'], ['A', 'B', 'A'], ['B']])
  expect(turning([1, 2, 3, 4, 5, 6, 7], 7, 5).pages).toEqual([[1, 2, 3], [4, 5, 6], [7]])
})
