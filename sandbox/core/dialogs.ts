// What group chats and team rooms have in common: who enters a dialog hears what is said there from then on.
import { push, socket } from './sockets'
import { slice, timeText, type World } from './world'

const dialogs = slice(() => ({ lastMessage: 100_000, members: new Map<string, Set<string>>() }))

/** `user_code` of those who have entered. */
export function membersOf(world: World, path: string, id: unknown) {
  const { members } = dialogs(world)
  const key = `${path} ${id}`
  if (!members.has(key)) members.set(key, new Set())
  return members.get(key)!
}

export const dialogSocket = (path: string) => socket(path, 'content', ({ world, person, send, onFrame, onClose }) => {
  const { user_code, nickname, avatar } = person
  const entered = new Set<unknown>()
  const tell = (id: unknown, event: string, data: object) => push(world, path, membersOf(world, path, id), { event, data })

  function leave(id: unknown) {
    if (entered.delete(id)) tell(id, 'event_user_offline', { sender_id: user_code })
  }

  send({ event: 'event_connect', data: { sender_id: user_code } })
  onFrame(({ event, data }) => {
    const { receiver_id, ...said } = data as { receiver_id?: unknown } ?? {}
    if (event === 'event_part_dialog') {
      membersOf(world, path, receiver_id).add(user_code)
      entered.add(receiver_id)
      tell(receiver_id, 'event_user_online', { sender_id: user_code })
    } else if (event === 'event_quit_dialog') {
      leave(receiver_id)
    } else if (event === 'event_talk' && membersOf(world, path, receiver_id).has(user_code)) {
      tell(receiver_id, event, {
        is_revoke: 2, ...said, receiver_id: Number(receiver_id), sender_id: user_code, nickname, avatar,
        msg_id: dialogs(world).lastMessage += 1, created_at: timeText(world.now()),
      })
    }
  })
  onClose(() => entered.forEach(leave))
})
