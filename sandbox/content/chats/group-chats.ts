// Group chats as the app asks for their messages.
import type { groupChatApi } from '@/api/content/group-chat'
import { answer, operations, refuse, type Call } from '../../core/server'
import { personBy } from '../../world/people'
import { completeVideo, markRead, note, seenBy, talkOf, unreadOf } from './group-messages'
import { endOf, groups, memberOf, muteOf, ownGroup } from './groups'

/** The message that a request names, in a group of the caller's. */
function ownMessage({ world, me, data }: Call) {
  // The request names no group, so all of the caller's groups are searched. A message in a group
  // without the caller counts as not found.
  for (const group of groups(world)) {
    const member = memberOf(group, me)
    const message = member && talkOf(world, group).messages.find(({ msg_id }) => msg_id === Number(data.msg_id))
    if (message) return { group, member, message }
  }
  throw refuse(500, '消息不存在')
}

const clearUnread = (call: Call) => {
  markRead(call.world, ownGroup(call).group, call.me)
}

export default operations({
  'GET v1/message/list': answer<typeof groupChatApi.getMessageListApi>((call) => {
    const { world, me, data } = call
    const { group } = ownGroup(call)
    const { messages } = talkOf(world, group)
    // The caller may not know yet that it was revoked.
    const before = messages.findIndex(({ msg_id, revokes }) => [msg_id, revokes].includes(Number(data.last_msg_id)))
    // Takes what came before the named message, without that message itself. If it isn't found, or
    // none was named, the whole talk counts, which gives the newest page.
    const seen = messages.slice(0, before < 0 ? undefined : before).filter(({ hidden }) => !hidden.has(me.user_code))
    // The page is cut from the end, after hidden messages are gone, so that they don't shorten it.
    // If 70 remain and the limit is 30, the 41st to the 70th are sent. Without a limit, or with 0,
    // it is 30.
    return { list: seen.slice(-(Number(data.limit) || 30)).map((message) => seenBy(world, group, message, me)) }
  }),
  'GET v1/message/totalUnreadNums': answer<typeof groupChatApi.allNoReadMessageNumApi>(({ world, me }) => ({
    total_unread: groups(world).reduce((sum, group) => {
      const member = memberOf(group, me)
      // Only groups in which the member's `is_silent` is 2 add to the total.
      return sum + (member && member.is_silent === 2 ? unreadOf(world, group, me) : 0)
    }, 0),
  })),
  'POST v1/message/clearUnread': answer<typeof groupChatApi.MessageClearUnreadApi>(clearUnread),
  'POST v1/message/clearHistory': answer<typeof groupChatApi.clearGroupChatRecordApi>((call) => {
    // Hides what has been said so far from the caller alone. The others keep it, and later
    // messages appear as usual.
    for (const { hidden } of talkOf(call.world, ownGroup(call).group).messages) hidden.add(call.me.user_code)
  }),
  'DELETE v1/message/delete': answer<typeof groupChatApi.detMessageDeleteApi>((call) => {
    ownMessage(call).message.hidden.add(call.me.user_code)
  }),
  'POST v1/message/revoke': answer<typeof groupChatApi.MessageRevokeApi>((call) => {
    const { world, me } = call
    const { group, member, message } = ownMessage(call)
    // Role 1 may revoke only its own messages, the other roles anybody's in the group.
    if (message.from !== me.user_code && member.role === 1) throw refuse(500, '只能撤回自己的消息')
    const author =
      message.from === me.user_code ? '' : `${personBy(world, 'user_code', message.from)?.nickname ?? '成员'}的`
    // Revoking one's own reads 撤回了一条消息; revoking 小明's reads 撤回了小明的一条消息. The note carries the
    // revoked id, by which the message list still finds the place for a phone that asks with it.
    note(world, group, me.user_code, `撤回了${author}一条消息`, { revokes: message.msg_id, at: message.at })
  }),
  'POST v1/message/setPlayed': answer<typeof groupChatApi.setPlayedApi>((call) => {
    ownMessage(call).message.played.add(call.me.user_code)
  }),
  'POST v1/message/video': answer<typeof groupChatApi.v1MessageVideoApi>(({ world, me, data }) => {
    completeVideo(world, me, Number(data.msg_id), String(data.video_url))
  }),
  'POST v1/mute/check': answer<typeof groupChatApi.muteCheckApi>((call) => {
    const mute = muteOf(call.world, ownGroup(call).group, call.me)
    // `endOf` needs a mute, so the time stays blank for whoever may speak.
    return { is_mute: Boolean(mute), auto_lift_time: mute ? endOf(call.world, mute) : '' }
  }),
})
