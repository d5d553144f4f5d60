// The red dot of the messages: what waits is asked for again when a chat is left.
import { messageApi } from '@/api/content/message'
import { storage } from '@/platform/storage'
import { useHomeStore } from '@/store/modules/home'

/** An extra: when it fails the dot stays as it was. */
export async function refreshUnread() {
  if (!storage.get('isLogin')) return
  const home = useHomeStore()
  await messageApi.unread_num().then(
    ({ data }) => {
      home.message = data.unread_num > 0
    },
    () => {},
  )
}
