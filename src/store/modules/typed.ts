// What the user has in the fields of their chats. It outlives the pages: what could not be sent is given back, wherever they are by then.
import { ref } from 'vue'
import { defineStore } from '../define-store'

/** Somebody whom a text calls. */
export interface Mention {
  name: string
  code: string
}

export interface Draft {
  text: string
  /** In the order in which they were put in. */
  mentions: Mention[]
}

export const useTypedStore = defineStore('typed', () => ({ drafts: ref<Record<string, Draft>>({}) }))
