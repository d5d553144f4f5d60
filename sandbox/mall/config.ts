// What the mall tells every app at its start, and who invited whom.
import type { getMallConfigApi, spreadApi } from '@/api/mall/user'
import { answer, encoded, operations } from '../core/server'
import { slice } from '../core/world'
import { picture } from '../world/pictures'
import { rules } from '../world/texts/rules'

/**
 * CSS custom properties in one string, ready for use as a style. The first half has to end with
 * its semicolon: without it `--view-minorColor` would run into the value of `--view-bgColor`, and
 * both would be lost.
 */
const theme =
  '--view-theme: #1DB0FC;--view-assist:#FF7612;--view-priceColor:#1DB0FC;--view-bgColor:rgba(255, 118, 18,.1);' +
  '--view-minorColor:rgba(233, 51, 35,.1);--view-bntColor11:#FDA923;--view-bntColor12:#FD6523;--view-bntColor21:#F11B09;--view-bntColor22:#F67A38;'

/** The inviter's mall user id, by the `user_code` of the invited. */
export const spreads = slice(() => new Map<string, number>())

/**
 * The switches are partly strings and partly numbers, so '1' and 1 are not interchangeable for
 * whoever compares them strictly. An invitation is stored under the `user_code` of the invited,
 * while the inviter is a number: "7" is turned into 7 before it is compared with `mall_uid`, which
 * keeps people from inviting themselves. An invitation that is ignored gets the same empty answer
 * as one that is stored.
 */
export default operations({
  'GET config': answer<typeof getMallConfigApi>(() =>
    encoded({
      global_theme: { theme, type: 'default' },
      site_name: 'Quvaro商城',
      login_logo: picture('signs/shopping-bags.svg'),
      alipay_open: '1',
      wxpay_open: '1',
      yue_pay_status: '1',
      huifu_alipay_status: '1',
      huifu_weixin_status: '1',
      balance_func_status: 1,
      recharge_switch: 0,
      hide_mer_status: '0',
      recommend_switch: 1,
      hot_ranking_switch: 1,
      community_status: 1,
      community_app_switch: ['1', '2'],
      community_reply_status: 1,
      community_reply_auth: 1,
      integral_status: 1,
      member_status: 1,
      svip_switch_status: 1,
      mer_intention_open: 1,
      mer_location: 1,
      is_open_service: 1,
      procudt_increase_status: 1,
      margin_ico_switch: 1,
      margin_ico: picture('things/shield.svg'),
      store_street_theme: 1,
      sys_intention_agree: rules.sys_intention_agree!.content,
      withdraw_type: [1, 2, 3, 4],
    }),
  ),
  'POST user/spread': answer<typeof spreadApi>(({ world, me, data }) => {
    // The first invitation counts.
    if (!spreads(world).has(me.user_code) && Number(data.spread_spid) !== me.mall_uid)
      spreads(world).set(me.user_code, Number(data.spread_spid))
  }),
})
