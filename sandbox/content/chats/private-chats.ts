// Private chats as the app asks for them.
import type {
  Conversation as ConversationRecord,
  messageApi,
  PrivateChatContent,
  PrivateChatMessage,
} from '@/api/content/message'
import { answer, operations, paged, personById, refuse, type Call } from '../../core/server'
import { drop, timeText } from '../../core/world'
import { personBy, type Person } from '../../world/people'
import { hasPaidFor } from '../earning-orders'
import { groupBy, memberOf } from './groups'
import {
  conversationOf,
  conversations,
  conversationsOf,
  conversationWith,
  hearAnswers,
  markRead,
  otherOf,
  say,
  seenBy,
  standing,
  unreadOf,
  type Conversation,
  type Message,
} from './conversations'

/**
 * The numbers by which the app knows the kinds of message.
 */
const types = { text: 1, picture: 2, card: 3 } as const

/**
 * A card stores nothing but the group's share code. Name, avatar and the caller's membership are
 * looked up at each reading, so an old card shows the group as it is now.
 */
function contentOf({ world, me }: Call, { kind, content }: Message): PrivateChatContent {
  if (kind !== 'card') return { type: types[kind], content }
  const group = groupBy(world, 'share_code', content)
  return {
    type: 3,
    content: `邀请你加入群聊“${group.name}”`,
    attachments: {
      share_code: group.share_code,
      share_group_avatar: group.avatar,
      join_status: memberOf(group, me) ? 1 : 0,
    },
  }
}

const userOf = ({ id, avatar, nickname }: Person) => ({ id, avatar, nickname })

/** Whether this one's answers still have to be paid for. */
const mustPay = (call: Call, seller: Person) =>
  seller !== call.me && seller.paid_chat_reply === 1 && !hasPaidFor(call, `paid_chat_reply ${seller.id}`)

/**
 * Stands in for every kind of message, so that the type doesn't give away a picture or a card
 * either.
 */
const veiled: PrivateChatContent = { type: 1, content: '付费后可以查看这条消息' }

/**
 * Whether to veil depends on the sender and is decided at each reading: once the caller has paid,
 * earlier messages open up too. The caller's own messages are never veiled, because mustPay is
 * false for them.
 */
function messageRecord(call: Call, conversation: Conversation, message: Message): PrivateChatMessage {
  const { world } = call
  const from = personBy(world, 'user_code', message.from)!
  const to = otherOf(world, conversation, from)
  const paid_chat_reply = mustPay(call, from) ? 1 : 2
  return {
    id: message.id,
    from_user: { ...userOf(from), paid_chat_reply },
    from_user_id: from.id,
    to_user: userOf(to),
    to_user_id: to.id,
    content: paid_chat_reply === 1 ? veiled : contentOf(call, message),
    updated_at: timeText(message.at),
  }
}

/**
 * The preview goes through messageRecord, so an unpaid message is veiled in the list as well. If
 * the caller has no message left to see, the preview is missing and the row takes the time at
 * which the conversation began. The list is sorted by this updated_at.
 */
function listRow(call: Call, conversation: Conversation): ConversationRecord {
  const { world, me } = call
  const other = otherOf(world, conversation, me)
  const last = seenBy(world, conversation, me).at(-1)
  return {
    ...standing(world, me, other),
    id: conversation.id,
    chat_user: { ...userOf(other), user_name: other.nickname },
    ...(last && { last_message: { content: messageRecord(call, conversation, last).content } }),
    unread_num: unreadOf(conversation, me),
    updated_at: timeText(last?.at ?? conversation.began),
  }
}

/** The caller's own message with the id that a request names. */
function ownMessage({ world, me, data }: Call) {
  // The request names no conversation, so all of them are searched; message ids must therefore be
  // unique across conversations.
  const conversation = conversations(world).find(({ messages }) => messages.some(({ id }) => id === Number(data.id)))
  const message = conversation?.messages.find(({ id }) => id === Number(data.id))
  // Somebody else's message gets the same answer as one that doesn't exist.
  if (!conversation || message?.from !== me.user_code) throw refuse(500, '消息不存在')
  return { conversation, message }
}

