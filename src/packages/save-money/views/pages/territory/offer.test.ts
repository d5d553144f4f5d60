import { expect, test } from 'vitest'
import { offerChecks } from './offer'

test.each([
  ['', 100, '不能低于最低出售价格'],
  ['99.99', 100, '不能低于最低出售价格'],
  ['100', '100.00', undefined],
  ['120', 100, undefined],
  ['3.6', 3, undefined],
  ['120.01', 100, '不能高于最低出售价格的20%'],
  ['1.2.3', 1, '不能低于最低出售价格'],
])('%j for a territory worth %s: %s', (price, least, refusal) => {
  expect(offerChecks(price, least).find(([passes]) => !passes)?.[1]).toBe(refusal)
})
