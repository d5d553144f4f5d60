// Who invited whom.
import { slice, type World } from '../core/world'
import { accounts, codeOf, teams } from './people'

/** The inviter of each invited one, both by `user_code`. */
export const inviters = slice(
  () =>
    new Map(
      Object.entries(teams).flatMap(([inviter, invited]) => invited.map((one) => [codeOf(one), codeOf(inviter)])),
    ),
)

export const invitedBy = (world: World, person: string) =>
  accounts(world).filter(({ user_code }) => inviters(world).get(user_code) === person)

/** Teams go two levels down: whom somebody has invited, and whom those have. */
export const isInTeam = (world: World, leader: string, member: string) => {
  const inviter = inviters(world).get(member)
  return inviter !== undefined && [inviter, inviters(world).get(inviter)].includes(leader)
}
