// Pictures that show people where something stands in another app: a screen with a list, one row of it ringed.
import { escape, font, n, svg } from './paint'

const screens: Record<string, { title: string; rows: string[]; ringed: number }> = {
  'window-address-example1': {
    title: '视频号设置',
    rows: ['头像', '名字　山行者', '视频号ID　sphA7x2QmK9', '简介', '隐私设置'],
    ringed: 2,
  },
  'window-address-example2-1': { title: '视频号', rows: ['我的视频', '收到的赞', '我的橱窗', '创作者中心'], ringed: 2 },
  'window-address-example2-2': {
    title: '我的橱窗',
    rows: ['在售商品　12', '橱窗数据', '橱窗地址二维码', '橱窗设置'],
    ringed: 2,
  },

  'get-video-number-id': {
    title: '视频号设置',
    rows: ['头像', '名字　禾木生活馆', '视频号ID　sphQm4Hemu2026', '简介'],
    ringed: 2,
  },
  'get-video-id': {
    title: '视频管理',
    rows: ['上新啦！门口的小绿植', '点赞　128', '复制视频ID', '分享给朋友'],
    ringed: 2,
  },

  douyin1: { title: '抖音', rows: ['首页', '朋友', '消息', '我'], ringed: 3 },
  douyin2: { title: '作品', rows: ['上新啦！门口的小绿植', '周末手作课', '店里的猫'], ringed: 0 },
  douyin3: { title: '分享给', rows: ['私信朋友', '微信', '复制链接', '生成图片'], ringed: 2 },
  douyin4: { title: '新增抖音广告', rows: ['视频链接：', '粘贴', '提交保存'], ringed: 1 },
  xiaohongshu1: { title: '小红书', rows: ['首页', '购物', '消息', '我'], ringed: 3 },
  xiaohongshu2: { title: '笔记', rows: ['六平方的阳台', '取快递的地方', '一提纸的故事'], ringed: 0 },
  xiaohongshu3: { title: '分享至', rows: ['微信好友', '朋友圈', '复制链接', '海报'], ringed: 2 },
  xiaohongshu4: { title: '新增小红书广告', rows: ['视频链接：', '粘贴', '提交保存'], ringed: 1 },

  'audio-guide01': { title: '无线局域网', rows: ['QUVARO-5G', 'CloudSpeaker_8F21A', 'hemu-shop', '其他…'], ringed: 1 },
  'audio-guide02': { title: '192.168.4.1', rows: ['路由器名称', '密码设置', '保存'], ringed: 0 },
  'audio-guide03': { title: '路由器名称', rows: ['please_select_your_router', '密码设置', '保存'], ringed: 0 },
  'audio-guide04': { title: '选择路由器', rows: ['QUVARO-5G', 'hemu-shop', 'TP-LINK_2F0C'], ringed: 1 },
  'audio-guide05': { title: '路由器名称', rows: ['手动输入', 'hemu-shop', '保存'], ringed: 1 },
  'audio-guide06': { title: '密码设置', rows: ['路由器名称　hemu-shop', '密码　••••••••', '保存'], ringed: 2 },
}

export function example(name: string) {
  const screen = screens[name]
  if (!screen) return undefined
  const [w, h] = [600, 200 + screen.rows.length * 110]
  const text = (words: string, x: number, y: number, size: number, more = '') =>
    `<text x="${n(x)}" y="${n(y)}" font-size="${size}" fill="#111" ${more} ${font}>${escape(words)}</text>`
  const rows = screen.rows.map((row, at) => {
    const y = 170 + at * 110
    return (
      `<rect x="24" y="${y}" width="552" height="96" rx="16" fill="#fff"/>${text(row, 56, y + 60, 30)}` +
      (at === screen.ringed
        ? `<rect x="18" y="${y - 6}" width="564" height="108" rx="22" fill="none" stroke="#FF4A24" stroke-width="8"/>`
        : '')
    )
  })
  return svg(
    { w, h },
    `<rect width="${w}" height="${h}" fill="#EDEDED"/>${text(screen.title, w / 2, 100, 36, 'font-weight="600" text-anchor="middle"')}${rows.join('')}`,
  )
}
