// What is said in group chats and team rooms, while it is said. A connection that breaks comes back by itself until it is closed.
import { readFrame, type GroupSocketFrame, type SpokenIn } from '@/api/content/group-chat'
import type { Id } from '@/api/shared'
import { appConfig } from '@/app/settings'
import { onForeground } from '@/platform/foreground'
import { openSocket } from '@/platform/socket'
import { storage } from '@/platform/storage'

/** Where something is said: the user's `user_code`, the group or room, and 1 for a group, 3 for a room. */
export interface Dialog {
  sender_id: string
  receiver_id: Id
  type: 1 | 3
}

export type TalkFrame = {
  event: 'event_talk'
  data: Dialog & { msg_type: string; content: string; warn_users?: string[]; attachments?: unknown; seconds?: number }
}
export type SentFrame =
  | TalkFrame
  /** The user enters or leaves a dialog. */
  | { event: 'event_part_dialog' | 'event_quit_dialog'; data: Dialog }

const heartbeat = { frame: { event: 'heartbeat', content: 'pong' }, ms: 50_000 }
const longestWait = 30_000

/**
 * Gives the page a connection of its own, to `send` on and to `close`, with "event_quit_dialog" as the farewell.
 * `opened` runs again each time that it is back: what was said meanwhile has to be loaded.
 */
export function createSocket<Kind extends keyof SpokenIn = 'chat'>(
  received: (frame: GroupSocketFrame<Kind>) => void,
  opened?: () => void,
  kind = 'chat' as Kind,
  lost?: () => void,
) {
  const endpoint = kind === 'chat' ? appConfig.webSocket : appConfig.room_webSocket
  let socket: ReturnType<typeof connect> | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let tries = 0

  // The token may be a new one by the time that the connection comes back.
  const connect = () =>
    openSocket<unknown, SentFrame>(`${endpoint}?token=${storage.get('token') ?? ''}`, {
      heartbeat,
      received: (frame) => received(readFrame[kind](frame) as GroupSocketFrame<Kind>),
      opened() {
        tries = 0
        opened?.()
      },
      lost() {
        socket = undefined
        lost?.()
        timer = setTimeout(retry, Math.min(longestWait, 500 * 2 ** tries))
        tries += 1
      },
    })
  function retry() {
    clearTimeout(timer)
    socket ??= connect()
  }
  /** A phone that changes its network may take a dead connection for a living one. */
  function replace() {
    socket?.close()
    socket = undefined
    retry()
  }
  socket = connect()
  addEventListener('online', replace)
  const stopWatching = onForeground(retry)

  return {
    /** False when there is no connection, and the frame has gone nowhere. */
    send: (frame: SentFrame) => socket?.send(frame) ?? false,
    /** For whoever gets no answer any more. */
    renew: replace,
    /** The farewell still reaches the server. Nothing is received afterwards. */
    close(farewell?: SentFrame) {
      clearTimeout(timer)
      removeEventListener('online', replace)
      stopWatching()
      socket?.close(farewell)
      socket = undefined
    },
  }
}
