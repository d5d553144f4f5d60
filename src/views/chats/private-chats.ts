// The way into a private chat, from wherever somebody is met.
import { messageApi, type PrivateChatPeerState } from '@/api/content/message'
import type { User } from '@/api/shared'
import { requireLogin } from '@/infrastructure/utils/require-login'
import type { Page } from '@/platform/pages'
import { toast, whileLoading } from '@/platform/ui'

/** Why the two can't write to each other. Empty when they can. */
export function refusalOf({ is_chat_me, is_user_black, is_login_black }: PrivateChatPeerState) {
  if (!is_chat_me) return '对方已关闭私聊功能'
  if (is_user_black) return '已被对方拉黑'
  return is_login_black ? '已把对方拉黑' : ''
}

/** Lists of conversations know already how the two stand to each other. */
interface Known {
  chat_id?: number
  state?: PrivateChatPeerState
}

interface Peer extends User {
  /** Stands in for a nickname. */
  user_name?: string
}

export const peerName = (peer: Peer | undefined) => peer?.nickname || peer?.user_name || '已注销用户'

export async function openPrivateChat(
  page: Page,
  /** Nobody, once the account is closed. */
  peer: Peer | undefined,
  { chat_id, state }: Known = {},
) {
  if (!requireLogin()) return
  if (!peer?.id) return toast('用户不存在')
  const { id, avatar } = peer
  const standing = state ?? (await whileLoading('', () => messageApi.get_user_chat_info({ user_id: id }))).data
  const refusal = refusalOf(standing)
  if (refusal) return toast(refusal)
  await page.open('packages/pexi/views/pages/message/chat', {
    chat_id,
    user_id: id,
    user_avatar: avatar,
    user_name: peerName(peer),
    is_login_attention: standing.is_login_attention,
  })
}
