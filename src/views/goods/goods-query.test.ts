/*
 * Plays rows of presses through `pressSort`, each returned sort feeding the next press, and checks
 * the last one. A row lays its own starting fields over `start` and its rules over the shared
 * options, and compares only the fields it names.
 */
import { expect, test } from 'vitest'
import { pressSort, sortOptions, type Sort, type SortRules } from './goods-query'

const start: Sort = { order: 'price_asc', option: 0, control: 'option', sales: 0, price: 0, coupons: 0 }
/**
 * Three presses go to places 1, 2 and back to 0, where `undefined` takes the order of the option:
 * option 1 gives 'rate'.
 */
const homeRules: SortRules = { price: [undefined, 'price_desc', 'price_asc'], unmarked: ['price'] }

test.each<[string, ('sales' | 'price')[], SortRules, Partial<Sort>, Partial<Sort>]>([
  [
    "three presses end with the server's own order",
    ['price', 'price', 'price'],
    {},
    {},
    { order: '', price: 0, control: 'price' },
  ],
  [
    'and may take the mark away',
    ['price', 'price', 'price'],
    { unmarked: ['price'] },
    {},
    { order: '', control: 'option' },
  ],
  [
    'or lead back to the chosen option',
    ['price', 'price', 'price'],
    homeRules,
    { option: 1 },
    { order: 'rate', control: 'option' },
  ],
  [
    'one control begins anew after the other',
    ['sales', 'sales', 'price'],
    {},
    {},
    { order: 'price_asc', price: 1, sales: 0 },
  ],
  ['sales may have one order only', ['sales', 'sales'], { sales: ['sales'] }, {}, { order: 'sales', control: 'sales' }],
])('%s', (_, presses, rules, from, expected) => {
  const end = presses.reduce((sort, control) => pressSort(sort, control, { options: sortOptions, ...rules }), {
    ...start,
    ...from,
  })
  expect(end).toMatchObject(expected)
})
