// Pictures that show people where something stands in another app: a screen with a list, one row of it ringed.
import { escape, font, n, svg } from './paint'

const screens: Record<string, { title: string, rows: string[], ringed: number }> = {
  'window-address-example1': { title: '视频号设置', rows: ['头像', '名字　山行者', '视频号ID　sphA7x2QmK9', '简介', '隐私设置'], ringed: 2 },
  'window-address-example2-1': { title: '视频号', rows: ['我的视频', '收到的赞', '我的橱窗', '创作者中心'], ringed: 2 },
  'window-address-example2-2': { title: '我的橱窗', rows: ['在售商品　12', '橱窗数据', '橱窗地址二维码', '橱窗设置'], ringed: 2 },
}

export function example(name: string) {
  const screen = screens[name]
  if (!screen) return undefined
  const [w, h] = [600, 1000]
  const text = (words: string, x: number, y: number, size: number, more = '') =>
    `<text x="${n(x)}" y="${n(y)}" font-size="${size}" fill="#111" ${more} ${font}>${escape(words)}</text>`
  const rows = screen.rows.map((row, at) => {
    const y = 170 + at * 110
    return `<rect x="24" y="${y}" width="552" height="96" rx="16" fill="#fff"/>${text(row, 56, y + 60, 30)}`
      + (at === screen.ringed ? `<rect x="18" y="${y - 6}" width="564" height="108" rx="22" fill="none" stroke="#FF4A24" stroke-width="8"/>` : '')
  })
  return svg({ w, h }, `<rect width="${w}" height="${h}" fill="#EDEDED"/>${text(screen.title, w / 2, 100, 36, 'font-weight="600" text-anchor="middle"')}${rows.join('')}`)
}
