// Who has proved their name with an identity card.
import type { userCenterApi } from '@/api/content/user'
import { answer, operations, refuse } from '../core/server'
import { slice, type World } from '../core/world'
import { inviters } from '../world/inviters'
import { buyer, identityCardOf, merchant } from '../world/people'
import { giveCoins, invitationCoins } from './earning/coins'

/** By `user_code`. */
export const realNames = slice(
  () =>
    new Map(
      [buyer, merchant].map((person) => [
        person.user_code,
        { name: person.nickname, identity_card: identityCardOf(person) },
      ]),
    ),
)

const rewarded = slice(() => new Set<string>())

export function rewardInvitation(world: World, person: string) {
  const inviter = inviters(world).get(person)
  if (!inviter || !realNames(world).has(person) || rewarded(world).has(person)) return
  rewarded(world).add(person)
  giveCoins(world, inviter, invitationCoins, '邀请好友')
  giveCoins(world, person, invitationCoins, '新人见面礼')
}

/** Somebody came by their invitation and has proved their name. */
export const hasInvited = (world: World, person: string) =>
  [...inviters(world)].some(([invited, inviter]) => inviter === person && realNames(world).has(invited))

export function prove(world: World, person: string, proof: { name: string; identity_card: string }) {
  realNames(world).set(person, proof)
  rewardInvitation(world, person)
}

export default operations({
  'GET user/isRealName': answer<typeof userCenterApi.isRealName>(({ world, me }) => ({
    is_real: realNames(world).has(me.user_code),
  })),
  'POST user/realName': answer<typeof userCenterApi.realName>(({ world, me, data }) => {
    const name = String(data.name).trim()
    const identity_card = String(data.identity_card).trim().toUpperCase()
    if (realNames(world).has(me.user_code)) throw refuse(500, '已通过实名认证，无需重复提交')
    if (!/^\d{17}[\dX]$/.test(identity_card)) throw refuse(500, '姓名与身份证号码不一致')
    if ([...realNames(world).values()].some((known) => known.identity_card === identity_card))
      throw refuse(500, '该身份证已认证其他账号')
    prove(world, me.user_code, { name, identity_card })
  }),
})
