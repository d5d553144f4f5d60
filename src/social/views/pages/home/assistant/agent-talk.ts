// The talk with the AI assistant. The service writes one answer at a time, piece by piece, into the last message.
import dayjs from 'dayjs'
import { onScopeDispose, reactive, ref } from 'vue'
import type { LinkTarget } from '@/api/content/home'
import { userCenterApi } from '@/api/content/user'
import { appConfig } from '@/app/settings'
import { quietly } from '@/infrastructure/request/failure'
import { streamEvents } from '@/platform/event-stream'
import { storage } from '@/platform/storage'
import { toast } from '@/platform/ui'

declare module '@/platform/storage' {
  interface StorageValues {
    /** By it the service knows which answers belong together. */
    randomDigit: string
  }
}

/** An entry of the app. */
export interface AgentAppEntry {
  title: string
  image: string
  url: string
  target?: LinkTarget['target']
}
export interface AgentProductCard {
  product_id: number
  image: string
  store_name: string
  price: string | number
}
/** `lat` and `long` in GCJ-02. */
export interface AgentStoreCard {
  name: string
  address: string
  lat: number | string
  long: number | string
  image: string
}

interface Chunk {
  content: string | null
  is_thought?: boolean
}
type AgentEvent =
  | ({ type: 'chat' } & Chunk)
  | { type: 'app'; content: AgentAppEntry[] }
  | { type: 'product'; format: 'json'; content: AgentProductCard[] | null }
  | { type: 'store'; format: 'json'; content: AgentStoreCard[] | null }
  | ({ type: 'product' | 'store'; format: 'text' } & Chunk)

export interface AgentChatMessage {
  isMyMessage: boolean
  content: string
  /** What the service thinks on the way to its answer. */
  thought: string
  /** Why nothing more comes. What has been read until then stays above it. */
  failure: string
  time: string
  /** "typing": all of it has come and appears letter by letter. */
  state: 'waiting' | 'growing' | 'typing' | 'complete' | 'failed'
  type?: AgentEvent['type']
  entries: AgentAppEntry[]
  products: AgentProductCard[]
  stores: AgentStoreCard[]
}

const message = (isMyMessage: boolean, content = '', time = ''): AgentChatMessage => ({
  isMyMessage,
  content,
  thought: '',
  failure: '',
  time,
  state: isMyMessage ? 'complete' : 'waiting',
  entries: [],
  products: [],
  stores: [],
})

const isBlank = ({ content, thought, products, stores }: AgentChatMessage) =>
  !content && !thought && !products.length && !stores.length

export const formatAgentTime = (ms: number) =>
  dayjs(ms).format(dayjs(ms).isSame(dayjs(), 'day') ? 'HH:mm:ss' : 'YYYY-MM-DD HH:mm:ss')

const patience = 300_000
const typingPace = 30

export function useAgentTalk(tellLost: () => void) {
  const messages = ref<AgentChatMessage[]>([])
  const busy = ref(false)
  /** In WGS-84, as far as it is known. */
  const position: { lat?: number; lng?: number } = {}
  let key: string | undefined
  let stop = () => {}
  let timeout: ReturnType<typeof setTimeout> | undefined
  let typing: ReturnType<typeof setTimeout> | undefined

  // The service answers without it too.
  quietly(userCenterApi.getUserMyInfoApi(), ({ data }) => {
    key = storage.get('randomDigit') ?? `wq${data.id}`
    storage.set('randomDigit', key)
  })

  /** An answer without a word is none. */
  function finish(answer: AgentChatMessage, failure = isBlank(answer) ? '服务异常' : '') {
    clearTimeout(timeout)
    busy.value = false
    Object.assign(answer, { state: failure ? 'failed' : 'complete', failure })
  }
  /** Nothing more comes. What was complete before stays. */
  function end(answer: AgentChatMessage, failure?: string) {
    stop()
    if (answer.state === 'waiting' || answer.state === 'growing') finish(answer, failure)
  }

  /** Texts of our own come letter by letter too. */
  function type(answer: AgentChatMessage, text: string, entries: AgentAppEntry[]) {
    answer.state = 'typing'
    answer.content += text[0]
    typing = setTimeout(() => {
      if (text.length > 1) return type(answer, text.slice(1), entries)
      answer.entries = entries
      finish(answer)
    }, typingPace)
  }

  function take(answer: AgentChatMessage, event: AgentEvent, time: number) {
    answer.type = event.type
    if (event.type === 'app') {
      const { length } = event.content
      if (!length) answer.type = 'chat'
      answer.time = formatAgentTime(Date.now())
      type(
        answer,
        length ? `好的，根据您的要求找到${length}个功能入口` : '未找到相应到功能，请换一个关键词！',
        event.content,
      )
    } else if (event.type === 'chat') {
      answer.time ||= formatAgentTime(time)
      answer.content += event.content ?? ''
    } else if (event.format === 'text') {
      answer[event.is_thought ? 'thought' : 'content'] += event.content ?? ''
    } else if (event.format === 'json') {
      if (event.type === 'product') answer.products = event.content ?? []
      else answer.stores = event.content ?? []
      // The cards are all that was waited for: the next question may go out before the connection ends. Without any, words may follow.
      if (!isBlank(answer)) finish(answer)
    }
    if (answer.state === 'waiting' && !isBlank(answer)) answer.state = 'growing'
  }

  function ask(question: string) {
    if (busy.value) {
      toast('消息正在生成...', { ms: 1000 })
      return false
    }
    busy.value = true
    messages.value.push(message(true, question, formatAgentTime(Date.now())), message(false))
    const answer = messages.value.at(-1)!
    stop()
    stop = streamEvents(
      {
        url: `${appConfig.VEXA_URL}chat`,
        headers: { 'X-API-KEY': appConfig.API_KEY },
        data: { query: question, session_id: key, api_key: appConfig.API_KEY, params: position },
      },
      {
        opened: (status) => {
          if (status !== 200) end(answer, '服务异常')
        },
        message(text) {
          try {
            const { code, time, data } = JSON.parse(text) as { code: number; time: number | string; data: AgentEvent }
            if (data.type === 'app' && !data.content) throw text
            if (code === 200) take(answer, data, Number(time) * 1000)
          } catch {
            end(answer, '服务异常')
          }
        },
        error: () => end(answer, '网络异常'),
        finished: () => end(answer),
      },
    )
    timeout = setTimeout(() => {
      end(answer, '网络异常')
      tellLost()
    }, patience)
    return true
  }

  onScopeDispose(() => {
    stop()
    clearTimeout(timeout)
    clearTimeout(typing)
  })
  return reactive({ messages, position, ask })
}
