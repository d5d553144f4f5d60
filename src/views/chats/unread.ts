// The red dot of the messages: what waits is asked for again when a chat is left.
import { messageApi } from '@/api/content/message'
import { quietly } from '@/infrastructure/request/failure'
import { storage } from '@/platform/storage'
import { useHomeStore } from '@/store/modules/home'

export function refreshUnread() {
  if (!storage.get('isLogin')) return
  const home = useHomeStore()
  quietly(
    messageApi.unread_num().then(({ data }) => {
      home.message = data.unread_num > 0
    }),
  )
}
