/*
 * Builds small goods by hand and runs the choosing rules on them: the first offer, renewal after a
 * reload, choices that can't be bought, and counting pieces. Most tests begin with `offer`, which
 * gives a choice already set to the default SKU. The rules change that choice in place and write
 * the chosen values into the goods' own groups, so the order of the calls within a test matters.
 */
import { reactive } from 'vue'
import { expect, test } from 'vitest'
import {
  applySkuKey,
  chooseValue,
  emptyChoice,
  refusalOf,
  renewSku,
  selectDefaultSku,
  stepCartNum,
  toStep,
  type SkuGoods,
} from './skus'

const group = (attr_name: string, ...attr_values: string[]) => ({
  attr_name,
  attr_values,
  attr_value: attr_values.map((attr) => ({ attr })),
})
const row = (sku: string, stock: number, more = {}) => ({
  sku,
  stock,
  unique: `id-${sku}`,
  image: '',
  price: '9.90',
  ot_price: '12',
  svip_price: '8',
  ...more,
})

function goodsOf(groups: SkuGoods['attr'], rows: ReturnType<typeof row>[], more: Partial<SkuGoods> = {}): SkuGoods {
  // The product's own price and stock differ from those of a row, so a result shows which of the
  // two it came from.
  return {
    store_name: '登山鞋',
    image: '/shoe.svg',
    price: '99',
    svip_price: '90',
    stock: 7,
    unique: 'whole',
    attr: groups,
    sku: Object.fromEntries(rows.map((one) => [one.sku, one])),
    ...more,
  }
}
function offer(goods: SkuGoods) {
  const choice = reactive(emptyChoice())
  selectDefaultSku(goods, choice)
  return choice
}

/**
 * Listed out of order on purpose: as keys of the map, whole numbers come in ascending order, so 38
 * is offered before 40.
 */
const sizes = group('尺码', '40', '38', '39')
test.each([
  [
    'nothing to choose and no row: the product itself',
    goodsOf([], []),
    { unique: 'whole', stock: 7, cart_num: 1, price: '99' },
    '',
  ],
  ['one row without a key', goodsOf([], [row('', 3)]), { unique: 'id-', stock: 3, cart_num: 1 }, ''],
  [
    'whole numbers are tried in their own order',
    goodsOf([sizes], [row('40', 1), row('38', 1), row('39', 1)]),
    { unique: 'id-38' },
    '38',
  ],
  [
    'the first in stock, with the least number',
    goodsOf([group('颜色', '红', '蓝')], [row('红', 0), row('蓝', 9)], { once_min_count: 3 }),
    { unique: 'id-蓝', cart_num: 3, image: '/shoe.svg' },
    '蓝',
  ],
  [
    'all sold out',
    goodsOf([group('颜色', '红')], [row('红', 0)]),
    { unique: '', stock: 0, cart_num: 0, price: '99' },
    '',
  ],
])('first offered: %s', (_, goods, select, key) => {
  const choice = offer(goods)
  expect(choice.productSelect).toMatchObject(select)
  expect(choice.key).toBe(key)
  // The values marked in the groups must spell the same key as the choice.
  expect(
    choice.productAttr
      .map(({ index }) => index)
      .filter(Boolean)
      .join(','),
  ).toBe(key)
})

test('goods loaded anew keep what is chosen at its present price, unless it is sold out', () => {
  const sizes = () => group('尺码', '24', '26', '28')
  const choice = offer(goodsOf([sizes()], [row('24', 9), row('26', 9), row('28', 9)]))
  // Sets the key but marks no group; the `index` expected below comes from `renewSku`. It also
  // puts the count back to 1, so the 5 has to be set after it.
  applySkuKey('28', goodsOf([sizes()], [row('28', 9)]), choice)
  choice.productSelect.cart_num = 5
  // Only 3 are left, so the 5 pieces become 3.
  renewSku(goodsOf([sizes()], [row('24', 9), row('28', 3, { price: '7' })]), choice)
  expect(choice).toMatchObject({
    key: '28',
    productAttr: [{ index: '28' }],
    productSelect: { unique: 'id-28', price: '7', cart_num: 3 },
  })
  // With the sheet open the sold-out 28 stays and is refused; once it is closed, the same goods
  // fall back to 24, the first in stock.
  const soldOut = () => goodsOf([sizes()], [row('24', 9), row('28', 0)])
  renewSku(soldOut(), Object.assign(choice, { cartAttr: true }))
  expect([choice.key, refusalOf(soldOut(), choice)]).toEqual(['28', '产品库存不足，请选择其它'])
  renewSku(soldOut(), Object.assign(choice, { cartAttr: false }))
  expect(choice).toMatchObject({ key: '24', productSelect: { cart_num: 1 } })
})

test('a sold-out choice and half a choice can be looked at, but not bought', () => {
  const goods = goodsOf(
    [group('颜色', '红', '蓝'), group('尺码', 'M', 'L')],
    [row('红,M', 5, { consume_points: 9 }), row('蓝,M', 0, { price: '20' })],
  )
  // 红,M is offered first, and its 9 points stay in the selection afterwards, since a sold-out row
  // doesn't replace them.
  const choice = offer(goods)
  applySkuKey(chooseValue(choice.productAttr, 0, 1), goods, choice)
  expect(choice).toMatchObject({
    key: '蓝,M',
    unique: 'id-蓝,M',
    productSelect: { price: '20', stock: 0, unique: '', cart_num: 0, consume_points: 9 },
  })
  expect(refusalOf(goods, choice)).toBe('产品库存不足，请选择其它')

  // Without a colour the key is just M, which names no row: the price falls back to the product's
  // 99, while `choice.unique` keeps the last SKU that was found.
  choice.productAttr[0]!.index = undefined
  applySkuKey(chooseValue(choice.productAttr, 1, 0), goods, choice)
  expect(choice).toMatchObject({ key: 'M', unique: 'id-蓝,M', productSelect: { price: '99', stock: 0, unique: '' } })
})

test.each([
  ['up to the stock, whatever the step', { stock: 6, step_num: 4 }, {}, [true, true], 6, undefined],
  [
    'a limit that holds',
    { stock: 99 },
    { once_max_count: 2, pay_limit: 1 },
    [true, true],
    2,
    '单次购买件数不能超过2件！',
  ],
  ['a limit that does not', { stock: 99 }, { once_max_count: 2, pay_limit: 0 }, [true, true], 3, undefined],
  ['down to the least', { stock: 99 }, { once_min_count: 3 }, [true, false, false], 3, '单次购买件数不能少于3件！'],
  ['never below one', { stock: 99 }, {}, [false], 1, undefined],
])('pieces: %s', (_, sku, limits, taps, number, reason) => {
  // The stock of 0 is overridden by each case. In the first one, 1 goes up by 4 to 5, and then to
  // 6 instead of 9.
  const goods = goodsOf([group('颜色', '红')], [row('红', 0, sku)], limits)
  const choice = offer(goods)
  const reasons = taps.map((up) => stepCartNum(up, goods, choice))
  expect(choice.productSelect.cart_num).toBe(number)
  expect(reasons.at(-1)).toBe(reason)
})

test('typed numbers go up to the next step', () => {
  // Steps of 3 from 2 reach 2, 5 and 8, so 6 becomes 8, and whatever is below 2, an empty text
  // included, becomes 2.
  expect([6, 5, 1, 0, ''].map((typed) => toStep(typed, 2, 3))).toEqual([8, 5, 2, 2, 2])
  // With no least number the text comes back as typed.
  expect(toStep('', 0, 3)).toBe('')
})
