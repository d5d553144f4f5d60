// Who invited whom, and what people invite others with.
import type { userCenterApi } from '@/api/content/user'
import { answer, operations, refuse } from '../core/server'
import { slice, timeText, type World } from '../core/world'
import { accounts, codeOf, personBy } from '../world/people'
import { picture } from '../world/pictures'

const teams: Record<string, string[]> = {
  苏小满: ['林一舟'], 林一舟: ['许嘉禾', '李响', '猫叔'], 许嘉禾: ['老何', '何以安', '木木', '豆豆妈'], 李响: ['骑行老梁', '顾北'], 猫叔: ['向阳', '米粒', '可可'],
  阿南: ['阿森', '唐糖'], 骑行老梁: ['石头'],
}

/** The inviter of each invited one, both by `user_code`. */
export const inviters = slice(() => new Map(Object.entries(teams).flatMap(([inviter, invited]) =>
  invited.map((one) => [codeOf(one), codeOf(inviter)]))))

/** Teams go two levels down: whom somebody has invited, and whom those have. */
export const isInTeam = (world: World, leader: string, member: string) => {
  const inviter = inviters(world).get(member)
  return inviter !== undefined && [inviter, inviters(world).get(inviter)].includes(leader)
}

const posters = [
  'wrapped-gift.svg?text=一起来玩吧&note=新朋友都有见面礼', 'shopping-bags.svg?text=好物就在身边&note=楼下的店，这里也有',
  'bubble-tea.svg?text=边逛边赚&note=走路、拍照、分享，都有奖励',
]

export default operations({
  'GET user/promotion': answer<typeof userCenterApi.promotionApi>(({ world, me }) => {
    const inviter = personBy(world, 'user_code', inviters(world).get(me.user_code))
    const list = accounts(world).filter(({ user_code }) => inviters(world).get(user_code) === me.user_code)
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
    for (let above = all.get(code); above; above = all.get(above)) {
      if (above === me.user_code) throw refuse(500, '对方是你邀请的用户，不能设为推荐人')
    }
    all.set(me.user_code, code)
    return null
  }),
  'GET config/shareImage': answer<typeof userCenterApi.shareImage>(() => Object.fromEntries(posters.map((poster, at) => [`poster${at + 1}`, picture(`posters/${poster}`)]))),
  'POST config/createQrcode': answer<typeof userCenterApi.createQrcode>(({ data, http }) => ({
    qrcode_url: `${new URL(http.req.url).origin}/sandbox/qr?text=${encodeURIComponent(data.url)}`,
  })),
  'GET config/share_info': answer<typeof userCenterApi.getShareInfo>(() => ({ info: '附近的人、附近的店、附近的好事，都在这里' })),
})
