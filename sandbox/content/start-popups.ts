// What greets people on the start page and the earning tab: the daily sign-in, an invitation to a group chat, notices, a campaign.
import type { homeApi, SystemNotice } from '@/api/content/home'
import type { moneyHomeApi } from '@/api/earning/home'
import { answer, operations, refuse, type Call } from '../core/server'
import { dateText, day, slice } from '../core/world'
import { picture } from '../world/pictures'
import { invitationCoins } from './earning/coins'
import { admit, groups, memberOf } from './chats/groups'
import { hasSignedIn } from './earning/sign-in'
import { earnOnce } from './posts/rewards'

/** What somebody has answered or seen, such as "A10001 2027-01-01 sign-in". */
const answers = slice(() => new Set<string>())

const today = ({ world }: Call) => dateText(world.now())
/** Phones of browser tests that are about something else ask not to be greeted, see `scripts/phone.mjs`. */
const open = ({ world, viewer, http }: Call, what: string) =>
  viewer !== undefined && !http.req.header('x-no-greeting') && !answers(world).has(`${viewer.user_code} ${what}`)
/** Nobody is told news on their first day: there is enough to look at. */
const isNew = ({ world, me }: Call) => me.registered_at > world.now() - day
const tick = (call: Call, what: string) => {
  answers(call.world).add(`${call.me.user_code} ${what}`)
}

/** Everybody is invited to the same group, until they are in it. */
const invited = ({ world }: Call) => groups(world)[0]

const notices: Record<string, SystemNotice> = {
  app_index: {
    title: '新春年货节开始啦',
    content: '<p>街坊小店一起过年：领券中心有满 199 减 30 的券。</p><p>正月初八照常发货。</p>',
    attachment_url: picture('banners/firecracker+red-envelope+dumpling.svg?text=年货节&note=领券满199减30'),
    attachment_type: 'image',
    video_cover_url: '',
    mip_link_title: '去逛逛',
    mip_link_url: '/packages/pexi/views/pages/mall-home/index',
  },
  reward_index: {
    title: '悬赏任务到账更快了',
    content: '<p>任务审核通过，赏金马上进入余额，不用再等到周五。</p>',
    attachment_url: '',
    attachment_type: 'image',
    video_cover_url: '',
    mip_link_title: '',
    mip_link_url: '',
  },
}

/** The earning area's campaign for bringing new users in. */
const campaign = {
  icon: picture(`posters/wrapped-gift.svg?text=邀请有礼&note=每位新朋友 ${invitationCoins} 金币`),
  content:
    `<p>邀请朋友注册，每位朋友完成实名后，你们各得 ${invitationCoins} 金币，多邀多得。</p>` +
    '<p><a href="/packages/save-money/views/pages/mine/share">去邀请好友</a></p>',
  images: [picture('banners/wrapped-gift+people-hugging.svg?text=邀请有礼&note=朋友越多，金币越多')],
}

export default operations({
  'POST task/center/shouldShowPopup': answer<typeof homeApi.checkIsSignInPopupApi>((call) => ({
    is_popup: open(call, `${today(call)} sign-in`) && !hasSignedIn(call.world, call.me),
  })),
  'POST task/center/isClosePopup': answer<typeof homeApi.cancelSignInPopupApi>((call) =>
    tick(call, `${today(call)} sign-in`),
  ),

  'GET activity/prompt': answer<typeof homeApi.getActivityPrompt | typeof moneyHomeApi.activityApi>((call) => {
    if (call.data.activity_tag === 'invite_new_register')
      return { is_popup: open(call, 'campaign'), activity: campaign }
    const group = invited(call)
    if (!group || memberOf(group, call.viewer) || !open(call, 'invitation')) return { is_popup: false }
    return { is_popup: true, activity: { group_chat: { id: group.id, name: group.name, avatar: group.avatar } } }
  }),
  'POST activity/closePrompt': answer<typeof homeApi.activityClosePrompt>((call) => tick(call, 'invitation')),
  'POST activity/joinGroupChat': answer<typeof homeApi.activityJoinGroupChat>((call) => {
    const group = invited(call)
    if (!group) throw refuse(500, '群聊不存在或已解散')
    const joins = !memberOf(group, call.me)
    admit(call.world, group, call.me)
    return earnOnce(call, 'group', joins)
  }),

  // Nobody tells the server that a notice was closed, so it counts as seen once it has been handed out.
  'GET notification/prompt': answer<typeof homeApi.getSystemNoticeApi>((call) => {
    const tag = call.data.page_tag
    const notice = notices[tag]
    if (!notice || !open(call, tag) || isNew(call)) return { is_popup: false }
    tick(call, tag)
    return { is_popup: true, notice }
  }),
})
