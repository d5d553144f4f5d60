/*
 * A command starts the text with a digit from 1 to 9, and closes on the same line.
 */
import { expect, test } from 'vitest'
import { isShareCommand } from './share-command'

test.each([
  ['/@1 登山鞋 8-0-1091*/ 复制后打开', true],
  ['/@0 登山鞋*/', false],
  ['/@1 登山鞋\n*/', false],
  [' /@1 登山鞋*/', false],
  ['登山鞋', false],
])('%j', (text, expected) => expect(isShareCommand(text)).toBe(expected))
