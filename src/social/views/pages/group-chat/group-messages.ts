// What the members of a group say, as the chat shows it.
import type { GroupChatMessage } from '@/api/content/group-chat'
import { memberLevelIcon } from '@/infrastructure/utils/images'
import type { UnderwayVideo } from '@/store/modules/group'
import type { ChatMessage } from '@/views/chats/messages'

export interface GroupMessage extends ChatMessage {
  /** What the server sent. Covers of videos on their way have none yet. */
  record?: GroupChatMessage
}

/** What a message holds, by its kind. */
function contentOf(record: GroupChatMessage): Pick<ChatMessage, 'kind'> & Partial<ChatMessage> {
  switch (record.msg_type) {
    case 'image':
      return { kind: 'picture', picture: record.attachments?.[0] }
    case 'voice':
      return { kind: 'voice', sound: record.attachments?.[0], seconds: record.seconds, unheard: record.is_played === 0 }
    case 'video':
      return { kind: 'video', picture: record.attachments?.cover_image, video: record.attachments?.video_url }
    case 'share_join_qrcode': {
      const { share_code = '', share_group_avatar = record.avatar, join_status } = record.attachments ?? {}
      return { kind: 'card', card: { share_code, avatar: share_group_avatar, joined: join_status === 1 } }
    }
    default:
      return { kind: record.msg_type === 'text' ? 'text' : 'line' }
  }
}

export function toMessage(record: GroupChatMessage, viewer: string): GroupMessage {
  const mine = record.sender_id === viewer
  const content = contentOf(record)
  const level = memberLevelIcon(record.user_type)
  return {
    id: record.msg_id,
    mine,
    at: record.created_at,
    avatar: record.avatar,
    text: record.content,
    record,
    ...content,
    ...(record.is_revoke === 1 && { kind: 'line' as const }),
    ...(mine && { unheard: false }),
    ...(!mine && {
      name: record.nickname,
      badges: [
        ...(record.role > 1 ? [{ text: record.role === 3 ? '群主' : '管理员' }] : []),
        ...(level ? [{ picture: level }] : []),
        ...(record.is_experience ? [{ picture: '/images/group-chat/tiyanguan1.png', text: '体验官' }] : []),
      ],
    }),
  }
}

export const underwayMessage = (
  { id, cover_image, progress, created_at }: UnderwayVideo,
  avatar: string,
): GroupMessage => ({ id, mine: true, at: created_at, avatar, kind: 'video', picture: cover_image, progress })
