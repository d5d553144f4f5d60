// The talk with one other person: begun when the first chat with them is opened, then asked for news every few seconds.
import { computed, reactive, ref, shallowRef } from 'vue'
import type { Id } from '@/api/shared'
import {
  messageApi,
  privateChatRefusals,
  type PrivateChatMessage,
  type PrivateChatPeerState,
} from '@/api/content/message'
import { exactlyOnce } from '@/infrastructure/request/exactly-once'
import { isRefusal, told } from '@/infrastructure/request/failure'
import { holdAnswer, SessionOver } from '@/infrastructure/request/session'
import { isGone } from '@/infrastructure/utils/gone'
import { networkType } from '@/platform/device/network'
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

function toMessage(
  { id, from_user, from_user_id, content, updated_at }: PrivateChatMessage,
  peer: string,
): PrivateMessage {
  const { type, content: said, attachments } = content
  const mine = String(from_user_id) !== peer
  const locked = !mine && from_user?.paid_chat_reply === 1
  const kind = locked && type !== 3 ? 'text' : kinds[type]
  return {
    id,
    mine,
    locked,
    kind,
    at: updated_at,
    avatar: from_user?.avatar ?? '',
    text: said,
    ...(kind === 'picture' && { picture: said }),
    ...(attachments && {
      card: {
        share_code: attachments.share_code,
        avatar: attachments.share_group_avatar ?? '',
        joined: attachments.join_status === 1,
      },
    }),
  }
}

/** Those after a message, the newest first; all after 0. */
const ask = async (conversation_id: Id, first_message_id: number) =>
  (await messageApi.private_chat_detail({ conversation_id, first_message_id, page: 1, pageSize: 999 })).data.items

export function usePrivateTalk() {
  const page = usePage()
  const { user_id = '', chat_id, is_login_attention } = page.query
  const messages = shallowRef<PrivateMessage[]>([])
  /** How the first ones are coming, see `useTalk`. A try without an answer is repeated by itself, a refused one by the user. */
  const first = reactive({
    loading: true,
    failed: false,
    reason: '',
    next: async () => load(true),
  })
  const peer = ref<PrivateChatPeerState>()
  /** Nobody can be written to who has deleted their account. */
  const farewell = ref('')
  const refusal = computed(() => farewell.value || (peer.value ? refusalOf(peer.value) : ''))
  /** The peer does not follow the user, as far as the way here told. */
  const strange = ref(Boolean(chat_id) && is_login_attention === 'false')
  const conversation = ref<Id | undefined>(chat_id)
  /** The newest message held; 0 asks for all. */
  let newest = 0

  const poll = usePoll(
    async (isNewest) => {
      // It may have failed before.
      if (!conversation.value)
        await begin().catch((failure: unknown) => {
          if (!isRefusal(failure)) throw failure
          Object.assign(first, { failed: true, reason: failure })
        })
      if (!conversation.value) {
        first.loading = false
        return poll.stop()
      }
      const after = newest
      const items = await ask(conversation.value, after).catch((failure: unknown) => {
        // A notification may have been for somebody else who was logged in then.
        if (first.loading && isRefusal(failure)) Object.assign(first, { loading: false, failed: true, reason: failure })
        throw failure
      })
      // Meanwhile everything is being loaded anew, or the page is covered.
      if (!isNewest()) return
      Object.assign(first, { loading: false, failed: false })
      newest = items[0]?.id ?? newest
      const said = items.map((item) => toMessage(item, user_id)).reverse()
      if (!after) messages.value = said
      else if (said.length) messages.value = [...messages.value, ...said]
    },
    5000,
    { covered: true },
  )

  /** What is still on its way when the page is left must not wake it. */
  let left = false
  function load(all: boolean) {
    if (all) newest = 0
    if (first.failed) Object.assign(first, { loading: true, failed: false, reason: '' })
    if (!left) poll.start(true)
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
    const ask = async () => (await messageApi.get_user_chat_info({ user_id })).data
    try {
      peer.value = await ask()
      farewell.value = ''
    } catch (failure) {
      // Without an answer, sending tells how things stand.
      if (!isRefusal(failure) || !(await isGone(ask))) return
      farewell.value = failure
    }
    if (refusal.value) toast(refusal.value)
  }

  /** Everything arrives in the order in which it was said. */
  let last: Promise<unknown> = Promise.resolve()
  const saidBefore = new Set<string>()

  async function say(type: 1 | 2, msg: string, burns: boolean) {
    if ((await networkType()) === 'none') throw '网络已断开，请稍后再发'
    if (!conversation.value) await begin()
    const conversation_id = conversation.value
    if (!conversation_id) throw told(privateChatRefusals[301005])
    const since = newest
    const isFirst = since && !saidBefore.has(msg)
    saidBefore.add(msg)
    const reply = await exactlyOnce(
      () => messageApi.private_chat_send({ conversation_id, type, msg, is_burned: burns ? 1 : 2 }),
      async () =>
        (await ask(conversation_id, since)).filter(
          ({ from_user_id, content }) =>
            String(from_user_id) !== user_id && content.type === type && content.content === msg,
        ).length,
      // There is none like it yet, unless the same was said here before.
      isFirst ? 0 : undefined,
    )
    const refused = reply && reply.code !== 200
    load(Boolean(refused))
    if (refused) throw privateChatRefusals[reply.code] ?? reply.message
  }

  onShow(async () => {
    left = false
    if (conversation.value || user_id) load(true)
    if (user_id) await checkPeer()
  })
  onHide(() => {
    left = true
    poll.stop()
  })

  return reactive({
    id: conversation,
    messages,
    first,
    refusal,
    /** Until they have answered, a stranger can be written to three times. Whether they have is known by what was said. */
    limited: computed(
      () =>
        strange.value &&
        !first.loading &&
        !first.failed &&
        !peer.value?.is_user_attention &&
        messages.value.length <= 3 &&
        new Set(messages.value.map(({ mine }) => mine)).size <= 1,
    ),
    reload: () => load(true),
    /** Rejects when the server has not taken it. `bring` may upload a picture first: what is said after it waits. */
    send(type: 1 | 2, bring: () => string | Promise<string>, burns: boolean) {
      const isForUser = holdAnswer()
      const sent = last.then(async () => {
        // Nobody speaks for whoever has left; after a lost session it waits for them.
        if (!(await isForUser())) throw new SessionOver()
        return say(type, await bring(), burns)
      })
      last = sent.catch(() => {})
      return sent
    },
  })
}
