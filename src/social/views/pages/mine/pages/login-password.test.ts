import { expect, test } from 'vitest'
import { isLoginPassword } from './login-password'

test.each([
  ['abc123', true],
  ['123456@', true],
  ['abcdef!', true],
  ['密码abc1', true],
  ['abc12', false],
  ['a1'.repeat(10), true],
  ['a1'.repeat(10) + 'b', false],
  ['123456', false],
  ['abcdef', false],
  ['@$!%*?', false],
  ['abcdef#', false],
  ['abc 123', false],
])('"%s" as a password: %s', (text, good) => {
  expect(isLoginPassword(text)).toBe(good)
})
