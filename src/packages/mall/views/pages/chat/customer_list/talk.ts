// The talk between a buyer and the staff of a store, as either of them sees it: what was said before, and what is being said.
import { reactive, shallowRef } from 'vue'
import { getServiceHistoryApi, getStaffHistoryApi, type MsnType, type ServiceMessage } from '@/api/mall/service'
import { failureText } from '@/infrastructure/request/failure'
import { usePage } from '@/platform/pages'
import { toast } from '@/platform/ui'
import type { ChatMessage } from '@/views/chats/messages'
import type { TimeLabel } from '@/views/chats/times'
import { useServiceSocket } from './service-socket'

export interface TalkMessage extends ChatMessage {
  id: number
  /** In Unix seconds. */
  sent: number
  source: ServiceMessage
}

const kinds: Partial<Record<MsnType, ChatMessage['kind']>> = { 1: 'text', 3: 'picture', 100: 'line' }

export function toTalkMessage(source: ServiceMessage, isStaff: boolean): TalkMessage {
  const { service_log_id: id, msn, msn_type, send_type, send_time: sent, create_time: at, user, service } = source
  const mine = (send_type === 1) === isStaff
  return {
    id,
    mine,
    at,
    sent,
    source,
    kind: kinds[msn_type] ?? 'other',
    avatar: (send_type ? service : user).avatar,
    text: msn_type === 100 ? `${mine ? '你' : '对方'}撤回了一条消息` : msn,
    ...(msn_type === 3 && { picture: msn }),
  }
}

const limit = 30

declare module '@/platform/storage' {
  interface StorageValues {
    /** What is being written to customer service. */
    service_text: { text: string }
  }
}

interface Broken {
  /** The connection broke while these texts were on their way. */
  lost: (texts: string[]) => void
  /** This own text turned out to have arrived. */
  found: (text: string) => void
}

/** With a `uid` the viewer is the staff and talks to that buyer. */
export function useServiceTalk(mer_id: string | number, uid: string | number | undefined, { lost, found }: Broken) {
  const page = usePage()
  const isStaff = uid !== undefined
  const messages = shallowRef<TalkMessage[]>([])
  /** How the talk is coming, see `useTalk`. */
  const first = reactive({ loading: false, failed: false, next: loadOlder })
  /** Each loaded page begins with its time. */
  const firsts = new Set<string>()
  let next = 1
  let ended = false
  /** Texts that haven't come back from the server yet. */
  let underWay: string[] = []

  function add(received: ServiceMessage[]) {
    const all = new Map(
      [...messages.value, ...received.map((source) => toTalkMessage(source, isStaff))].map((message) => [
        message.id,
        message,
      ]),
    )
    for (const { msn, msn_type } of received) if (msn_type === 100) all.delete(Number(msn))
    messages.value = [...all.values()].sort((one, other) => one.id - other.id)
  }

  const ask = async (number: number, last_id: number | '') => {
    const query = { page: number, limit }
    const { data } = await (isStaff
      ? getStaffHistoryApi(mer_id, uid, { ...query, last_id })
      : getServiceHistoryApi(mer_id, query))
    return data.list
  }

  async function loadOlder() {
    if (first.loading || ended) return
    Object.assign(first, { loading: true, failed: false })
    try {
      const list = await ask(next, messages.value[0]?.id ?? '')
      next += 1
      ended = list.length < limit
      if (list[0]) firsts.add(list[0].create_time)
      add(list)
    } catch (failure) {
      first.failed = true
      toast(failureText(failure) || '加载失败')
    } finally {
      first.loading = false
    }
  }

  let opened = false
  const socket = useServiceSocket(
    { mer_id, ...(isStaff && { uid }) },
    {
      received(message) {
        const at = underWay.indexOf(message.msn)
        if (at >= 0) underWay.splice(at, 1)
        add([message])
      },
      async opened() {
        // What was said while there was no connection.
        if (opened) {
          const last = messages.value.at(-1)?.id ?? 0
          add(await ask(1, ''))
          for (const { id, mine, text = '' } of messages.value) if (mine && id > last) found(text)
        }
        opened = true
      },
      lost() {
        lost(underWay)
        underWay = []
      },
    },
  )

  void loadOlder()
  socket.connect().catch((failure: unknown) => {
    toast(failureText(failure))
    page.back()
  })

  const timeLabel: TimeLabel = (at, before) => {
    const gap = before ? Date.parse(at.replace(' ', 'T')) - Date.parse(before.replace(' ', 'T')) : Infinity
    return gap > 300_000 || (gap && firsts.has(at)) ? at : ''
  }

  return reactive({
    messages,
    first,
    loadOlder,
    timeLabel,
    /** It shows when the server sends it back. False when it has gone nowhere. */
    send(msn: string | number, kind: MsnType) {
      const isSent = socket.send(msn, kind)
      if (isSent && kind === 1) underWay.push(String(msn))
      return isSent
    },
  })
}
