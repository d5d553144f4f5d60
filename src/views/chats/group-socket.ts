// A page's connection to the group chats or team rooms: open while the page shows, and restored after a break.
import { onScopeDispose, reactive } from 'vue'
import type { GroupChatMessage, GroupSocketFrame, RoomChatMessage } from '@/api/content/group-chat'
import { holdSession } from '@/infrastructure/request/session'
import { createSocket, type Dialog, type SentFrame } from '@/infrastructure/utils/web-socket'
import { onHide, onShow } from '@/platform/pages'

type Kinds = { chat: GroupChatMessage; room: RoomChatMessage }

interface Options<Kind extends keyof Kinds> {
  kind?: Kind
  received: (frame: GroupSocketFrame<Kind>) => void
  /** The group or room that the page enters. Pages that only hear of new messages enter none. */
  dialog?: Dialog
  /** The connection is there, for the first time or again: time to load what was said meanwhile. */
  opened?: () => void
  /** The page shows, unless it comes back from a page that belongs to the same dialog. */
  entered?: () => void
  /** Something is still to be sent. A page that was left keeps its connection for that, or opens it again. */
  holds?: () => boolean
}

export function useGroupSocket<Kind extends keyof Kinds = 'chat'>({
  kind = 'chat' as Kind,
  received,
  dialog,
  opened,
  entered,
  holds = () => false,
}: Options<Kind>) {
  let socket: ReturnType<typeof createSocket<Kind>> | undefined
  let stays = false
  let shown = false
  const isSameUser = holdSession()

  const state = reactive({
    /** The connection has broken and is being restored. */
    lost: false,
    /** False when there is no connection: the caller keeps what was to be sent. */
    send: (frame: SentFrame): boolean => socket?.send(frame) ?? false,
    renew() {
      socket?.renew()
    },
    /** The next page belongs to the dialog, so the user doesn't leave it. */
    stay() {
      stays = true
    },
    /** To be called when `holds` may have changed. */
    settle() {
      if (shown) return
      if (holds() && isSameUser()) open()
      else leave()
    },
  })

  const join = () => {
    if (dialog && shown) state.send({ event: 'event_part_dialog', data: dialog })
  }
  function open() {
    socket ??= createSocket(
      received,
      () => {
        state.lost = false
        join()
        opened?.()
      },
      kind,
      () => {
        state.lost = true
        state.settle()
      },
    )
  }
  function leave() {
    socket?.close(dialog && { event: 'event_quit_dialog', data: dialog })
    socket = undefined
  }
  function hide() {
    shown = false
    state.settle()
  }
  onShow(() => {
    if (!stays) entered?.()
    stays = false
    // The connection may have been kept open.
    if (!shown) {
      shown = true
      join()
    }
    open()
  })
  onHide(() => {
    if (!stays) hide()
  })
  onScopeDispose(hide)
  return state
}
