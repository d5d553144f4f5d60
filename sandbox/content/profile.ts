// People's own records, as they and others see them.
import type { userCenterApi } from '@/api/content/user'
import { answer, askedPerson, operations, refuse, type Call, type Fields } from '../core/server'
import { dateText, day, slice } from '../core/world'
import { trade } from '../trade/records'
import { personBy, type Person } from '../world/people'
import { isExpert } from './earning/experts'
import { isLandlord, isOfficer, memberUntil } from './earning/roles'
import { hasPaidFor } from './earning-orders'
import { isInTeam } from '../world/inviters'
import { countersOf } from './personal-page'
import { earnOnce } from './posts/rewards'

/** 1: the caller may see the phone number, 2: it is for sale, 3: there is none to show. */
function contactRights(call: Call, person: Person) {
  if (person === call.viewer || hasPaidFor(call, `paid_view_mobile ${person.id}`)) return 1
  return person.paid_view_mobile === 1 ? 2 : 3
}

/** Without what only the server knows. */
const record = ({ password: _, registered_at: __, longitude: ___, latitude: ____, ...known }: Person) => known

function profile(call: Call, person: Person) {
  const view_mobile_rights = contactRights(call, person)
  const mobile = view_mobile_rights === 1 ? person.mobile : ''
  return { ...record(person), user_id: person.id, user_name: person.nickname, view_mobile_rights, mobile }
}

/** When people have changed their nickname, by `user_code`. */
const renamings = slice(() => new Map<string, number[]>())

function rename({ world, me }: Call, nickname: string) {
  if (nickname.length > 13) throw refuse(500, '昵称最多13个字')
  const lately = (renamings(world).get(me.user_code) ?? []).filter((at) => at > world.now() - 7 * day)
  if (lately.length >= 3) throw refuse(500, '昵称7天内仅可修改3次，请稍后再试')
  renamings(world).set(me.user_code, [...lately, world.now()])
}

function checkPrice(price: number) {
  if (!(price > 0 && price <= 199)) throw refuse(500, '费用应在1元到199元之间')
}

const texts = [
  'avatar',
  'bg_img',
  'nickname',
  'signature',
  'birthday',
  'home_city',
  'home_city_code',
  'qq',
  'wechat',
  'email',
] as const
const numbers = ['gender', 'paid_view_mobile', 'view_mobile_price', 'paid_chat_reply', 'chat_reply_price'] as const

const changesOf = (data: Fields): Partial<Person> =>
  Object.fromEntries([
    ...texts.filter((name) => name in data).map((name) => [name, String(data[name]).trim()]),
    ...numbers.filter((name) => name in data).map((name) => [name, Number(data[name])]),
  ])

/** Names of the member levels. */
const grades = ['', '月度会员', '季度会员', '年度会员'] as const

export default operations({
  /** Ways to reach people are not for guests. */
  'GET user/baseInfo': answer<typeof userCenterApi.baseInfoApi>((call) => profile(call, call.me && askedPerson(call))),
  'POST user/editBaseInfo': answer<typeof userCenterApi.editBaseInfoApi>((call) => {
    const changes = changesOf(call.data)
    // Who starts to sell something has not named a price yet.
    if (changes.paid_view_mobile === 1) changes.view_mobile_price ||= 1
    if (changes.paid_chat_reply === 1) changes.chat_reply_price ||= 1
    if (changes.view_mobile_price && changes.paid_view_mobile !== 2) checkPrice(changes.view_mobile_price)
    if (changes.chat_reply_price && changes.paid_chat_reply !== 2) checkPrice(changes.chat_reply_price)
    if (changes.nickname !== undefined && changes.nickname !== call.me.nickname) rename(call, changes.nickname)
    Object.assign(call.me, changes)
    return earnOnce(call, 'profile', Boolean(call.me.signature && call.me.birthday && call.me.home_city))
  }),
  /** Somebody of the caller's team. The mall knows them by another number. */
  'GET user/userProfile': answer<typeof userCenterApi.userProfileApi>((call) => {
    const { world, me, data } = call
    const member = personBy(world, 'id', data.uid) ?? personBy(world, 'mall_uid', data.uid)
    if (!member || !isInTeam(world, me.user_code, member.user_code)) throw refuse(500, '对方不在你的团队中')
    const { user_type, mobile } = member
    const masked_mobile = mobile.replace(/(\d{3})\d{4}/, '$1****')
    return { 0: { ...profile(call, member), mobile, masked_mobile }, user_type, view_mobile_rights: 1 }
  }),
  'GET my/index': answer<typeof userCenterApi.getUserMyInfoApi>(({ world, me }) => {
    const { id, avatar, nickname, mall_uid, signature, user_type, member_level, user_code } = me
    const counters = countersOf(world, me)
    return {
      id,
      avatar,
      nickname,
      mall_uid,
      signature,
      user_type,
      member_level,
      member_name: grades[member_level],
      member_expire_time: member_level ? dateText(memberUntil(world, me) ?? world.now()) : '',
      is_experience: isOfficer(world, me),
      is_landlord: isLandlord(world, me),
      shop_expert: isExpert(world, user_code),
      is_mall_merchant: trade(world).stores.some(({ owner }) => owner === user_code) ? 1 : 0,
      // What this record calls favourites is shown as likes.
      ...counters,
      favorite_num: counters.like_num,
    }
  }),
})
