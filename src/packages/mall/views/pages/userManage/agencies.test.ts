import { expect, test } from 'vitest'
import { agencyRegionLabel } from './agencies'

const district = { name: '龙华区', parent: { name: '深圳市', parent: { name: '广东省' } } }

test.each([
  ['area', district, '广东省深圳市龙华区'],
  ['province', { name: '广东省' }, '广东省'],
  ['post', undefined, 'Nebri驿站'],
] as const)('an agency of the kind %s', (category, cityArea, label) =>
  expect(agencyRegionLabel({ id: 1, uid: 2, category, cityArea })).toBe(label),
)
