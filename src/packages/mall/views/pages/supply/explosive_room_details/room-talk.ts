// One team room: who sits in it and is there, and what its people say.
import { computed, reactive, ref, watch } from 'vue'
import { groupChatApi, type GroupSocketFrame, type RoomChatMessage } from '@/api/content/group-chat'
import { getRoomSeatsApi, type RoomSeat } from '@/api/mall/rooms'
import { quietly } from '@/infrastructure/request/failure'
import type { TalkFrame } from '@/infrastructure/utils/web-socket'
import { onShow, usePage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { toast } from '@/platform/ui'
import { useGroupSocket } from '@/views/chats/group-socket'
import type { ChatMessage } from '@/views/chats/messages'
import { useOutbox } from '@/views/chats/outbox'
import { useTalk } from '@/views/chats/talk'
import type { Spoken } from '@/views/chats/talk-bar.vue'
import { useRecord } from '@/views/lists/record'

type Said = Omit<Spoken, 'msg_type'> & { msg_type: RoomChatMessage['msg_type'] }
type Presence = 'online' | 'offline'

const pageSize = 20
/** Names, cards and places of seven people. */
const labels = ['天枢1号', '天璇2号', '天玑3号', '天权4号', '玉衡5号', '开阳6号', '摇光7号']

export interface SeatView {
  label: string
  /** Undefined while the seat is free. */
  member?: RoomSeat
  online: boolean
}

function contentOf({
  msg_type,
  content,
  attachments = [],
  seconds,
}: RoomChatMessage): Pick<ChatMessage, 'kind'> & Partial<ChatMessage> {
  switch (msg_type) {
    case 'text':
      return { kind: 'text', text: content }
    case 'image':
      return { kind: 'picture', picture: attachments[0] }
    case 'voice':
      return { kind: 'voice', sound: attachments[0], seconds }
    default:
      return { kind: 'line' }
  }
}

export function toMessage(record: RoomChatMessage, viewer: string, avatar = ''): ChatMessage {
  const mine = record.sender_id === viewer
  const role = record.role === 1 ? '房主' : mine ? '本人' : '组员'
  const message: ChatMessage = {
    id: record.msg_id,
    mine,
    at: '',
    avatar,
    name: record.nickname,
    badges: [{ text: role }],
    ...contentOf(record),
  }
  if (message.kind !== 'line') return message
  return {
    ...message,
    text: record.msg_type === 'join_group' ? `${record.nickname} ${record.content}` : `${role} ${record.nickname}`,
  }
}

export function useRoomTalk(room_id: number) {
  const page = usePage()
  const { user_code: me = '' } = storage.get('userInfo') ?? {}
  const presence = ref<Record<string, Presence>>({})
  /** There has been a talk since the page was opened. */
  const wasOpen = ref(false)

  const room = useRecord(
    async () => (await getRoomSeatsApi({ room_id })).data,
    ({ room: { status }, users }) => {
      wasOpen.value ||= status === 1
      quietly(groupChatApi.explosiveMemberAppLineApi({ group_id: room_id }), ({ data: lines }) => {
        for (const { location, status } of lines) {
          const seat = users.find((one) => one.location === location)
          if (seat) presence.value[seat.user_code] ??= status
        }
      })
    },
  )
  onShow(() => {
    if (!room.data) return
    presence.value = {}
    void room.load()
  })
  const seats = computed(() =>
    labels.map((label, at): SeatView => {
      const member = room.data?.users.find(({ location }) => location === at + 1)
      const status = presence.value[member?.user_code ?? '']
      // Until it is known, those in front count as there.
      return { label, member, online: status ? status === 'online' : at < 3 }
    }),
  )

  const view = (record: RoomChatMessage) =>
    toMessage(record, me, room.data?.users.find(({ user_code }) => user_code === record.sender_id)?.avatar)
  const records = useTalk<ChatMessage & { record: RoomChatMessage }>(async (last_msg_id) => {
    const { data } = await groupChatApi
      .explosiveMessageApi({ group_id: room_id, limit: pageSize, last_msg_id })
      .catch((failure: unknown) => {
        if (page.onTop.value) toast('获取消息列表失败')
        throw failure
      })
    return data.list.map((record) => ({ ...view(record), record }))
  })

  /** The room is told once that somebody has come in, however often the connection breaks. */
  let greeted = false
  const dialog = { sender_id: me, receiver_id: room_id, type: 3 as const }
  const frameOf = (said: Said): TalkFrame => ({ event: 'event_talk', data: { ...dialog, ...said } })
  const outbox = useOutbox(`room ${room_id}`, () => socket)
  records.first.next = () => outbox.opened(records.catchUp())

  const socket = useGroupSocket({
    kind: 'room',
    dialog,
    received({ event, data }: GroupSocketFrame<'room'>) {
      if (event === 'event_user_online') presence.value[data.sender_id] = 'online'
      else if (event === 'event_user_offline') presence.value[data.sender_id] = 'offline'
      else if (
        event === 'event_talk' &&
        data.receiver_id === room_id &&
        data.msg_type !== 'notice' &&
        data.msg_type !== 'quit_group'
      ) {
        outbox.hear(data)
        // Somebody has taken a seat since.
        if (room.data?.users.every(({ user_code }) => user_code !== data.sender_id)) void room.load()
        records.add({ ...view(data), record: data })
      }
    },
    holds: outbox.some,
    entered() {
      greeted = false
    },
    opened() {
      greeted ||= socket.send(frameOf({ msg_type: 'join_group', content: '进入了房间', warn_users: [] }))
      void records.first.next()
    },
  })

  /** A room that is full hears nothing more. */
  function checkOpen() {
    const isOpen = room.data?.room.status === 1
    if (!isOpen) toast('房间已满员，聊天已结束')
    return isOpen
  }
  watch(
    () => room.data?.room.status,
    (_, before) => {
      if (before === 1 && !checkOpen()) outbox.refused({ all: true })
    },
  )

  return reactive({
    first: records.first,
    room,
    seats,
    wasOpen,
    checkOpen,
    loadOlder: records.loadOlder,
    lost: computed(() => socket.lost),
    messages: computed(() => records.messages.value.map(({ record }) => view(record))),
    send(said: Said) {
      // It may have filled up, and doesn't say so.
      void room.load()
      return outbox.say(frameOf(said))
    },
    members: async (search: string) => {
      const {
        data: { list },
      } = await groupChatApi.explosiveMemberListApi({ group_id: room_id })
      const found = Object.entries(list).map(
        ([letter, people]) => [letter, people.filter(({ nickname }) => nickname.includes(search))] as const,
      )
      return Object.fromEntries(found.filter(([, people]) => people.length))
    },
  })
}
