// What the mall's pages share: the mall session, the server's configuration with its theme, and values handed from page to page.
import type { PurchaseLine } from '@/api/mall/checkout'
import type { AdDiscountSetting } from '@/api/mall/merchant'
import type { EnterpriseEntry } from '@/api/mall/salesman'
import type { MallUserInfo } from '@/api/mall/shared'
import type { MallGlobalConfig } from '@/api/mall/user'
import { Cache } from '@/infrastructure/request/mall-cache'
import { on } from '@/platform/events'
import { storage, type StorageKey, type StorageValues } from '@/platform/storage'
import { defineStore } from '../define-store'

const defaultTheme =
  '--view-theme: #1DB0FC;--view-assist:#FF7612;--view-priceColor:#1DB0FC;--view-bgColor:rgba(255, 118, 18,.1);' +
  '--view-minorColor:rgba(233, 51, 35,.1);--view-bntColor11:#FDA923;--view-bntColor12:#FD6523;--view-bntColor21:#F11B09;--view-bntColor22:#F67A38;'
const localTheme =
  '--view-theme: #111111;--view-assist:#000000;--view-priceColor:#FF4D25;--view-bgColor:#00DCEE;--view-noSelectColor:#777777'

type KeptField = 'uid' | 'user_code' | 'viewColor' | 'keyColor' | 'localViewColor' | 'localKeyColor'

/** Sets a field of the store, also for the next start of the app. */
const keepAs = <Key extends StorageKey>(key: Key, field: KeptField) =>
  function (this: object, value: StorageValues[Key]) {
    Cache.set(key, value)
    Object.assign(this, { [field]: value })
  }

export const useMallAppStore = defineStore('mall_app', {
  state: () => ({
    token: Cache.get('LOGIN_STATUS_TOKEN') ?? null,
    isLogin: Cache.get('LOGIN_STATUS_TOKEN') !== undefined,
    backgroundColor: '#fff',
    userInfo: storage.get('mall_user_info') ?? (null as MallUserInfo | null),
    uid: Cache.get('mall_uid') ?? null,
    user_code: Cache.get('mall_user_code') ?? null,
    globalData: storage.get('GLOBAL_DATA') ?? ({} as MallGlobalConfig),
    homeActive: false,
    copyPwd: null as string | null,
    pageFooter: storage.get('pageFoot') ?? {},
    keyColor: Cache.get('KEY_COLOR') ?? '_default',
    viewColor: Cache.get('VIEW_COLOR') ?? defaultTheme,
    localViewColor: Cache.get('LOCAL_VIEW_COLOR') ?? localTheme,
    localKeyColor: Cache.get('LOCAL_KEY_COLOR') ?? '_cyan',
    discounts_json: {} as Partial<AdDiscountSetting>,
    purchase_products: [] as PurchaseLine[],
    singleNoSettledDetail: {} as Partial<EnterpriseEntry>,
    is_update_account_info: false,
    update_account_key: null as number | null,
  }),

  getters: {
    /** The mall doesn't show who sells: no way leads to a store. */
    hidesStores: ({ globalData }) => Number(globalData.hide_mer_status) === 1,
    /** The picture beside the names of stores that have paid their deposit. */
    depositBadge:
      ({ globalData: { margin_ico_switch, margin_ico } }) =>
      ({ is_margin }: { is_margin?: number }) =>
        Number(margin_ico_switch) === 1 && is_margin === 10 ? margin_ico : undefined,
  },

  actions: {
    LOGIN({ token, time }: { token: string; time: number }) {
      Cache.set('LOGIN_STATUS_TOKEN', token)
      // One that has ended already tells that this phone's clock is wrong.
      storage.set('mall_token_time', time * 1000 > Date.now() ? time : 0)
      storage.remove('auth_token')
      Object.assign(this, { token, isLogin: true })
    },
    SETUID: keepAs('mall_uid', 'uid'),
    SETUSER_CODE: keepAs('mall_user_code', 'user_code'),
    UPDATE_LOGIN(token: string) {
      this.token = token
    },
    LOGOUT() {
      Cache.clear('LOGIN_STATUS_TOKEN', 'mall_uid', 'mall_user_code')
      Object.assign(this, { token: null, uid: null, user_code: null, userInfo: null, isLogin: false })
    },
    UPDATE_USERINFO(user: MallUserInfo) {
      if (user.isNew) Cache.set('is_new_user', '1')
      this.userInfo = user
    },
    OPEN_HOME() {
      this.homeActive = true
    },
    CLOSE_HOME() {
      this.homeActive = false
    },
    PARSE_PWD(command: string | null) {
      this.copyPwd = command
    },
    VIEW_COLOR: keepAs('VIEW_COLOR', 'viewColor'),
    KEY_COLOR: keepAs('KEY_COLOR', 'keyColor'),
    LOCAL_VIEW_COLOR: keepAs('LOCAL_VIEW_COLOR', 'localViewColor'),
    LOCAL_KEY_COLOR: keepAs('LOCAL_KEY_COLOR', 'localKeyColor'),
    GLOBAL_DATA(config: MallGlobalConfig) {
      storage.set('GLOBAL_DATA', config)
      this.globalData = config
    },
    FOOT_UPLOAD(footer: Record<string, unknown>) {
      this.pageFooter = footer
    },
    set_discounts(setting: AdDiscountSetting) {
      this.discounts_json = setting
    },
  },
})

/** The client finds out first that the mall's session is over. */
on('mall-session-lost', () => useMallAppStore().LOGOUT())
