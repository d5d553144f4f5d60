// The text in the field of a chat. It is still there when the chat is opened again.
import { computed } from 'vue'
import { storage } from '@/platform/storage'
import { useTypedStore, type Draft } from '@/store/modules/typed'

/** `chat`: a name of its own, such as "group 4". */
export function useTyped(chat: string) {
  const typed = useTypedStore()
  const key = `${storage.get('userInfo')?.user_code} ${chat}`
  const draft = computed<Draft>({
    get: () => typed.drafts[key] ?? { text: '', mentions: [] },
    set(value) { typed.drafts = { ...typed.drafts, [key]: value } },
  })
  const text = computed({
    get: () => draft.value.text,
    set(value) { draft.value = { ...draft.value, text: value } },
  })
  /** Text that was given back goes in front of what has been typed since. */
  let back = ''
  return {
    draft, text,
    /** Puts texts that could not be sent back into the field, in their order. */
    giveBack(said: string) {
      const isThere = back && `${text.value}\n`.startsWith(`${back}\n`)
      const since = isThere ? text.value.slice(back.length + 1) : text.value
      back = isThere ? `${back}\n${said}` : said
      text.value = since ? `${back}\n${since}` : back
    },
  }
}
