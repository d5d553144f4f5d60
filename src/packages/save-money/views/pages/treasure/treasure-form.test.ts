import { expect, it } from 'vitest'
import { countText, emptyDraft, packetChecks, settingChecks, valueText, type TreasureDraft } from './treasure-form'

const broken = (checks: ReturnType<typeof settingChecks>) => checks.find(([passes]) => !passes)?.[1]
const coupon = {
  ...emptyDraft('coupon'),
  name: '券',
  describe: '好',
  unit_price: '10',
  amount: '5',
  remark: '到店',
  full: '100',
  discount: '20',
}

it.each<[change: Partial<TreasureDraft>, message: string | undefined]>([
  [{}, undefined],
  [{ describe: '' }, '请填写描述'],
  [{ describe: '', remark: '', type: 'red_packet' }, undefined],
  [{ unit_price: '0' }, '单个价值应该在0.1-5000元之间'],
  [{ unit_price: '5000' }, undefined],
  [{ unit_price: '5000.1' }, '单个价值应该在0.1-5000元之间'],
  [{ discount: '100' }, '满减金额设置错误：折扣金额不能大于或等于满减门槛'],
  [{ discount: '99.5' }, undefined],
  [{ rule: 2, discount: '10' }, '折扣设置错误：折扣范围应为0-10之间'],
  [{ rule: 2, discount: '9.5' }, undefined],
  [{ full: '' }, '请填写折扣'],
])('a coupon with %o', (change, message) => {
  expect(broken(settingChecks({ ...coupon, ...change }, false))).toBe(message)
})

it('a stock of red packets ends at 10000', () => {
  const more = { ...emptyDraft('red_packet'), more: '300' }
  expect([9800, 9700].map((stock) => broken(packetChecks(more, true, stock)))).toEqual([
    '宝藏总数不能超过10000',
    undefined,
  ])
})

it('a value has tenths at most, a number no leading zero', () => {
  expect(['0', '12.', '12.5', '01', '1.25', '.5', '12345'].map((text) => valueText.test(text))).toEqual([
    true,
    true,
    true,
    false,
    false,
    false,
    false,
  ])
  expect(['1', '10000', '0', '05'].map((text) => countText.test(text))).toEqual([true, true, false, false])
})
