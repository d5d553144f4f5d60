// Shortcuts that are part of the app. They need no server, nor do their pictures.
import { markRaw, type Component } from 'vue'
import type { LinkTarget } from '@/api/content/home'
import Bags from '~icons/fluent-emoji-flat/shopping-bags'
import Clapper from '~icons/fluent-emoji-flat/clapper-board'
import Money from '~icons/fluent-emoji-flat/money-bag'
import Palette from '~icons/fluent-emoji-flat/artist-palette'
import Cap from '~icons/fluent-emoji-flat/graduation-cap'

export interface FixedEntry extends LinkTarget {
  title: string
  desc: string
  picture: Component
  ground: string
}

const row = (
  title: string,
  desc: string,
  target: LinkTarget['target'],
  url: string,
  picture: Component,
  ground: string,
): FixedEntry => ({ title, desc, target, url, picture: markRaw(picture), ground })

export const fixedEntries = [
  row(
    'Quvaro商城',
    '一分钟买到所需，一小时看到世界',
    'internal',
    '/packages/pexi/views/pages/mall-home/index',
    Bags,
    '#FFF1E3',
  ),
  row('视频号带货', '探索世界，发现美好，视频号带货给你更多惊喜', 'miniprogram', 'task', Clapper, '#E9F8EE'),
  row(
    'Tilvane',
    '别人已经赚到了，你还在等什么？',
    'internal',
    '/packages/save-money/views/pages/tabbar/index',
    Money,
    '#FFECEC',
  ),
  row('宣发素材', '拿去发朋友圈吧。', 'internal', '/packages/pexi/views/pages/mine/material', Palette, '#EDF0FF'),
  row('新手教学', '不知道怎么玩？来这里！', 'internal', '/packages/pexi/views/pages/home/teaching', Cap, '#E8F5FF'),
]
