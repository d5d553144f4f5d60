import { expect, test } from 'vitest'
import { textFields } from './text-fields'

test.each([
  ['qq', '10000', true],
  ['qq', '01234', false],
  ['qq', '1234', false],
  ['qq', '123456789012', false],
  ['wechat', 'a12345', true],
  ['wechat', 'a-_b12345678901234567890', true],
  ['wechat', 'a1234', false],
  ['wechat', '1abcdef', false],
  ['email', 'a.b@mail.example.com', true],
  ['email', 'a@b', false],
  ['email', 'a b@c.com', false],
])('%s takes "%s": %s', (name, text, good) => {
  expect(textFields[name]!.pattern!.test(text)).toBe(good)
})

test('a long text that is no WeChat id is judged at once', () => {
  const start = performance.now()
  expect(textFields.wechat!.pattern!.test(`${'a'.repeat(5000)}!`)).toBe(false)
  expect(performance.now() - start).toBeLessThan(100)
})
