import { expect, test } from 'vitest'
import { emptyChoice, selectDefaultSku, type SkuGoods } from '@/views/goods/skus'
import { stepQuantity, typedQuantity } from './quantities'

const goods: SkuGoods = {
  store_name: '面膜',
  image: '',
  price: '43.00',
  stock: 10,
  unique: 'one',
  attr: [],
  sku: { '': { unique: 'one', sku: '', image: '', stock: 10, price: '43.00', ot_price: '59.00', svip_price: '' } },
}

test.each([
  { up: true, now: 2, least: 0, most: 3, becomes: 3 },
  { up: true, now: 3, least: 0, most: 3, becomes: 3, says: '拼团时间段内最多购买3件！' },
  { up: true, now: 10, least: 0, most: 0, becomes: 10, says: '购买数量不能超过库存' },
  { up: false, now: 2, least: 2, most: 0, becomes: 2, says: '单次购买件数不能少于2件！' },
  { up: false, now: 1, least: 0, most: 0, becomes: 1 },
  // At the most there is still a way back.
  { up: false, now: 3, least: 0, most: 3, becomes: 2 },
])('a step from $now between $least and $most', ({ up, now, least, most, becomes, says }) => {
  const choice = emptyChoice()
  selectDefaultSku(goods, choice)
  choice.productSelect.cart_num = now
  expect(stepQuantity(up, goods, choice, { least, most }, { period: '拼团', noMore: '购买数量不能超过库存' })).toBe(
    says,
  )
  expect(choice.productSelect.cart_num).toBe(becomes)
})

test.each([
  ['', 2],
  ['0', 2],
  ['-3', 2],
  ['4', 4],
  ['99', 5],
  ['2.7', 2],
])('typing "%s"', (typed, becomes) => {
  expect(typedQuantity(typed, 10, { least: 2, most: 5 })).toBe(becomes)
})
