// Stores that have joined hands, and the buyers who belong to them.
import type { getMyUnionApi } from '@/api/mall/user'
import { answer, operations } from '../../core/server'
import { timeText, type World } from '../../core/world'
import { buyer, merchant, personBy } from '../../world/people'

const founded = { union_id: 1, union_name: '景田街坊联盟', founder: merchant.user_code, members: [buyer.user_code], daysAgo: 120 }

export const isAllied = (person: string) => founded.founder === person || founded.members.includes(person)

function allianceOf(world: World) {
  const { mall_uid = 0, nickname = '', avatar = '' } = personBy(world, 'user_code', founded.founder) ?? {}
  const create_time = timeText(world.now() - founded.daysAgo * 86_400_000)
  return { union_id: founded.union_id, union_name: founded.union_name, user: { uid: mall_uid, nickname, avatar }, create_time }
}

export default operations({
  'GET union/my_union': answer<typeof getMyUnionApi>(({ world, me }) => ({
    union: me.user_code === founded.founder ? allianceOf(world) : undefined,
    join_union: founded.members.includes(me.user_code)
      ? { userUnion: allianceOf(world), create_time: timeText(world.now() - 30 * 86_400_000) } : {},
  })),
})
