// What group chats and team rooms have in common: members hear what is said, wherever in the app they are.
import { push, socket } from './sockets'
import { slice, timeText, type World } from './world'

const lastMessage = slice(() => ({ id: 100_000 }))

/** `membersOf` gives the `user_code` of everybody in a group or room. */
export const dialogSocket = (path: string, membersOf: (world: World, id: unknown) => string[]) =>
  socket(path, 'content', ({ world, person, send, onFrame, onClose }) => {
    const { user_code, nickname, avatar } = person
    const entered = new Set<unknown>()
    const tell = (id: unknown, event: string, data: object) => push(world, path, membersOf(world, id), { event, data })

    function leave(id: unknown) {
      if (entered.delete(id)) tell(id, 'event_user_offline', { sender_id: user_code })
    }

    send({ event: 'event_connect', data: { sender_id: user_code } })
    onFrame(({ event, data }) => {
      const { receiver_id, ...said } = data as { receiver_id?: unknown } ?? {}
      if (!membersOf(world, receiver_id).includes(user_code)) return
      if (event === 'event_part_dialog') {
        entered.add(receiver_id)
        tell(receiver_id, 'event_user_online', { sender_id: user_code })
      } else if (event === 'event_quit_dialog') {
        leave(receiver_id)
      } else if (event === 'event_talk') {
        tell(receiver_id, event, {
          is_revoke: 2, ...said, receiver_id: Number(receiver_id), sender_id: user_code, nickname, avatar,
          msg_id: lastMessage(world).id += 1, created_at: timeText(world.now()),
        })
      }
    })
    onClose(() => entered.forEach(leave))
  })
