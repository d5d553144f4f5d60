// A page's own line to the group chats or team rooms: open while it shows, back by itself after a break.
import { onScopeDispose, reactive } from 'vue'
import type { GroupChatMessage, RoomChatMessage } from '@/api/content/group-chat'
import { createSocket, type Dialog, type GroupSocketFrame, type SentFrame } from '@/infrastructure/utils/web-socket'
import { onHide, onShow } from '@/platform/pages'

type Kinds = { chat: GroupChatMessage, room: RoomChatMessage }

interface Options<Kind extends keyof Kinds> {
  kind?: Kind
  received: (frame: GroupSocketFrame<Kind>) => void
  /** The group or room that the page enters. Pages that only hear of new messages enter none. */
  dialog?: Dialog
  /** The connection is there, for the first time or again: time to load what was said meanwhile. */
  opened?: () => void
  /** The page shows, and not because it comes back from a page that belongs to the dialog. */
  entered?: () => void
}

export function useGroupSocket<Kind extends keyof Kinds = 'chat'>({ kind = 'chat' as Kind, received, dialog, opened, entered }: Options<Kind>) {
  let socket: ReturnType<typeof createSocket<Kind>> | undefined
  let stays = false

  const state = reactive({
    /** The connection has broken and is on its way back. */
    lost: false,
    /** False when there is no connection: what was to be said must stay where it is. */
    send: (frame: SentFrame): boolean => socket?.send(frame) ?? false,
    /** The next page on top belongs to the dialog: nothing is left for it. */
    stay() { stays = true },
  })

  function leave() {
    socket?.close(dialog && { event: 'event_quit_dialog', data: dialog })
    socket = undefined
  }
  onShow(() => {
    if (!stays) entered?.()
    stays = false
    socket ??= createSocket(received, () => {
      state.lost = false
      if (dialog) state.send({ event: 'event_part_dialog', data: dialog })
      opened?.()
    }, kind, () => { state.lost = true })
  })
  onHide(() => { if (!stays) leave() })
  onScopeDispose(leave)
  return state
}
