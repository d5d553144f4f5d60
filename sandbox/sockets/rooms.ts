/*
 * Joins rooms to the shared dialog socket and keeps a set of person and room pairs for those who
 * are present.
 */
import { inRoom, membersOf, say, type Said } from '../content/chats/rooms'
import { dialogSocket } from '../core/dialogs'

export default dialogSocket('group_explosive', {
  membersOf,
  say: (world, { user_code }, id, said) => say(world, id, user_code, said as unknown as Said),
  entered(world, { user_code }, id, present) {
    if (present) inRoom(world).add(`${user_code} ${id}`)
    else inRoom(world).delete(`${user_code} ${id}`)
  },
})
