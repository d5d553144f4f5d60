import { expect, test } from 'vitest'
import { emptySettlement, isIdentityCard, toForm, toSent } from './settlement'

test.each([
  ['440300199504121234', true],
  ['44030019950412123X', true],
  ['44030019950412123x', false],
  ['440300199513121234', false],
  ['440300199504321234', false],
  ['', false],
])('identity card %s: %s', (text, expected) => expect(isIdentityCard(text)).toBe(expected))

const regions = {
  44: {
    id: 44,
    name: '广东省',
    huifu_code: '440000',
    items: { 4403: { id: 4403, name: '深圳市', huifu_code: '440300' } },
  },
}

test('an account comes back as it was sent, and papers for good have the end that the provider wants', () => {
  const region = [
    { id: 44, name: '广东省', code: '440000' },
    { id: 4403, name: '深圳市', code: '440300' },
  ]
  const form = {
    ...emptySettlement(),
    name: '林一舟',
    begin: '2018-06-12',
    end: '2038-06-12',
    card_no: '62',
    bank_code: '0304',
    bank_name: '招商银行',
    region,
  }
  const sent = toSent(form)
  expect(sent).toMatchObject({
    cert_begin_date: '20180612',
    cert_end_date: '20380612',
    prov_id: '440000',
    area_id: '440300',
  })
  const card_info = { card_name: '林一舟', card_no: '62', bank_code: '0304' }
  for (const known of [card_info, undefined])
    expect(toForm({ ...sent, id: 1, bank_name: '招商银行', card_info: known }, regions)).toEqual(form)
  expect(toSent({ ...form, cert_validity_type: 1 }).cert_end_date).toBe('20991231')
  // The provider has renumbered its cities since: another one has to be chosen.
  expect(toForm({ ...sent, area_id: '440399', id: 1, bank_name: '招商银行' }, regions).region).toEqual([])
})
