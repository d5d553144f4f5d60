import { expect, test } from 'vitest'
import { applyBatch, changesOf, stockAfter, type StockBatch, type StockRow } from './stock-changes'

const row = (before: number, change: Partial<StockRow> = {}): StockRow => ({
  value_id: before,
  sku: '',
  detail: '',
  image: '',
  price: 1,
  before,
  taking: false,
  amount: '',
  ...change,
})

test.each<[what: string, batch: StockBatch, stocks: number[], after: number[], sent: [amount: number, type: 1 | 2][]]>([
  [
    'a stock for each',
    { taking: false, amount: '', target: '6' },
    [5, 0, 8, 6],
    [6, 6, 6, 6],
    [
      [1, 1],
      [6, 1],
      [2, 2],
    ],
  ],
  [
    'never less than nothing',
    { taking: true, amount: '3', target: '' },
    [5, 2],
    [2, 0],
    [
      [3, 2],
      [2, 2],
    ],
  ],
  ['sold out', { taking: false, amount: '', target: '0' }, [5], [0], [[5, 2]]],
  ['nothing typed', { taking: true, amount: '', target: '' }, [5], [5], []],
])('many at once: %s', (_, batch, stocks, after, sent) => {
  const rows = stocks.map((stock) => row(stock))
  for (const one of rows) applyBatch(one, batch)
  expect(rows.map(stockAfter)).toEqual(after)
  expect(changesOf(rows).map(({ stock, type }) => [stock, type])).toEqual(sent)
})
