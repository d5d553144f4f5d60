// Who invited whom.
import { slice, type World } from '../core/world'
import { codeOf, teams } from './people'

/** The inviter of each invited one, both by `user_code`. */
export const inviters = slice(
  () =>
    new Map(
      Object.entries(teams).flatMap(([inviter, invited]) => invited.map((one) => [codeOf(one), codeOf(inviter)])),
    ),
)

/** Teams go two levels down: whom somebody has invited, and whom those have. */
export const isInTeam = (world: World, leader: string, member: string) => {
  const inviter = inviters(world).get(member)
  return inviter !== undefined && [inviter, inviters(world).get(inviter)].includes(leader)
}
