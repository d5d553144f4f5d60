// The red dots of messages and groups. What waits is asked for again when a chat is left.
import { messageApi } from '@/api/content/message'
import { quietly } from '@/infrastructure/request/failure'
import { storage } from '@/platform/storage'
import { useGroupStore } from '@/store/modules/group'
import { useHomeStore } from '@/store/modules/home'

export function refreshUnread() {
  if (!storage.get('isLogin')) return
  const home = useHomeStore()
  quietly(messageApi.unread_num(), ({ data }) => {
    home.message = data.unread_num > 0
  })
}

export function refreshUnreadGroups() {
  const home = useHomeStore()
  quietly(useGroupStore().allNoReadMessageNum(), ({ total_unread }) => {
    home.groupChat = total_unread > 0
  })
}