export default operations({
  'POST chat/conversation': answer<typeof messageApi.create_chat_id>((call) => {
    const { world, me, data } = call
    const other = personById(call, data.to_user_id)
    // Compares the records themselves, so it relies on both being the same stored object for the
    // same person.
    if (other === me) throw refuse(500, '不能和自己聊天')
    const { id } = conversationWith(world, me, other)
    // In this reply the field means that the other one follows the caller, so that both may write freely.
    return { id, is_login_attention: standing(world, me, other).is_user_attention }
  }),
  'GET chat/list': answer<typeof messageApi.private_chat_list>((call) => {
    const { world, me, data } = call
    hearAnswers(world)
    // A conversation that was merely opened isn't listed until something is said in it, nor is one
    // that the caller has removed.
    const mine = conversationsOf(world, me).filter(({ away, messages }) => !away.has(me.user_code) && messages.length)
    return paged(
      mine.map((one) => listRow(call, one)).sort((one, other) => (one.updated_at < other.updated_at ? 1 : -1)),
      data,
    )
  }),
  'GET chat/messages': answer<typeof messageApi.private_chat_detail>((call) => {
    const { world, me, data } = call
    hearAnswers(world)
    const conversation = conversationOf(world, data.conversation_id, me)
    // Every call marks the conversation as read, whichever page it asks for.
    markRead(world, conversation, me)
    // Only messages after this id are sent, with 0 for all of them. The app has to name a number:
    // a missing one becomes NaN, no id is greater than that, and the list is empty.
    const after = Number(data.first_message_id)
    // Turned round so that the first page has the newest. The filter makes a new array, so the
    // conversation keeps its own order.
    const wanted = seenBy(world, conversation, me)
      .filter(({ id }) => id > after)
      .reverse()
    return paged(wanted, data, (message) => messageRecord(call, conversation, message))
  }),
  'POST chat/send': answer<typeof messageApi.private_chat_send>(({ world, me, data }) => {
    const conversation = conversationOf(world, data.conversation_id, me)
    if (!data.msg) throw refuse(500, '消息不能为空')
    // Just type 2 makes a picture, anything else is text, so a group card can't be sent by this
    // request.
    say(
      world,
      conversation,
      me,
      { kind: Number(data.type) === 2 ? 'picture' : 'text', content: String(data.msg) },
      Number(data.is_burned) === 1,
    )
  }),
  'POST chat/withdraw': answer<typeof messageApi.private_chat_withdraw>((call) => {
    // Works on the conversation's list itself, and so for both sides. Deleting, below, merely
    // hides the message from the caller.
    const { conversation, message } = ownMessage(call)
    drop(conversation.messages, message)
  }),
  'DELETE chat/deleteChat': answer<typeof messageApi.private_chat_del>((call) => {
    ownMessage(call).message.hidden.add(call.me.user_code)
  }),
  'POST chat/delete_message': answer<typeof messageApi.deleteMessage>(({ world, me, data }) => {
    // The conversation stays in the caller's list, because away isn't touched. Removing it with
    // delConversation does both.
    for (const message of conversationOf(world, data.conversation_id, me).messages) message.hidden.add(me.user_code)
  }),
  'DELETE chat/delConversation': answer<typeof messageApi.del_private_chat>(({ world, me, data }) => {
    const conversation = conversationOf(world, data.conversation_id, me)
    for (const message of conversation.messages) message.hidden.add(me.user_code)
    conversation.away.add(me.user_code)
  }),
  'GET chat/userInfo': answer<typeof messageApi.get_user_chat_info>((call) =>
    standing(call.world, call.me, personById(call, call.data.user_id)),
  ),
})
