// What a price form shows, works out and refuses.
import { describe, expect, it, test } from 'vitest'
import { priceText, shapePriceFieldTable, type PriceContext } from './sku-fields'
import { checkSubmitSkuPrices, cleanSkuFieldsForZone, deriveSkuPriceFields, validateSkuPrices } from './sku-prices'
import { blankRow, buildSkuRows, priceRange, toSkuRow, type SkuRow } from './sku-rows'

/**
 * Sums are worked out under the context given here, so a derived field passed in `fields` is
 * overwritten; under a platform ratio that goes for `cost`, too.
 */
const row = (fields: Partial<SkuRow>, context: PriceContext = {}) =>
  deriveSkuPriceFields({ ...blankRow(), ...fields }, context)

// `rows` names just the labels between the market price and the stock, since the other four are
// the same in every context.
test.each<[context: PriceContext, rows: string]>([
  [{}, '让利值 (D=A-B) 总成本(T=B)'],
  [{ award: 1 }, '让利值 (D=A-B-JL) 奖励分配总额 (JL) 总成本(T=B+JL)'],
  [{ share_commission: 1 }, '让利值 (D=A-B-YJ) 带货佣金 (YJ) 总成本(T=B+YJ)'],
  [{ award: 1, share_commission: 1 }, '让利值 (D=A-B-JL-YJ) 奖励分配总额 (JL) 带货佣金 (YJ) 总成本(T=B+JL+YJ)'],
  [{ award: 1, channel_ratio: 20 }, '让利值 (D=A-B-JL) 总成本(T=B)'],
  [{ zone_type: 'hot' }, '消费积分(D=A) 总成本(T=B)'],
  [{ zone_type: 'premium', award: 1 }, '消费积分(D=A-B-JL) 奖励分配总额 (JL) 总成本(T=B+JL)'],
  [{ zone_type: 'exchange' }, '最低消费积分 最低支付金额 总成本(T=B)'],
  [{ zone_type: 'welfare', welfare_type_id: 2 }, 'Nebri驿站身份均分数(QX) 直推奖励(D)'],
  [{ zone_type: 'welfare' }, '核销奖励'],
])('fields for %o', (context, rows) => {
  const labels = shapePriceFieldTable(context, true).map(({ label }) => label)
  // The split is at a space that no "(" follows, because some labels contain one: "让利值 (D=A-B)
  // 总成本(T=B)" gives two labels, not three.
  expect(labels).toEqual(['售价 (A)', '成本价 (B)', '市场价 (C)', ...rows.split(/ (?!\()/), '库存'])
})

describe('sums', () => {
  // With a ratio of 15, 9.99 × 85 / 100 = 8.4915 is cut to a cost of 8.49, which leaves 1.50. In
  // the hot zone the ratio of 20 counts as 0, so the typed cost of 6 stays.
  test.each<[fields: Partial<SkuRow>, context: PriceContext, sums: Partial<SkuRow>]>([
    [{ price: '0.3', cost: '0.1' }, {}, { gross_profit: '0.2', total_cost: '0.1' }],
    [{ price: '9.99', cost: '5' }, { channel_ratio: 15 }, { cost: '8.49', gross_profit: '1.50', total_cost: '8.49' }],
    [
      { price: '100', cost: '60', share_benefit_price: '10', sell_commission: '5' },
      { award: 1, share_commission: 1 },
      { gross_profit: '25', total_cost: '75' },
    ],
    [
      { price: '100', cost: '60', share_benefit_price: '10' },
      { zone_type: 'premium', award: 1 },
      { consume_points: '30' },
    ],
    [
      { price: '12.5', cost: '6' },
      { zone_type: 'hot', channel_ratio: 20 },
      { consume_points: '12.5', cost: '6' },
    ],
    [{ price: '100', cost: '60', min_payment_amount: '40' }, { zone_type: 'exchange' }, { consume_points: '40' }],
  ])('%o, %o', (fields, context, sums) => {
    // The amounts are compared as texts, so "1.50" and "1.5" differ; fields that a case doesn't
    // name are ignored.
    expect(row(fields, context)).toMatchObject(sums)
  })
})

describe('checks before saving', () => {
  const priced = { price: '100', cost: '60', ot_price: '120' }
  // Limits are tried from both sides. A cost equal to the price passes the first comparison and
  // fails on the total, which `at_cost` skips. Welfare rewards may use up the price exactly, 40 +
  // 60 = 100, but 20 + 20.01 + 60 = 100.01 is too much.
  test.each<[fields: Partial<SkuRow>, context: PriceContext, message: string]>([
    [{}, {}, '请输入售价'],
    [{ ...priced, cost: '0' }, {}, ''],
    [{ ...priced, ot_price: '' }, {}, '请输入原价'],
    [{ ...priced, cost: '100.01' }, {}, '成本价不能大于售价'],
    [{ ...priced, cost: '100' }, {}, '总成本需小于售价'],
    [{ ...priced, cost: '100' }, { at_cost: true }, ''],
    [{ ...priced, min_payment_amount: '100' }, { zone_type: 'exchange' }, '最低支付金额需大于零小于售价'],
    [{ ...priced, min_payment_amount: '99.99' }, { zone_type: 'exchange' }, ''],
    [priced, { share_commission: 1 }, '带货佣金需大于零小于售价'],
    [priced, { zone_type: 'welfare' }, '核销奖励不能小于0'],
    [{ ...priced, welfare_post_commission: '40' }, { zone_type: 'welfare' }, ''],
    [
      { ...priced, post_price: '20', direct_thrust_price: '20.01' },
      { zone_type: 'welfare', welfare_type_id: 2 },
      'Nebri驿站身份均分数+直推奖励+成本价 不能大于商品售价',
    ],
  ])('%o, %o: %s', (fields, context, message) => {
    expect(validateSkuPrices([row(fields, context)], context)).toBe(message)
  })
})

test('what was typed for another zone is not sent, and counts in no sum', () => {
  const typed = row(
    { price: '100', cost: '60', ot_price: '120', share_benefit_price: '50', min_payment_amount: '30' },
    { award: 1 },
  )
  // The check reads the stored `total_cost` and doesn't work it out again: 60 + 50 = 110 still
  // holds the award, though the context no longer has one. Rows therefore have to be cleaned
  // before they are checked.
  expect(checkSubmitSkuPrices([typed], {})).toBe('总成本需小于售价')
  const cleaned = cleanSkuFieldsForZone([typed], {})
  expect(cleaned[0]).toMatchObject({ share_benefit_price: '0', min_payment_amount: '0', total_cost: '60' })
  expect(checkSubmitSkuPrices(cleaned, {})).toBe('')
  // Zero is not below zero, so free goods are refused on sending, while `validateSkuPrices` skips
  // a total of 0.
  expect(checkSubmitSkuPrices([row({ price: '0', cost: '0' })], {})).toBe('总成本需小于售价')
})

it('makes a SKU of every combination, the last group changing first', () => {
  const rows = buildSkuRows([
    { value: '颜色', detail: ['红', '蓝'] },
    { value: '尺码', detail: ['S', 'M'] },
  ])
  expect(rows.map(({ sku }) => sku)).toEqual(['红,S', '红,M', '蓝,S', '蓝,M'])
  expect(rows[1]!.detail).toEqual({ 颜色: '红', 尺码: 'M' })
  // One group without values leaves no combination at all, so there are no rows rather than rows
  // of the other group alone.
  expect(
    buildSkuRows([
      { value: '颜色', detail: ['红'] },
      { value: '尺码', detail: [] },
    ]),
  ).toEqual([])
})

test('prices as texts', () => {
  const range = (...prices: string[]) => priceRange(prices.map((price) => row({ price })))
  // Prices are compared as numbers but shown as typed; as texts, "8" would come after "12.50". A
  // single row without a price empties the whole range.
  expect([range('12.50', '8', '10'), range('10', '10.00'), range('8', ''), range()]).toEqual([
    '¥8-¥12.50',
    '¥10',
    '',
    '',
  ])
  // "12." has to pass, or nobody could type the decimals after it.
  expect(['0', '12.', '12.50', '', '012', '.5', '12.345', '-1', '1e3'].filter((text) => priceText.test(text))).toEqual([
    '0',
    '12.',
    '12.50',
    '',
  ])
})

test('a SKU of the server keeps what no form shows, and what costs nothing is no missing price', () => {
  const stored = toSkuRow({ price: '12.50', cost: 0, ot_price: 15, stock: 0, brokerage: 3.5 })
  expect(stored).toMatchObject({ price: '12.50', cost: '0', ot_price: '15', stock: '', brokerage: 3.5 })
  // A cost of 0 has become the text "0", which is truthy and so isn't taken for missing.
  expect(validateSkuPrices([stored], {})).toBe('')
  expect(toSkuRow({})).not.toHaveProperty('brokerage')
})

test('a station’s goods keep the rewards that others have set, and have to earn them', () => {
  const [sent] = cleanSkuFieldsForZone([row({ price: '10', cost: '8', welfare_post_commission: '2' })], {
    at_cost: true,
  })
  // Under `at_cost` the reward is kept although no zone is given, and blank ones become "0".
  expect(sent).toMatchObject({ welfare_post_commission: '2', post_price: '0' })
  expect(checkSubmitSkuPrices([sent!], { at_cost: true })).toBe('')
  // 2 + 8 just fits the price of 10; 2 + 8.5 = 10.5 doesn't.
  expect(checkSubmitSkuPrices([{ ...sent!, cost: '8.5' }], { at_cost: true })).toBe('核销奖励+成本价不能大于商品售价')
})
