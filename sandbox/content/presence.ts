// Who has the app in front of them right now.
import type { userCenterApi } from '@/api/content/user'
import { answer, operations } from '../core/server'
import { slice } from '../core/world'

/** By `user_code`. */
export const online = slice(() => new Set<string>())

export default operations({
  'POST user/setAppLine': answer<typeof userCenterApi.setAppLineApi>(({ world, me, data }) => {
    if (data.status === 'online') online(world).add(me.user_code)
    else online(world).delete(me.user_code)
  }),
})
