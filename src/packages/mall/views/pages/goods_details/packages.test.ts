import { expect, test } from 'vitest'
import type { DiscountPackage } from '@/api/mall/products'
import { chooseForPackage, openChoice, sumOf, toShown } from './packages'

const sku = (key: string, price: string, ot_price: string, stock = 9) => [
  key,
  { sku: key, unique: `id-${key}`, image: '', stock, price, ot_price, svip_price: '' },
]
const part = (id: number, values: string[], rows: unknown[][]) => ({
  discount_product_id: id,
  product_id: id,
  image: '',
  store_name: `商品${id}`,
  product: {
    image: '',
    store_name: '',
    price: '1',
    ot_price: '2',
    sku: Object.fromEntries(rows),
    attr: values.length
      ? [{ attr_name: '颜色', attr_values: values, attr_value: values.map((attr) => ({ attr })) }]
      : [],
  },
})

test('each of the goods keeps its own choice, and a sold-out one changes nothing that is bought', () => {
  const shown = toShown({
    discount_id: 1,
    type: 1,
    count: 2,
    discountsProduct: [
      part(1, ['红', '蓝', '绿'], [sku('红', '10.1', '15'), sku('蓝', '12', '15'), sku('绿', '5', '6', 0)]),
      part(2, [], [sku('', '20.2', '25')]),
    ],
  } as unknown as DiscountPackage)
  const [first, second] = shown.parts as [(typeof shown.parts)[0], (typeof shown.parts)[0]]
  expect(sumOf(shown)).toEqual({ checked_num: 2, total_price: 30.3, checked_save_money: '9.70' })

  chooseForPackage(first, '蓝')
  chooseForPackage(first, '绿')
  expect(first).toMatchObject({ attr: '蓝', unique: 'id-蓝', choice: { productSelect: { stock: 0 } } })
  openChoice(second)
  openChoice(first)
  expect(first.choice).toMatchObject({ key: '蓝', productAttr: [{ index: '蓝' }], productSelect: { stock: 9 } })
  expect(second).toMatchObject({ attr: '', unique: 'id-' })

  second.checked = false
  expect(sumOf(shown)).toEqual({ checked_num: 1, total_price: 12, checked_save_money: '3.00' })
})
