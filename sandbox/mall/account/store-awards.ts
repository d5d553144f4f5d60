// What people gain from the stores that they help to sell.
import type {
  getShareBenefitEarningsApi,
  getShareBenefitStoresApi,
  getShareBenefitTeamApi,
  getShareBenefitUserApi,
  getSpreadPostersApi,
} from '@/api/mall/store-awards'
import { amountOf, yuan } from '../../core/amounts'
import { answer, mallPaged, operations, type Call, type Fields } from '../../core/server'
import { timeText } from '../../core/world'
import { awards, identitiesOf, roles, teamOf, turnoverOf } from '../../trade/awards'
import { deny, storeBy, trade } from '../../trade/records'
import { invitedBy } from '../../world/inviters'
import { picture } from '../../world/pictures'
import { userOf } from '../users'

/**
 * Pages like mallPaged(), but hands the page over as data instead of list, the shape that the
 * answers here use.
 */
function rows<Row>(all: readonly Row[], data: Fields) {
  const { list, count } = mallPaged(all, data)
  return { data: list, count }
}

/** Everybody sees their own, whoever the request names. */
function storeOf(call: Call) {
  // A uid that is missing, 0 or not a number skips this test, and the request is then about the
  // caller. Another person's uid is refused before the store is looked up.
  if (Number(call.data.uid) && Number(call.data.uid) !== call.me.mall_uid) throw deny('您没有权限进行此操作')
  return storeBy(call.world, call.data.mer_id)
}

/**
 * The caller's awards from one store, last first. filter() has made a new array, so reverse()
 * leaves the shared awards as they are.
 */
const gained = ({ world, me }: Call, store: number) =>
  awards(world)
    .filter((award) => award.store === store && award.person === me.user_code)
    .reverse()

/**
 * Picture, heading and line below it. The two texts travel in the query of the picture's path,
 * which is why they are encoded there.
 */
const posters = [
  ['shopping-bags', '发现一家好店', '楼下就有，进来逛逛'],
  ['wrapped-gift', '邀你来逛店', '新客到店有惊喜'],
  ['house-with-garden', '街坊都在这里买', '扫码进店，省心省力'],
] as const

export default operations({
  'GET user/shareBenefit/getShareBenefitMerchant': answer<typeof getShareBenefitStoresApi>((call) => {
    const { world, me, data } = call
    // A store is listed if the caller has a role in it while it shares, or has ever gained from
    // it. Through the second condition a store that has stopped sharing stays in the list, and its
    // earnings can still be found. An empty keyword matches each name.
    const found = trade(world).stores.filter(
      ({ id, name, shares }) =>
        name.includes(String(data.keyword ?? '').trim()) &&
        ((shares && identitiesOf(world, id, me.user_code).length) || gained(call, id).length),
    )
    return rows(
      found.map(({ id, name, logo }) => ({ id, mer_id: id, mer_name: name, mer_avatar: logo })),
      data,
    )
  }),
  'GET user/shareBenefit/getShareBenefitUserInfo': answer<typeof getShareBenefitUserApi>((call) => {
    const { world, me } = call
    const { user_code } = me
    // Goes first because it throws for a uid that isn't the caller's; the sums below then all take
    // the caller's user_code.
    const { id } = storeOf(call)
    return {
      userInfo: userOf(world, user_code),
      identity: identitiesOf(world, id, user_code).map((category) => ({ category })),
      sumEarnings: yuan(amountOf(gained(call, id))),
      subCount: teamOf(world, user_code).length,
      sumPerformance: yuan(turnoverOf(world, id, user_code)),
    }
  }),
  'GET user/shareBenefit/getSubUserList': answer<typeof getShareBenefitTeamApi>((call) => {
    // Called for its refusals alone. The result isn't needed, since the people listed are those
    // the caller has invited, whatever the store.
    storeOf(call)
    const team = invitedBy(call.world, call.me.user_code)
    return rows(
      team
        .sort((one, other) => other.registered_at - one.registered_at)
        .map(({ mall_uid: uid, avatar, nickname, registered_at }) => ({
          uid,
          avatar,
          nickname,
          create_time: timeText(registered_at),
        })),
      call.data,
    )
  }),
  'GET user/shareBenefit/getEarningsList': answer<typeof getShareBenefitEarningsApi>((call) =>
    rows(
      gained(call, storeOf(call).id).map(({ id, role, amount, at }) => ({
        id,
        remark: roles[role],
        price: yuan(amount),
        create_time: timeText(at),
      })),
      call.data,
    ),
  ),

  'GET user/v2/spread_image': answer<typeof getSpreadPostersApi>(({ me }) => ({
    nickname: me.nickname,
    poster: posters.map(([thing, text, note]) => ({
      pic: picture(
        `posters/${thing}.svg?w=750&h=1334&text=${encodeURIComponent(text)}&note=${encodeURIComponent(note)}`,
      ),
    })),
  })),
})
