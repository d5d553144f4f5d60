// The groups that the user belongs to, with what is new in them while the page shows.
import type { MyGroupItem } from '@/api/content/group-chat'
import { onShow, usePage } from '@/platform/pages'
import { leadsTo } from '@/platform/pages/ahead'
import { useGroupStore } from '@/store/modules/group'
import { contentPage, usePagedList } from '@/views/lists/paged-list'
import { openGroupChat } from './groups'
import { useGroupSocket } from './group-socket'

export function useMyGroups() {
  const page = usePage()
  const store = useGroupStore()
  leadsTo('packages/pexi/views/pages/group-chat/group-chat')

  const list = usePagedList<MyGroupItem>(
    async (request) => {
      const reply = contentPage(await store.myGroupList({ page: request.page, pageSize: request.pageSize }), request)
      // Groups that are not to disturb have nothing new to begin with.
      const items = reply.items.map((group) => ({
        ...group,
        unread_message_num: group.is_silent === 1 ? 0 : group.unread_message_num,
      }))
      return { ...reply, items }
    },
    { pageSize: 20, key: ({ group_id }) => group_id },
  )

  useGroupSocket({
    received({ event, data }) {
      if (event !== 'event_unread_message') return
      const group = list.items.find(({ group_id }) => group_id === data.receiver_id)
      if (group) group.unread_message_num = data.unread_num
    },
  })
  onShow(list.refresh)

  return {
    list,
    open: (group: MyGroupItem) => openGroupChat(page, group),
  }
}
