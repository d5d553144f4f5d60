import { createApp } from 'vue'
import { expect, test, vi } from 'vitest'
import type { DiyBlockConfig } from '@/api/mall/design'
import { createLife, lifeKey } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { blocksOf, takeFooter, turning, useBlockData } from './design'

const cart = { name: '购物车', link: '/packages/mall/views/pages/order_addcart/order_addcart' }
const block = (name: string, more = {}) => ({ name, timestamp: name, ...more }) as DiyBlockConfig

test('blocks stand in the order of their keys as texts, without the tab bar among them', () => {
  const value = {
    2: block('goodList'),
    10: block('seckill'),
    1: block('pageFoot', { status: { status: true }, menuList: [{ link: '' }, cart] }),
    11: block('titles'),
  }
  const { blocks, footer } = takeFooter(blocksOf({ id: 7, value }))
  expect(blocks.map(({ name, did }) => [name, did])).toEqual([
    ['seckill', 7],
    ['titles', 7],
    ['goodList', 7],
  ])
  expect(footer).toBeDefined()
  expect([storage.get('FOOTER_BAR'), storage.get('FOOTER_ADDCART')]).toEqual([true, 1])
  expect(blocksOf({ id: 7 })).toEqual([])
})

test('a few goods turn in pages of three', () => {
  expect(turning(['A', 'B'], 7, 5).pages).toEqual([['A', 'B', 'A'], ['B', 'A', 'B'], ['A', 'B', 'A'], ['B']])
  expect(turning([1, 2, 3, 4, 5, 6, 7], 7, 5).pages).toEqual([[1, 2, 3], [4, 5, 6], [7]])
})

test('what has run out is asked for anew, also when that fails at first', async () => {
  vi.useFakeTimers({ now: 1_800_000_000_000 })
  const replies = [{ stop: Date.now() + 60_000 }, undefined, { stop: Date.now() + 900_000 }]
  const ask = vi.fn(async () => {
    const data = replies.shift()
    if (!data) throw new Error('no connection')
    return { data }
  })
  let sale!: ReturnType<typeof useBlockData<{ stop: number }>>
  const life = createLife()
  const app = createApp({
    setup() {
      sale = useBlockData(ask, ({ stop }) => stop)
    },
    render: () => null,
  }).provide(lifeKey, life)
  app.mount(document.createElement('div'))
  life.show()
  await vi.advanceTimersByTimeAsync(59_000)
  expect(ask).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(32_000)
  expect([ask.mock.calls.length, sale.value]).toEqual([3, { stop: 1_800_000_900_000 }])
  app.unmount()
  vi.useRealTimers()
})
