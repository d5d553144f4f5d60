// The talk with one other person: begun when the first chat with them is opened, then asked for news every few seconds.
import { computed, reactive, ref, shallowRef } from 'vue'
import type { Id } from '@/api/shared'
import { messageApi, privateChatRefusals, type PrivateChatMessage, type PrivateChatPeerState } from '@/api/content/message'
import { onHide, onShow, usePage } from '@/platform/pages'
import { toast } from '@/platform/ui'
import type { ChatMessage } from '@/views/chats/messages'
import { refusalOf } from '@/views/chats/private-chats'
import { usePoll } from '@/views/page/timing'

export interface PrivateMessage extends ChatMessage {
  id: number
  /** It can be read once its sender has been paid. */
  locked: boolean
}

const kinds = { 1: 'text', 2: 'picture', 3: 'card' } as const

function toMessage({ id, from_user, from_user_id, content, updated_at }: PrivateChatMessage, peer: string): PrivateMessage {
  const { type, content: said, attachments } = content
  const mine = String(from_user_id) !== peer
  const locked = !mine && from_user.paid_chat_reply === 1
  const kind = locked && type !== 3 ? 'text' : kinds[type]
  return {
    id, mine, locked, kind, at: updated_at, avatar: from_user.avatar, text: said, ...kind === 'picture' && { picture: said },
    ...attachments && { card: { share_code: attachments.share_code, avatar: attachments.share_group_avatar ?? '', joined: attachments.join_status === 1 } },
  }
}

export function usePrivateTalk() {
  const page = usePage()
  const { user_id = '', chat_id, is_login_attention } = page.query
  const messages = shallowRef<PrivateMessage[]>([])
  const peer = ref<PrivateChatPeerState>()
  const refusal = computed(() => (peer.value ? refusalOf(peer.value) : ''))
  /** The peer does not follow the user, as far as the way here told. */
  const strange = ref(Boolean(chat_id) && is_login_attention === 'false')
  const conversation = ref<Id | undefined>(chat_id)
  /** The newest message held; 0 asks for all. */
  let newest = 0

  const poll = usePoll(async (isNewest) => {
    // It may have failed before.
    if (!conversation.value) await begin()
    if (!conversation.value) return poll.stop()
    const after = newest
    const { data: { items } } = await messageApi.private_chat_detail({
      conversation_id: conversation.value, first_message_id: after, page: 1, pageSize: 999,
    })
    // Meanwhile everything is being loaded anew, or the page is covered.
    if (!isNewest()) return
    newest = items[0]?.id ?? newest
    const said = items.map((item) => toMessage(item, user_id)).reverse()
    if (!after) messages.value = said
    else if (said.length) messages.value = [...messages.value, ...said]
  }, 5000, { covered: true })

  function load(all: boolean) {
    if (all) newest = 0
    poll.start(true)
  }

  async function begin() {
    const { code, data } = await messageApi.create_chat_id({ to_user_id: user_id })
    if (code === 200) conversation.value = data.id
    strange.value = code !== 200 || !data.is_login_attention
    if (code !== 301005) return
    toast(privateChatRefusals[301005]!, { ms: 1500 })
    page.later(1500, page.back)
  }

  async function checkPeer() {
    const { data } = await messageApi.get_user_chat_info({ user_id })
    peer.value = data
    if (refusal.value) toast(refusal.value)
  }

  onShow(async () => {
    if (conversation.value || user_id) load(true)
    if (user_id) await checkPeer()
  })
  onHide(poll.stop)

  return reactive({
    id: conversation, messages, refusal,
    /** Until they have answered, a stranger can be written to three times. */
    limited: computed(() => strange.value && !peer.value?.is_user_attention
      && messages.value.length <= 3 && new Set(messages.value.map(({ mine }) => mine)).size <= 1),
    reload: () => load(true),
    /** Tells whether the server has taken it. The user knows by then why not. */
    async send(type: 1 | 2, msg: string, burns: boolean) {
      if (!conversation.value) await begin()
      if (!conversation.value) return false
      const { code, message } = await messageApi.private_chat_send({ conversation_id: conversation.value, type, msg, is_burned: burns ? 1 : 2 })
      if (code !== 200) toast(privateChatRefusals[code] ?? message)
      load(code !== 200)
      return code === 200
    },
  })
}
