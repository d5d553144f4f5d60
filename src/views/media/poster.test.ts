import { expect, test } from 'vitest'
import { breakLines } from './poster'

/** Chinese letters are two wide, others one. */
const measure = (text: string) => [...text].reduce((sum, letter) => sum + (letter > '~' ? 2 : 1), 0)

test.each([
  ['高山红茶', 2, ['高山红茶']],
  ['高山红茶礼盒装', 2, ['高山红茶礼', '盒装']],
  ['高山红茶礼盒装送给爱喝茶的人', 2, ['高山红茶礼', '盒装送给…']],
  ['林一舟的名字很长', 1, ['林一舟的…']],
  ['iPhone 15 Pro', 3, ['iPhone 15 ', 'Pro']],
  ['abcdefghijklmnop', 2, ['abcdefghij', 'klmnop']],
  ['茶\n叶', 3, ['茶', '叶']],
  ['', 1, ['']],
])('%s fits into %i lines', (text, lines, expected) => expect(breakLines(text, 10, lines, measure)).toEqual(expected))
