// Numbers as people read them. The formats for large ones look alike and are not: each kind of figure keeps its own.

type Value = number | string

/** The sign alone, for fields and headings. */
export const yuan = '¥'

/** An amount as the server has written it: ¥12.50, and ¥-- while it hasn't come. */
export const money = (amount: Value | null | undefined) => `${yuan}${amount ?? '--'}`

const wan = 10_000
const yi = 100_000_000

/** In hundredths of the unit, cut and not rounded, so that nobody seems to have more than they do. */
const cut = (value: number, unit: number) => Math.trunc(value / (unit / 100)) / 100

/** A figure of a record: nothing while that hasn't come, 0 where it has none. */
export const figureOf = <Name extends string>(record: { [name in Name]?: Value } | undefined, name: Name): Value =>
  record ? record[name] || 0 : '--'

/** Coins: 10000, 1.23w. */
export const formatTenThousandW = (value: Value) => (Number(value) > wan ? `${cut(Number(value), wan)}w` : value)

/** Sums: 9999, 1万, 1.23亿. */
export function formatLargeNumber(value: Value) {
  const number = Number(value)
  if (number >= yi) return `${cut(number, yi)}亿`
  return number >= wan ? `${cut(number, wan)}万` : value
}

/** What an account holds, rounded and always with two decimals: 3.00, 1.23万, 12.35亿. */
export function formatAssets(value: Value) {
  const number = Number(value)
  if (number >= yi) return `${(number / yi).toFixed(2)}亿`
  return number >= wan ? `${(number / wan).toFixed(2)}万` : number.toFixed(2)
}

/** A shop's followers: 9999, 1.00万. */
export const formatFollowers = (count: Value) =>
  Number(count) >= wan ? `${(Number(count) / wan).toFixed(2)}万` : count

/** A like more or less, as far as the shown count tells: one that came shortened, such as "1.2w" or "999+", or not at all, stays. */
export const stepCount = (count: Value | undefined, direction: '+' | '-') =>
  /^-?\d+$/.test(String(count)) ? String(Number(count) + (direction === '+' ? 1 : -1)) : count

const digits = '零一二三四五六七八九'
const units = ['', '十', '百', '千']

/** "三万零五" for 30005; 10 is "一十". For whole numbers of up to 12 digits. */
export function toChineseNumerals(value: number) {
  const figures = [...String(value)].reverse()
  const words = figures.map((figure, place) => {
    const group = place % 4 ? '' : ['', '万', '亿'][place / 4]!
    return (figure === '0' ? '零' : digits[Number(figure)]! + units[place % 4]!) + group
  })
  return words
    .reverse()
    .join('')
    .replace(/零+/g, '零')
    .replace(/零(?=[万亿]|$)/g, '')
    .replace('亿万', '亿')
}
