/*
 * Checks how the stock of several SKUs is changed at once, and how a change is judged when its
 * answer got lost. The first table sends rows through applyBatch and compares both the stock
 * afterwards and what goes to the server. The second makes up what was held before and after, and
 * asks areMade.
 */
import { expect, test } from 'vitest'
import { applyBatch, areMade, changesOf, stockAfter, type StockBatch, type StockRow } from './stock-changes'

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

// With a target of 6, stocks of 5, 0 and 8 send 1 and 6 to add and 2 to take. The one that already
// has 6 sends nothing, as its amount is 0.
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

// Amounts are signed, and 220 and 5 were held before. In the second case one piece left and one
// was sold, which makes 0 in all: no nearer to 30, so not done.
test.each<[what: string, added: number[], stocks: number[], sold: number, made: boolean]>([
  ['nothing came through', [30, 0], [220, 5], 0, false],
  ['nothing came through, one piece was sold', [30, 0], [219, 5], 1, false],
  ['done, and as many were sold', [2, 0], [220, 5], 2, true],
  ['done, and one is ordered but not paid', [30, 0], [249, 5], 0, true],
  ['moved from one SKU to the other', [3, -3], [223, 2], 0, true],
  ['not moved, but sold', [3, -3], [220, 4], 1, false],
])('a lost answer: %s', (_, added, stocks, sold, made) => {
  const held = (numbers: number[], sales: number) =>
    ({ attrValue: numbers.map((stock, value_id) => ({ value_id, stock })), sales }) as Parameters<typeof areMade>[1]
  const changes = added.map((number, value_id) => ({
    value_id,
    stock: Math.abs(number),
    type: number < 0 ? (2 as const) : (1 as const),
  }))
  expect(areMade(changes, held([220, 5], 100), held(stocks, 100 + sold))).toBe(made)
})
