/*
 * Tries the links found in pasted text, for both platforms.
 */
import { expect, test } from 'vitest'
import { linkIn } from './videos'

// The first loses its closing slash. A missing scheme becomes https, a given http stays.
test.each([
  ['douyin', '3.28 复制打开抖音，看看 https://v.douyin.com/iRNBho5/ 上新啦', 'https://v.douyin.com/iRNBho5'],
  ['douyin', '没有链接', '没有链接'],
  ['xiaohongshu', '六平方的阳台 xhslink.com/a/Bc9 复制后打开', 'https://xhslink.com/a/Bc9'],
  ['xiaohongshu', 'http://xhslink.com/a/Bc9', 'http://xhslink.com/a/Bc9'],
] as const)('%s: %s', (type, text, link) => {
  expect(linkIn(text, type)).toBe(link)
})
