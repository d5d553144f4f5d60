// What the user has in the fields of their chats. It outlives the pages: what could not be sent is given back, wherever they are by then.
import { ref } from 'vue'
import { defineStore } from '../define-store'

export const useTypedStore = defineStore('typed', () => ({ texts: ref<Record<string, string>>({}) }))
