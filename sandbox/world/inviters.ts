// Who invited whom.
import { slice, type World } from '../core/world'
import { codeOf } from './people'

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
