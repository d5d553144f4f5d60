// The talk in one group: loaded when the page shows, then heard as it goes on, and caught up with after a broken connection.
import { computed, reactive, ref, shallowRef } from 'vue'
import {
  groupChatApi,
  type GroupChatMessage,
  type GroupMemberSetting,
  type GroupSocketFrame,
} from '@/api/content/group-chat'
import { isRefusal, quietly } from '@/infrastructure/request/failure'
import { isGone } from '@/infrastructure/utils/gone'
import type { TalkFrame } from '@/infrastructure/utils/web-socket'
import { usePage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { toast } from '@/platform/ui'
import { useGroupStore } from '@/store/modules/group'
import { useGroupSocket } from '@/views/chats/group-socket'
import { everybody } from '@/views/chats/mentions'
import { useTalk } from '@/views/chats/talk'
import { useOutbox } from '@/views/chats/outbox'
import { toMessage, underwayMessage, type GroupMessage } from './group-messages'

export type Said = Omit<TalkFrame['data'], 'sender_id' | 'receiver_id' | 'type'>

const pageSize = 30

export function useGroupTalk(group_id: number) {
  const page = usePage()
  const store = useGroupStore()
  const { user_code: me = '', avatar = '' } = storage.get('userInfo') ?? {}
  const setting = ref<GroupMemberSetting>()
  const mute = ref({ is_mute: false, auto_lift_time: '' })
  const notice = ref('')
  /** The message that calls the user, until they have looked. */
  const calling = shallowRef<GroupMessage>()
  /** Why the user no longer belongs to the group. */
  const farewell = ref('')

  function leaveForGood(text: string, reason = text) {
    if (farewell.value) return
    farewell.value = reason
    outbox.refused({ all: true })
    toast(text)
    page.later(2000, page.back)
  }

  const ask = async (last_msg_id: number | '') =>
    (await store.getMessageList({ group_id, limit: pageSize, last_msg_id })).data.list
  /** The user was removed, or the group dissolved, while nobody could tell them. Who looks at another page by now reads it on their return. */
  async function leaveIfGone(reason: string) {
    if (!farewell.value && (await isGone(() => ask(''))) && page.onTop.value) leaveForGood(reason)
  }
  const { messages, first, catchUp, loadOlder, add, drop } = useTalk<GroupMessage>(async (last_msg_id) => {
    const list = await ask(last_msg_id).catch((failure: unknown) => {
      if (isRefusal(failure)) void leaveIfGone(failure)
      throw failure
    })
    return list.map((record) => toMessage(record, me))
  })

  const outbox = useOutbox(`group ${group_id}`, () => socket)
  first.next = () => outbox.opened(catchUp())
  const readMute = () =>
    quietly(store.muteCheck({ group_id }), (status) => {
      mute.value = status
    })
  function hear(record: GroupChatMessage) {
    outbox.hear(record)
    if (record.msg_type === 'notice') notice.value = record.content
    else if (record.msg_type === 'quit_group') leaveForGood('你已被移出该群聊', record.content)
    else if (record.msg_type === 'mute_member' && !record.msg_id) {
      // Sent to this user only: the server has refused their last message.
      add({ ...toMessage(record, me), id: `refused ${messages.value.length}`, record: undefined })
      outbox.refused()
      readMute()
    } else if (record.msg_type === 'video_cover_image') {
      // Only the sender's own app knows what becomes of it.
      const video = store.underway_video.find(({ id }) => id === record.content)
      if (video) video.msg_id = record.msg_id
    } else {
      store.underway_video = store.underway_video.filter(({ msg_id }) => msg_id !== record.msg_id)
      const message = toMessage(record, me)
      add(message, record.revoke_msg_id)
      if (record.revoke_msg_id && calling.value?.id === record.revoke_msg_id) calling.value = undefined
      const called = record.warn_users ?? []
      if (!message.mine && (called.includes(me) || called.includes(everybody))) calling.value ??= message
    }
  }

  async function checkMute() {
    mute.value = await store.muteCheck({ group_id })
    if (!mute.value.is_mute) return true
    const until = mute.value.auto_lift_time
    void page.ask({
      title: '温馨提示',
      content: `因违反群聊规格，您已被管理员禁言${until && `\n解禁日期：${until}`}`,
      confirmText: '确认',
      showCancel: false,
    })
    return false
  }

  /** Since the page shows: not yet asked what has been said. */
  let behind = false
  const dialogData = { sender_id: me, receiver_id: group_id, type: 1 as const }
  const frameOf = (said: Said, to = group_id): TalkFrame => ({
    event: 'event_talk',
    data: { ...dialogData, ...said, receiver_id: to },
  })
  const socket = useGroupSocket({
    dialog: dialogData,
    received(frame: GroupSocketFrame) {
      if (frame.event === 'event_talk' && frame.data.receiver_id === group_id) hear(frame.data)
    },
    holds: outbox.some,
    opened() {
      behind = false
      void first.next()
    },
    entered() {
      // Asked once the connection is there, which then misses nothing. One that takes its time holds up nobody.
      behind = true
      page.later(500, () => behind && catchUp())
      quietly(store.clearNoReadMessageNum({ group_id }))
      quietly(store.getConfirmNoticeStatus(group_id), (status) => {
        notice.value = status.confirm_notice === 2 ? status.notice : ''
      })
      quietly(store.memberSetting({ group_id }), (own) => {
        setting.value = own
      })
      readMute()
    },
  })

  return reactive({
    first,
    setting,
    mute,
    notice,
    calling,
    farewell,
    checkMute,
    loadOlder,
    drop,
    stay: socket.stay,
    lost: computed(() => socket.lost),
    messages: computed(() => [
      ...messages.value,
      ...store.underway_video
        .filter((video) => video.group_id === group_id)
        .map((video) => underwayMessage(video, avatar)),
    ]),
    send: (said: Said) => outbox.say(frameOf(said)),
    /** To another group. */
    forward(said: Said, to: number) {
      const sent = socket.send(frameOf(said, to))
      if (!sent) toast('连接已断开，请稍后再发')
      return sent
    },
    members: async (nickname: string) =>
      (await groupChatApi.getGroupMemberListApi({ group_id, nickname, not_self: 1 })).data.list,
    async delete(id: number) {
      await store.detMessageDelete({ msg_id: id })
      drop(id)
    },
    async revoke(id: number) {
      await store.MessageRevoke({ msg_id: id })
      drop(id)
    },
  })
}
