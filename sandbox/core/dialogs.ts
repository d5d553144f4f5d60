// What group chats and team rooms have in common: people enter and leave a dialog, and say something in it.
import type { Person } from '../world/people'
import { push, socket } from './sockets'
import type { World } from './world'

interface Dialogs {
  /** `user_code` of everybody who hears who comes and goes. */
  membersOf: (world: World, id: number) => string[]
  /** Passes a message on to its receivers, or tells the speaker why not. */
  say: (world: World, person: Person, id: number, said: Record<string, unknown>) => void
  entered?: (world: World, person: Person, id: number, present: boolean) => void
}

export const dialogSocket = (path: string, { membersOf, say, entered }: Dialogs) =>
  socket(path, 'content', ({ world, person, send, onFrame, onClose }) => {
    const { user_code } = person
    const open = new Set<number>()
    const tell = (id: number, event: string) =>
      push(world, path, membersOf(world, id), { event, data: { sender_id: user_code } })

    function leave(id: number) {
      if (!open.delete(id)) return
      entered?.(world, person, id, false)
      tell(id, 'event_user_offline')
    }

    send({ event: 'event_connect', data: { sender_id: user_code } })
    onFrame(({ event, data }) => {
      // The speaker is known from the connection, whatever the frame says.
      const { receiver_id, ...said } = (data as Record<string, unknown>) ?? {}
      const id = Number(receiver_id)
      if (!membersOf(world, id).includes(user_code)) return
      if (event === 'event_part_dialog') {
        if (!open.has(id)) entered?.(world, person, id, true)
        open.add(id)
        tell(id, 'event_user_online')
      } else if (event === 'event_quit_dialog') {
        leave(id)
      } else if (event === 'event_talk') {
        say(world, person, id, said)
      }
    })
    onClose(() => open.forEach(leave))
  })
