// Papers that people photograph for a form: a licence, and both sides of an identity card. All are 800 to 505.
import { emoji } from './emoji'
import { escape, font, ground, svg, type Size } from './paint'

const words = (x: number, y: number, size: number, text: string, more = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="#3A3320" ${more} ${font}>${escape(text)}</text>`
const rows = (lines: [label: string, value: string][], from: number, step: number) =>
  lines
    .map(
      ([label, value], at) =>
        words(70, from + at * step, 26, label, 'fill-opacity=".6"') + words(290, from + at * step, 28, value),
    )
    .join('')

const papers: Record<string, (name: string, number: string) => string> = {
  licence: (name, number) =>
    '<rect x="14" y="14" width="772" height="477" rx="10" fill="none" stroke="#C9A254" stroke-width="5"/>' +
    emoji('glowing-star', 400, 62, 56) +
    words(400, 146, 52, '营业执照', 'font-weight="700" text-anchor="middle" letter-spacing="16"') +
    rows(
      [
        ['统一社会信用代码', number || '91440300MA5GQ2R81X'],
        ['名称', name],
        ['类型', '有限责任公司'],
        ['营业期限', '长期'],
      ],
      222,
      58,
    ) +
    '<circle cx="664" cy="396" r="56" fill="none" stroke="#D8412F" stroke-width="6" opacity=".75"/>' +
    emoji('star', 664, 396, 50),
  /** The number begins with where the card was issued; the rest is covered. */
  'card-portrait': (name, number) =>
    rows(
      [
        ['姓名', name],
        ['民族', '汉'],
        ['住址', '广东省深圳市'],
        ['公民身份号码', `${number || '4403'}•• •••••••• ••••`],
      ],
      110,
      98,
    ) +
    '<rect x="570" y="70" width="170" height="220" rx="14" fill="#D6E6F5"/>' +
    emoji('bust-in-silhouette', 655, 194, 150),
  'card-emblem': (city) =>
    emoji('classical-building', 150, 150, 140) +
    words(490, 180, 60, '居民身份证', 'text-anchor="middle" font-weight="700"') +
    rows(
      [
        ['签发机关', `${city || '深圳市'}公安局`],
        ['有效期限', '2016.05.20-2036.05.20'],
      ],
      380,
      60,
    ),
}

export const paper = (size: Size, kind: string, name: string, number: string) =>
  svg(
    size,
    `<g transform="scale(${size.w / 800} ${size.h / 505})">${ground(
      { w: 800, h: 505 },
      kind === 'licence' ? ['#FFFCF3', '#F9F1DC'] : ['#F1F7FC', '#DDEBEF'],
    )}${papers[kind]?.(name, number) ?? ''}</g>`,
  )
