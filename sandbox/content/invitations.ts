// What people invite others with, and who has come by it.
import type { userCenterApi } from '@/api/content/user'
import { answer, operations, refuse } from '../core/server'
import { timeText } from '../core/world'
import { invitedBy, inviters } from '../world/inviters'
import { personBy } from '../world/people'
import { codePicture, picture } from '../world/pictures'
import { rewardInvitation } from './real-names'

/**
 * The position gives the key that is sent: the first becomes poster1, the third poster3.
 * Reordering them changes which picture each key means.
 */
const posters = [
  'wrapped-gift.svg?text=一起来玩吧&note=新朋友都有见面礼',
  'shopping-bags.svg?text=好物就在身边&note=楼下的店，这里也有',
  'bubble-tea.svg?text=边逛边赚&note=走路、拍照、分享，都有奖励',
]

export default operations({
  'GET user/promotion': answer<typeof userCenterApi.promotionApi>(({ world, me }) => {
    // Without an inviter this is undefined, and so is parent_user in the answer.
    const inviter = personBy(world, 'user_code', inviters(world).get(me.user_code))
    const list = invitedBy(world, me.user_code)
      .sort((a, b) => b.registered_at - a.registered_at)
      .map(({ avatar, nickname, registered_at }) => ({ avatar, nickname, created_at: timeText(registered_at) }))
    const { id, user_code, nickname, avatar } = me
    const user = { id, user_code, expert_user_code: user_code, nickname, avatar }
    return { user, parent_user: inviter && { nickname: inviter.nickname }, list, total: list.length }
  }),
  'POST user/settingInviteCode': answer<typeof userCenterApi.settingInviteCodeApi>(({ world, me, data }) => {
    const code = String(data.invite_code).trim()
    const all = inviters(world)
    if (all.has(me.user_code)) throw refuse(500, '推荐人只能设置一次')
    if (code === me.user_code) throw refuse(500, '不能填写自己的邀请码')
    if (!personBy(world, 'user_code', code)) throw refuse(500, '邀请码不存在，请核对后再试')
    // Climbs from the code's owner through their inviters. If A invited B and B invited C, then A
    // entering C's code meets B, then A, and is refused. Letting it through would close a circle,
    // and this loop, which ends only where somebody has no inviter, could then run forever.
    for (let above = all.get(code); above; above = all.get(above)) {
      if (above === me.user_code) throw refuse(500, '对方是你邀请的用户，不能设为推荐人')
    }
    all.set(me.user_code, code)
    // The link has to be stored before the reward is looked at. Coins need not follow right away:
    // they also depend on the friend's proven name, and may come later.
    rewardInvitation(world, me.user_code)
  }),
  'GET config/shareImage': answer<typeof userCenterApi.shareImage>(() =>
    Object.fromEntries(posters.map((poster, at) => [`poster${at + 1}`, picture(`posters/${poster}`)])),
  ),
  'POST config/createQrcode': answer<typeof userCenterApi.createQrcode>(({ data, http }) => ({
    qrcode_url: new URL(codePicture(data.url), http.req.url).href,
  })),
  'GET config/share_info': answer<typeof userCenterApi.getShareInfo>(() => ({
    info: '附近的人、附近的店、附近的好事，都在这里',
  })),
})
