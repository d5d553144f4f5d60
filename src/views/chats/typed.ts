// The text in the field of a chat. It is still there when the chat is opened again.
import { computed } from 'vue'
import { holdSession } from '@/infrastructure/request/session'
import { on } from '@/platform/events'
import { storage } from '@/platform/storage'
import { useTypedStore, type Draft } from '@/store/modules/typed'

declare module '@/platform/storage' {
  interface StorageValues {
    /** Texts on their way, by the names of their drafts, as long as nobody knows whether they have arrived. */
    unsent_texts: { chat: string; text: string }[]
  }
}

const unsent = () => storage.get('unsent_texts') ?? []
function settle(chat: string, text: string) {
  const at = unsent().findIndex((one) => one.chat === chat && one.text === text)
  const others = unsent().filter((_, n) => n !== at)
  if (others.length) storage.set('unsent_texts', others)
  else storage.remove('unsent_texts')
}

let isTakenBack = () => false
/** After a login whoever has left before their texts arrived finds them in the field. */
function takeBack() {
  if (isTakenBack() || !storage.get('userInfo')) return
  isTakenBack = holdSession()
  const typed = useTypedStore()
  for (const { chat, text } of unsent().reverse()) {
    const { text: since = '', mentions = [] } = typed.drafts[chat] ?? {}
    typed.drafts = { ...typed.drafts, [chat]: { text: since ? `${text}\n${since}` : text, mentions } }
  }
  storage.remove('unsent_texts')
}

/** `chat`: a name of its own, such as "group 4". */
export function useTyped(chat: string) {
  const typed = useTypedStore()
  const key = `${storage.get('userInfo')?.user_code} ${chat}`
  const draft = computed<Draft>({
    get: () => typed.drafts[key] ?? { text: '', mentions: [] },
    set(value) {
      typed.drafts = { ...typed.drafts, [key]: value }
    },
  })
  const text = computed({
    get: () => draft.value.text,
    set(value) {
      draft.value = { ...draft.value, text: value }
    },
  })
  takeBack()
  on('user-came', takeBack)

  /** Text that was given back goes in front of what has been typed since. */
  let back = ''
  /** Puts texts that could not be sent back into the field, in their order. */
  function giveBack(said: string) {
    const isThere = back && `${text.value}\n`.startsWith(`${back}\n`)
    const since = isThere ? text.value.slice(back.length + 1) : text.value
    back = isThere ? `${back}\n${said}` : said
    text.value = since ? `${back}\n${since}` : back
  }

  return {
    draft,
    text,
    /**
     * A text is on its way. The returned function hears whether it has arrived; otherwise it comes back into the field. To whoever has left
     * before, it does so at their next login.
     */
    underway(said: string) {
      const isSameUser = holdSession()
      storage.set('unsent_texts', [...unsent(), { chat: key, text: said }])
      return (hasArrived: boolean) => {
        if (!isSameUser()) return
        settle(key, said)
        if (!hasArrived) giveBack(said)
      }
    },
  }
}
