// The talk with the older assistant's bot. It is kept on the phone; a question that got no answer is asked again the next time.
import { computed, onScopeDispose, reactive, ref } from 'vue'
import { userCenterApi } from '@/api/content/user'
import { appConfig } from '@/app/settings'
import { streamEvents } from '@/platform/event-stream'
import { storage } from '@/platform/storage'

interface BotGoods {
  id: number
  product_id: number
  image: string
  store_name: string
  price: string | number
}

export interface BotChatMessage {
  role: 'user' | 'assistant'
  content: string
  time: number
  /** A question: whether it has been answered. */
  isAnswer?: boolean
  goodInfo?: { list: BotGoods[] }
}

declare module '@/platform/storage' {
  interface StorageValues {
    aiAnswer: BotChatMessage[]
  }
}

const longest = 65536
const remembered = 6
const patience = 20_000
const typingPace = 100

/** What the bot is reminded of: its last answers and the questions they belong to. */
export const buildBotContext = (history: readonly BotChatMessage[]) =>
  history
    .filter(({ role, isAnswer }) => role === 'assistant' || isAnswer)
    .slice(-remembered)
    .map(({ role, content }) => ({ role, content }))

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** The bot answers with JSON, sometimes with JSON inside of it, and sometimes with plain words. */
export function readBotAnswer(text: string) {
  const outer = parse(text) as { content?: string; shop?: BotGoods[] } | undefined
  const said = outer?.content ?? text
  const inner = parse(said) as { content?: string } | undefined
  return { content: inner?.content ?? said, goods: (outer?.shop ?? []).slice(0, 3) }
}

export function useBotTalk(fail: () => void) {
  const history = ref(storage.get('aiAnswer') ?? [])
  /** Waiting for an answer, or its letters still to come. */
  const busy = ref(false)
  /** How much of the newest message is to be seen. */
  const typed = ref(Infinity)
  let conversation = ''
  let stop = () => {}
  let timer: ReturnType<typeof setTimeout> | undefined
  const keep = () => storage.set('aiAnswer', history.value)

  function type() {
    typed.value += 1
    busy.value = typed.value < history.value.at(-1)!.content.length
    if (busy.value) timer = setTimeout(type, typingPace)
  }
  function answered(text: string) {
    stop()
    clearTimeout(timer)
    const { content, goods } = readBotAnswer(text)
    history.value.at(-1)!.isAnswer = true
    typed.value = 0
    history.value.push({
      role: 'assistant',
      content,
      time: Date.now(),
      ...(goods.length ? { goodInfo: { list: goods } } : {}),
    })
    keep()
    type()
  }
  function unanswered() {
    stop()
    clearTimeout(timer)
    busy.value = false
    history.value.pop()
    keep()
    fail()
  }

  async function ask(content: string) {
    if (busy.value) return
    busy.value = true
    typed.value = Infinity
    const question = { role: 'user' as const, content, content_type: 'text' }
    const additional_messages = [...buildBotContext(history.value), question]
    history.value.push({ ...question, time: Date.now(), isAnswer: false })
    keep()
    timer = setTimeout(unanswered, patience)
    const token = await userCenterApi.getCozeToken().catch(() => undefined)
    if (!token || !busy.value) return
    stop = streamEvents(
      {
        url: `${appConfig.botUrl}/v3/chat${conversation && `?conversation_id=${conversation}`}`,
        headers: { Authorization: `Bearer ${token.data.access_token}` },
        data: {
          stream: true,
          bot_id: appConfig.bot_id,
          user_id: String(storage.get('userInfo')?.id ?? ''),
          auto_save_history: true,
          additional_messages,
        },
      },
      {
        message(text, name) {
          const record = parse(text) as { content: string; conversation_id: string } | undefined
          if (name !== 'conversation.message.completed' || !record) return
          conversation ||= record.conversation_id
          answered(record.content)
        },
      },
    )
  }

  function clear() {
    storage.remove('aiAnswer')
    history.value = []
    conversation = ''
  }
  function begin() {
    const last = history.value.at(-1)
    if (last?.role !== 'user') return
    history.value.pop()
    void ask(last.content)
  }
  begin()
  onScopeDispose(() => {
    busy.value = false
    stop()
    clearTimeout(timer)
  })
  const tooLong = computed(() => history.value.reduce((length, { content }) => length + content.length, 0) > longest)
  return reactive({ history, busy, typed, tooLong, ask, clear })
}
