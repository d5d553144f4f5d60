// An application keeps what it says on its way into the form and out again.
import { expect, test } from 'vitest'
import type { SettlementApplication } from '@/api/mall/merchant'
import { emptyApplication, fromCard, fromLicence, levelsOf, toForm, toSent } from './application'

/**
 * In legal_image the emblem comes first, while the form's card begins with the portrait. The end
 * 29991231 means for good.
 */
const known = {
  mer_name: '糖水铺',
  merchant_category_id: 2,
  mer_type_id: 2,
  images: ['/licence'],
  mer_avatar: '/front',
  legal_image: ['/emblem', '/portrait'],
  social_credit_code_begin: '20210318',
  social_credit_code_expires: '29991231',
  legal_cert_id_begin: '20160520',
  legal_cert_id_expires: '20360520',
  prov_code: '044',
  area_code: '04403',
  prov_name: '广东省',
  area_name: '深圳市',
  other_qualifications: '/a,/b',
}
/**
 * Regions get counted ids: 广东省 is 2, and 深圳市 below it is 2 * 1000 + 0 + 1 = 2001.
 */
const regionsBelow = levelsOf([
  { title: '北京市', value: '011', cities: [] },
  { title: '广东省', value: '044', cities: [{ title: '深圳市', value: '04403', cities: [] }] },
])

// For good becomes a choice without a day, and a dated end becomes 2036-05-20.
test('a refused application comes back as it was sent', () => {
  const form = toForm(known as SettlementApplication, regionsBelow)
  expect(form).toMatchObject({
    social_deadline: 1,
    social_end: '',
    legal_deadline: 0,
    legal_end: '2036-05-20',
    card: ['/portrait', '/emblem'],
    region: [regionsBelow(0)[1], regionsBelow(2)[0]],
  })
  // The licence is the exception: it comes as a list and is sent as a single text.
  expect(toSent(form)).toMatchObject({ ...known, images: '/licence' })
})

// With one region toSent uses the province as city too. On the way back toForm sees two equal
// codes and keeps a single region, so the city is not listed twice.
test('a province without cities is its own city', () => {
  const [capital] = regionsBelow(0)
  const sent = toSent({ ...toForm(known as SettlementApplication, regionsBelow), region: [capital!] })
  expect(sent).toMatchObject({ prov_code: '011', area_code: '011', area_name: '北京市', addred_text: '北京市' })
  expect(toForm({ ...known, ...sent } as never, regionsBelow).region).toEqual([capital])
})

// The form still holds the end 2036-05-20 here, but toSent looks at the choice first.
test('for good wins over a day that was chosen before', () => {
  const form = { ...toForm(known as SettlementApplication, regionsBelow), legal_deadline: 1 as const }
  expect(toSent(form).legal_cert_id_expires).toBe('29991231')
})

// The name FailInRecognition must leave the field empty while the number beside it is still used.
// On a card, 长期 counts as for good just as 29991231 does on a licence.
test.each([
  [
    'a legible licence',
    fromLicence({
      name: '甲店',
      reg_num: '91X',
      business: '零售',
      establish_date: '20200101',
      valid_period: '29991231',
    }),
    { social_name: '甲店', social_start: '2020-01-01', social_deadline: 1 },
  ],
  [
    'a licence without a legible name',
    fromLicence({
      name: 'FailInRecognition',
      reg_num: '91X',
      business: '零售',
      establish_date: '20200101',
      valid_period: '20400101',
    }),
    { social_name: '', social_credit_code: '91X', social_deadline: 0, social_end: '2040-01-01' },
  ],
  [
    'a card for good',
    fromCard({ name: '', code: '', issueDate: '20160520', expiryDate: '长期' }, 'emblem'),
    { legal_start: '2016-05-20', legal_deadline: 1 },
  ],
])('%s fills the form', (_, read, expected) => {
  // A reading is a list of partial forms, laid over an empty one in order.
  expect(Object.assign(emptyApplication(), ...read)).toMatchObject(expected)
})

// An empty list overwrites no field, so what was typed before stays.
test('a picture that says nothing of a licence takes nothing away', () => {
  expect(fromLicence({} as never)).toEqual([])
})
