// What the entries of the older personal centre open.
import { markRaw, type Component } from 'vue'
import type { PageRoute } from '@/app/page-table'
import { appConfig } from '@/app/settings'
import { openByMethod } from '@/infrastructure/utils/links'
import { refreshMiddleToken } from '@/infrastructure/utils/mall-login'
import { emit } from '@/platform/events'
import { switchTab, type Page } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { toast, whileWanted } from '@/platform/ui'
import { useMineStore } from '@/store/modules/mine'
import Bell from '~icons/fluent-emoji-flat/bell'
import Box from '~icons/fluent-emoji-flat/package'
import Camera from '~icons/fluent-emoji-flat/movie-camera'
import Flag from '~icons/fluent-emoji-flat/triangular-flag'
import Gift from '~icons/fluent-emoji-flat/wrapped-gift'
import Heart from '~icons/fluent-emoji-flat/red-heart'
import House from '~icons/fluent-emoji-flat/house'
import Letter from '~icons/fluent-emoji-flat/love-letter'
import Medal from '~icons/fluent-emoji-flat/sports-medal'
import Memo from '~icons/fluent-emoji-flat/memo'
import Palette from '~icons/fluent-emoji-flat/artist-palette'
import Purse from '~icons/fluent-emoji-flat/purse'
import Rain from '~icons/fluent-emoji-flat/red-envelope'
import Target from '~icons/fluent-emoji-flat/bullseye'
import Window from '~icons/fluent-emoji-flat/window'

export interface MenuEntry {
  name: string
  key: string
  icon: Component
}
const entry = (name: string, key: string, icon: Component): MenuEntry => ({ name, key, icon: markRaw(icon) })

const material = entry('宣发素材', 'material', Palette)
const addresses = entry('地址管理', 'address-manage', House)
const feedback = entry('反馈建议', 'feedback_and_uggestions', Bell)
const favourites = entry('收藏', 'user-follow', Heart)
const works = entry('创作中心', 'user', Memo)

export const fullMenu = [
  {
    title: '生活服务',
    list: [
      entry('订单中心', 'order', Box),
      entry('推广邀请', 'invite', Letter),
      favourites,
      entry('我的钱包', 'my-packet', Purse),
      works,
    ],
  },
  {
    title: '赚省服务',
    list: [
      entry('橱窗地址', 'window-address', Window),
      entry('任务悬赏', 'task-reward', Target),
      entry('我的领地', 'my-territory', Flag),
      entry('体验官', 'experience-officer', Medal),
      entry('红包雨', 'packet-rain', Rain),
      entry('幸运大抽奖', 'lucky-draw', Gift),
      entry('视频号矩阵', 'video-matrix', Camera),
    ],
  },
  { title: '其他服务', list: [material, addresses, feedback] },
]
/** While the stores review the app. */
export const reviewMenu = [
  { title: '生活服务', list: [favourites, works] },
  { title: '其他服务', list: [material, addresses, feedback] },
]

const pages: Record<string, PageRoute> = {
  invite: 'packages/pexi/views/pages/invite-friends/index',
  follow: 'packages/pexi/views/pages/mine/follow-list',
  vermicelli: 'packages/pexi/views/pages/mine/vermicelli-list',
  material: 'packages/pexi/views/pages/mine/material',
  'address-manage': 'packages/pexi/views/pages/mine/pages/address_managec',
  feedback_and_uggestions: 'packages/pexi/views/pages/mine/pages/feedback_and_uggestions',
  center: 'packages/save-money/views/pages/member/index',
  'experience-officer': 'packages/save-money/views/pages/member/experience-officer',
  'my-territory': 'packages/save-money/views/pages/territory/my-territory',
  'packet-rain': 'packages/save-money/views/pages/mine/packet-rain',
  'sign-in': 'packages/save-money/views/pages/sign-in/index',
  'window-address': 'packages/save-money/views/pages/mission/window-address',
  'video-matrix': 'packages/save-money/views/pages/mission/video-matrix',
  'task-reward': 'packages/save-money/views/pages/tabbar/mission',
  'my-purse': 'packages/pexi/views/pages/mine/my-purse',
  'N-detail': 'packages/pexi/views/pages/mine/N-detail',
  settings: 'packages/pexi/views/pages/mine/logout',
}
const centre = 'packages/pexi/views/pages/mine/personal-center'

/** The wallet is a page of the mall's own site, which is told who comes. */
async function openWallet() {
  if (!storage.get('middle_token')) return
  const middle_token = await whileWanted(refreshMiddleToken)
  if (!middle_token) return
  const params = encodeURIComponent(
    JSON.stringify({ middle_token, path: '/pages/supply/supply_chain/index', order: true }),
  )
  await openByMethod(storage.get('defaultConfig')?.withdrawal_jump_method, `${appConfig.breloUrl}?params=${params}`)
}

async function offerMembership(page: Page) {
  await page.showSubWindow('mine-tip-popup')
  emit('mine-tip-popup', {
    title: '温馨提示',
    content: '请先成为会员',
    contentClass: 'content-center',
    cancelText: '取消',
    confirmText: '开通会员',
    confirmBtnStyles: 'background: linear-gradient(90deg, #FF3221, #FFA32A)',
    confirm: () => void page.open(pages.center!),
  })
}

export async function openMenuEntry(key: string, page: Page) {
  if (!storage.get('isLogin')) return page.open('packages/pexi/views/pages/mine/login')
  if (pages[key]) return page.open(pages[key])
  switch (key) {
    case 'user':
      return switchTab(centre)
    case 'user-follow':
      storage.set('user_follow', true)
      return switchTab(centre)
    case 'order':
      return page.open('packages/pexi/views/pages/mine/order', { index: 0 })
    case 'my-packet':
      return openWallet()
    case 'lucky-draw':
      return useMineStore().myInfo.member_level
        ? page.open('packages/save-money/views/pages/mine/prize')
        : offerMembership(page)
    default:
      toast('暂未开放，敬请期待')
  }
}
