// What is said in group chats and team rooms, while it is said.
import type { GroupChatMessage, RoomChatMessage } from '@/api/content/group-chat'
import type { Id } from '@/api/shared'
import { appConfig } from '@/app/settings'
import { openSocket } from '@/platform/socket'
import { storage } from '@/platform/storage'

interface Messages {
  chat: GroupChatMessage
  room: RoomChatMessage
}

export type GroupSocketFrame<Kind extends keyof Messages = 'chat'> =
  | { event: 'event_talk', data: Messages[Kind] }
  | { event: 'event_unread_message', data: { receiver_id: number, unread_num: number } }
  /** `sender_id` is the `user_code` of a member. */
  | { event: 'event_user_online' | 'event_user_offline', data: { sender_id: string } }

/** Where something is said: the user's `user_code`, the group or room, and 1 for a group, 3 for a room. */
interface Dialog { sender_id: string, receiver_id: Id, type: 1 | 3 }

export type SentFrame =
  /** The user enters or leaves a dialog. */
  | { event: 'event_part_dialog' | 'event_quit_dialog', data: Dialog }
  | {
    event: 'event_talk'
    data: Dialog & { msg_type: string, content: string, warn_users?: string[], attachments?: string[], seconds?: number }
  }

const heartbeat = { frame: { event: 'heartbeat', content: 'pong' }, ms: 50_000 }

/** Gives the page a connection of its own, to `send` on and to `close`, with "event_quit_dialog" as the farewell. */
export function createSocket<Kind extends keyof Messages = 'chat'>(
  received: (frame: GroupSocketFrame<Kind>) => void, opened?: () => void, kind = 'chat' as Kind,
) {
  const endpoint = kind === 'chat' ? appConfig.webSocket : appConfig.room_webSocket
  return openSocket<GroupSocketFrame<Kind>, SentFrame>(`${endpoint}?token=${storage.get('token') ?? ''}`, { heartbeat, received, opened })
}
