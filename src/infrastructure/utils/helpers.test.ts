// Tables of cases for the pure rules of this folder.
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { UpgradeRecord } from '@/api/content/home'
import { appConfig } from '@/app/settings'
import { add, div, mul, sub } from './decimals'
import { videoFrameCover } from './images'
import { isValidLink, withCacheBuster } from './links'
import { appendMerId } from './mall-links'
import { splitMentions } from './mentions'
import { isValidBankCardNo } from './merchant-forms'
import {
  formatAssets,
  formatFollowers,
  formatLargeNumber,
  formatTenThousandW,
  stepCount,
  toChineseNumerals,
} from './numbers'
import { remainingMs, serverNow, timeAgo } from './time'
import { newestPackage, versionNumber } from './versions'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2024, 2, 10, 12) })
})
afterEach(() => {
  vi.useRealTimers()
})

test.each([
  ['2024-03-10 12:00:00', '刚刚'],
  ['2024-03-10 13:00:00', '刚刚'],
  ['2024-03-10 11:59:01', '59秒前'],
  ['2024-03-10 10:59:00', '1小时前'],
  ['2024-01-25 12:00:00', '1个月前'],
  ['2023-02-04 12:00:00', '1年前'],
])('%s was %s', (time, label) => {
  expect(timeAgo(time)).toBe(label)
})

test.each(['Asia/Shanghai', 'America/New_York', 'Asia/Kolkata'])('servers are understood in %s', (zone) => {
  vi.stubEnv('TZ', zone)
  vi.setSystemTime('2024-03-10T12:00:00+08:00')
  expect(serverNow().format('YYYY-MM-DD HH:mm')).toBe('2024-03-10 12:00')
  expect([remainingMs('2024-03-10 12:00:01'), remainingMs('2024-03-10 11:59:59')]).toEqual([1000, 0])
  expect(timeAgo('2024-03-10 10:59:00')).toBe('1小时前')
  vi.unstubAllEnvs()
})

test.each([
  // value, coins, sums, assets, followers
  [3, 3, 3, '3.00', 3],
  [9999, 9999, 9999, '9999.00', 9999],
  ['10000', '10000', '1万', '1.00万', '1.00万'],
  [15_678, '1.56w', '1.56万', '1.57万', '1.57万'],
  [99_999_999, '9999.99w', '9999.99万', '10000.00万', '10000.00万'],
  [1_234_567_890, '123456.78w', '12.34亿', '12.35亿', '123456.79万'],
])('%s in four formats', (value, ...formats) => {
  expect([formatTenThousandW, formatLargeNumber, formatAssets, formatFollowers].map((format) => format(value))).toEqual(
    formats,
  )
})

test.each([
  [9, '+', '10'],
  ['1', '-', '0'],
  ['1.2w', '+', '1.2w'],
  ['999+', '-', '999+'],
] as const)('a like on %s (%s) gives %s', (count, direction, next) => {
  expect(stepCount(count, direction)).toBe(next)
})

test.each([
  [3, '三'],
  [10, '一十'],
  [101, '一百零一'],
  [110, '一百一十'],
  [1001, '一千零一'],
  [30_005, '三万零五'],
  [100_000, '一十万'],
  [110_000_000, '一亿一千万'],
  [300_010_000, '三亿零一万'],
  [300_000_000, '三亿'],
])('%i reads %s', (value, text) => {
  expect(toChineseNumerals(value)).toBe(text)
})

test('money is exact, and an empty field is nothing', () => {
  expect([add(0.1, '0.2'), sub(1, 0.9), mul('1.005', 1000), div(1, 8), add('', 5)]).toEqual([0.3, 0.1, 1005, 0.125, 5])
})

test('versions are compared by their joined digits, and only what is published for this phone counts', () => {
  expect(['1.2.3', '1.10.0', '2.0.0'].map(versionNumber)).toEqual([123, 1100, 200])
  const pack = (version: string, changes = {}) =>
    ({ version, platform: 2, type: 1, online_issue: 1, ...changes }) as UpgradeRecord
  const packages = [
    pack('1.0.0'),
    pack('1.2.0'),
    pack('1.2.0', { title: 'second' }),
    pack('1.3.0', { online_issue: 0 }),
    pack('9.0.0', { platform: 1 }),
    pack('1.2.6', { type: 2 }),
  ]
  expect(newestPackage(packages)).toBe(packages[5])
  expect(newestPackage(packages, 1)).toBe(packages[1])
  expect(newestPackage([pack('1.0.0')])).toBeUndefined()
})

test.each([
  ['https://example.com/a?b=1', true],
  ['HTTP://例子.中国', true],
  ['www.example.com', false],
  ['javascript:alert(1)', false],
  ['https://', false],
  ['https://a.cn 看这里', false],
  ['alipays://platformapi', false],
])('"%s" counts as a link: %s', (text, valid) => {
  expect(isValidLink(text)).toBe(valid)
})

test('links are made unlike any before, and keep their shop', () => {
  const now = Date.now()
  expect(
    ['/a', '/a?b=1', '/a?_pexi_t=5&b=1', '/a?b=1&_pexi_t=5', '/a#top', '/a?b=1#/home'].map(withCacheBuster),
  ).toEqual([
    `/a?_pexi_t=${now}`,
    `/a?b=1&_pexi_t=${now}`,
    `/a?_pexi_t=${now}&b=1`,
    `/a?b=1&_pexi_t=${now}`,
    `/a?_pexi_t=${now}#top`,
    `/a?b=1#/home?_pexi_t=${now}`,
  ])
  expect([appendMerId('/a', 5), appendMerId('/a?x=1', 5, 'id'), appendMerId('/a', undefined)]).toEqual([
    '/a?mer_id=5',
    '/a?x=1&id=5',
    '/a',
  ])
})

test.each([
  ['https://v.example.com/videoCompress/abc.mp4', 'abc'],
  ['https://example.com/2024/03/x.y-1.mp4?sign=a/b.c', 'x.y-1'],
])('the cover of %s is %s', (video, name) => {
  expect(videoFrameCover(video)).toBe(`${appConfig.videoFrameUrl}/video/videoFrame/${name}.jpg`)
})

test('mentions are told apart from the text around them', () => {
  const marked = (text: string) =>
    splitMentions(text).map((segment) => (segment.mention ? `[${segment.text}]` : segment.text))
  expect(marked('@小林 <b>hi</b>  @ 你\n@老王')).toEqual(['[@小林]', ' <b>hi</b>  @ 你\n', '[@老王]'])
  expect(marked('hi you')).toEqual(['hi you'])
})

test.each([
  ['4539578763621486', true],
  ['4539578763621487', false],
  ['45395787636214 6', false],
  ['', true],
])('card number "%s": %s', (number, valid) => {
  expect(isValidBankCardNo(number)).toBe(valid)
})
