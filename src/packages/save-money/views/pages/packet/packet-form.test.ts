import { expect, test, vi } from 'vitest'
import { extendMembership } from '#sandbox/content/earning/roles'
import { personBy } from '#sandbox/world/people'
import { goBack, topPage } from '@/platform/pages'
import { showPage } from '../../../../../../tests/show-page'
import { amountFor, amountText, ruleToSend } from './packet-form'

test.each([
  ['', 100, 0.01, '1'],
  ['5', 100, 0.01, '5'],
  ['1', 200, 0.01, '2'],
  ['0.35', 7, 0.05, '0.35'],
  ['', 3, 0.07, '0.21'],
  ['', 1001, 0.005, '5.01'],
])('with %j there, %i pieces of at least %f make it %s', (money, num, least, amount) => {
  expect(amountFor(money, num, least)).toBe(amount)
})

test.each(['', '0', '0.5', '12.', '12.34'])('%j can be an amount', (text) => expect(text).toMatch(amountText))
test.each(['012', '.5', '1.234', 'a', '1.2.3'])('%j can not', (text) => expect(text).not.toMatch(amountText))

test('a place is sent by its own code, a distance as it is', () => {
  expect(ruleToSend({ gender: 1, range_type: 2, range_value: '44,4403,440305' })).toEqual({
    gender: 1,
    range_type: 2,
    range_value: '440305',
  })
  expect(ruleToSend({ range_type: 3, range_value: '3' })).toEqual({ range_type: 3, range_value: '3' })
  expect(ruleToSend({ age: '50+' })).toEqual({ age: '50+' })
})

test('an amount that the form has filled in follows the count, and the price for members', async () => {
  const page = await showPage('packages/save-money/views/pages/packet/send-packet', {}, { as: 'newcomer' })
  const { world } = page.sandbox
  const amount = () => page.view().querySelector<HTMLInputElement>('[placeholder="输入红包金额"]')!.value
  const choose = async (...words: string[]) => {
    for (const each of [...words, '确认']) await page.tap(each)
  }
  await page.type('输入红包金额', '3')
  await choose('红包个数请选择数量', '2万个')
  await vi.waitFor(() => expect(amount()).toBe('2000'))
  await choose('红包个数20000 个', '100个')
  await vi.waitFor(() => expect(amount()).toBe('10'))

  await page.tap('升级会员')
  await vi.waitFor(() => expect(topPage()!.route).toContain('member/index'))
  extendMembership(world, personBy(world, 'mobile', '13800000003')!, 1, 30)
  await goBack()
  await vi.waitFor(() => expect(amount()).toBe('5'))
})
