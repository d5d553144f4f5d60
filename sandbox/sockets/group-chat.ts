/*
 * Joins group chats to the shared dialog socket: it looks up members, passes on what they say and
 * counts how often each has the group open.
 */
import { inDialog, markRead, say, tell, type Said } from '../content/chats/group-messages'
import { groups, type Group } from '../content/chats/groups'
import { dialogSocket } from '../core/dialogs'
import { Refusal } from '../core/server'
import type { World } from '../core/world'

const groupOf = (world: World, id: number): Group | undefined => groups(world).find((group) => group.id === id)

export default dialogSocket('group_chat', {
  membersOf: (world, id) => groupOf(world, id)?.members.map(({ user_code }) => user_code) ?? [],
  say(world, person, id, said) {
    const group = groupOf(world, id)!
    try {
      say(world, group, person, said as unknown as Said)
    } catch (refusal) {
      // Only refusals are told to the speaker; other errors go on to the caller.
      if (!(refusal instanceof Refusal)) throw refusal
      // There is no reply to a frame: the speaker reads the reason in the chat.
      tell(world, group, [person], 'mute_member', refusal.message)
    }
  },
  entered(world, { user_code }, id, present) {
    const key = `${user_code} ${id}`
    // A count, not a flag: with two connections open, closing one leaves 1.
    inDialog(world).set(key, (inDialog(world).get(key) ?? 0) + (present ? 1 : -1))
    const group = groupOf(world, id)
    // Runs on leaving too, which covers messages that came while the group was open.
    if (group) markRead(world, group, { user_code })
  },
})
