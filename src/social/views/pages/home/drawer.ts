// The side menu of the older home page: what is in it, and where it leads.
import { markRaw, shallowRef, type Component } from 'vue'
import type { MyIndexInfo, UserPageProfile } from '@/api/content/user'
import { ensureMallLogin } from '@/infrastructure/utils/mall-login'
import { openExpertTasks } from '@/infrastructure/utils/mini-programs'
import { openPage, switchTab, toRouteText, type Way } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { toast } from '@/platform/ui'
import Bell from '~icons/fluent-emoji-flat/megaphone'
import Box from '~icons/fluent-emoji-flat/package'
import Camera from '~icons/fluent-emoji-flat/movie-camera'
import Flag from '~icons/fluent-emoji-flat/triangular-flag'
import Gift from '~icons/fluent-emoji-flat/wrapped-gift'
import Heart from '~icons/fluent-emoji-flat/yellow-heart'
import House from '~icons/fluent-emoji-flat/round-pushpin'
import Letter from '~icons/fluent-emoji-flat/envelope-with-arrow'
import Medal from '~icons/fluent-emoji-flat/sports-medal'
import Memo from '~icons/fluent-emoji-flat/memo'
import Palette from '~icons/fluent-emoji-flat/artist-palette'
import People from '~icons/fluent-emoji-flat/people-hugging'
import Purse from '~icons/fluent-emoji-flat/purse'
import Rain from '~icons/fluent-emoji-flat/red-envelope'
import Shop from '~icons/fluent-emoji-flat/convenience-store'
import Store from '~icons/fluent-emoji-flat/department-store'
import Target from '~icons/fluent-emoji-flat/bullseye'

export interface DrawerEntry {
  name: string
  img: Component
  type: string
}

/** What the home page hands over. */
export interface DrawerPayload {
  myInfo?: MyIndexInfo
  isLogin: boolean
  cityName: string
  medals: UserPageProfile['medals']
  page_list: readonly { title: string; list: readonly DrawerEntry[] }[]
  /** False while the stores review the app. */
  show: boolean
  /** Tells that something is for members. */
  open: () => void
}

/** Set before the drawer is shown, so that it slides in with everything on it. */
export const drawer = shallowRef<DrawerPayload>()

declare module '@/platform/storage' {
  interface StorageValues {
    /** The user's own page is to open at its favourites. */
    user_follow: boolean
  }
}

const entry = (name: string, type: string, img: Component): DrawerEntry => ({ name, type, img: markRaw(img) })

export const drawerGroups = [
  {
    title: '我的资产',
    list: [
      entry('商城订单', 'order', Box),
      entry('我的团队', 'promoter', People),
      entry('我的钱包', 'my-packet', Purse),
    ],
  },
  {
    title: '赚省服务',
    list: [
      entry('任务悬赏', 'task-reward', Target),
      entry('我的领地', 'my-territory', Flag),
      entry('体验官', 'experience-officer', Medal),
      entry('红包雨', 'packet-rain', Rain),
      entry('幸运大抽奖', 'lucky-draw', Gift),
      entry('视频号矩阵', 'video-matrix', Camera),
    ],
  },
  {
    title: '常用功能',
    list: [
      entry('收藏', 'user-follow', Heart),
      entry('创作中心', 'publish', Memo),
      entry('推广邀请', 'invite', Letter),
      entry('宣发素材', 'material', Palette),
      entry('地址管理', 'address-manage', House),
      entry('反馈建议', 'feedback_and_uggestions', Bell),
      entry('商家入驻', 'settled', Store),
    ],
  },
]
export const ownShop = entry('店铺管理', 'store-manage', Shop)

const mine = 'packages/pexi/views/pages/mine/personal-center'
const pages: Record<string, Way> = {
  login: ['packages/pexi/views/pages/mine/login'],
  'sign-in': ['packages/save-money/views/pages/sign-in/index'],
  center: ['packages/save-money/views/pages/member/index'],
  city: ['packages/pexi/views/pages/home/city'],
  logout: ['packages/pexi/views/pages/mine/logout'],
  order: ['packages/pexi/views/pages/mine/order', { index: 0 }],
  'task-reward': ['packages/save-money/views/pages/tabbar/mission'],
  'my-territory': ['packages/save-money/views/pages/territory/my-territory'],
  'experience-officer': ['packages/save-money/views/pages/member/experience-officer'],
  'packet-rain': ['packages/save-money/views/pages/mine/packet-rain'],
  invite: ['packages/pexi/views/pages/invite-friends/index'],
  material: ['packages/pexi/views/pages/mine/material'],
  'address-manage': ['packages/pexi/views/pages/mine/pages/address_managec', { flag: 1 }],
  feedback_and_uggestions: ['packages/pexi/views/pages/mine/pages/feedback_and_uggestions'],
}
const mallPages: Record<string, Way> = {
  promoter: ['packages/mall/views/pages/users/promoter-list/index'],
  'my-packet': ['packages/mall/views/pages/supply/supply_chain/index'],
  settled: ['packages/mall/views/pages/store/settled/index'],
  'store-manage': ['packages/mall/views/pages/admin/business/index', { is_sys: 0 }],
}

export async function openDrawerEntry(type: string, { myInfo, open }: Pick<DrawerPayload, 'myInfo' | 'open'>) {
  if (pages[type]) return openPage(...pages[type])
  if (mallPages[type]) return ensureMallLogin(toRouteText(...mallPages[type]))
  switch (type) {
    case 'user':
    case 'publish':
      return switchTab(mine)
    case 'user-follow':
      storage.set('user_follow', true)
      return switchTab(mine)
    case 'lucky-draw':
      return myInfo?.member_level ? openPage('packages/save-money/views/pages/mine/prize') : open()
    case 'video-matrix':
      return openExpertTasks()
    default:
      toast('暂未开放，敬请期待')
  }
}
