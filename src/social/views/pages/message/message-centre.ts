// What waits for the user, and the private conversations: asked for every few seconds while the page shows.
import { reactive, ref } from 'vue'
import { messageApi, type Conversation, type UnreadSummary } from '@/api/content/message'
import type { PageRoute } from '@/app/page-table'
import { isRefusal, isUnanswered, refusedAs } from '@/infrastructure/request/failure'
import { onRenewal, usePage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { tabBar } from '@/platform/tab-bar'
import { toast, whileLoading } from '@/platform/ui'
import { useHomeStore } from '@/store/modules/home'
import { openPrivateChat } from '@/views/chats/private-chats'
import { usePoll } from '@/views/page/timing'

export type UnreadKind = 'like' | 'interact' | 'attention' | 'system'

const waiting = (unread: UnreadSummary) =>
  Object.values(unread).reduce((sum, { unread_num = 0 }) => sum + unread_num, 0)

/** `more` asks for whatever else the page shows. */
export function useMessageCentre(more: readonly (() => Promise<unknown>)[] = []) {
  const page = usePage()
  const home = useHomeStore()
  const conversations = ref<Conversation[]>()
  const unread = ref<UnreadSummary>()
  /** Stands in for the conversations until they have come. */
  const coming = reactive({
    loading: false,
    failed: false,
    reason: '',
    async next() {
      coming.failed = false
      renew()
    },
  })

  // Each goes on by itself: one that is slow holds up no other.
  const polls = [
    async () => {
      const { data } = await messageApi.private_chat_list({ page: 1, pageSize: 999 }).catch((failure) => {
        Object.assign(coming, { loading: false, failed: true, reason: isRefusal(failure) ? failure : '' })
        throw failure
      })
      conversations.value = data.items
    },
    async () => {
      unread.value = (await messageApi.getmsg_unread_num()).data
      home.message = waiting(unread.value) > 0
    },
    ...more,
  ].map((ask) => usePoll(ask, 5000))
  function renew() {
    if (!storage.get('isLogin')) return
    coming.loading = !coming.failed
    polls.forEach((poll) => poll.start(true))
  }
  // The first turn comes with the first show.
  renew()
  onRenewal(renew)
  const markRead = (type: UnreadKind | 'all') =>
    messageApi.clear_unread_msg({ type }).catch(refusedAs('清除全部未读消息失败'))

  return reactive({
    conversations,
    coming,
    unread,
    /** What the page shows counts as read, each kind in turn. A lost answer keeps nobody from reading. */
    async read(route: PageRoute, ...kinds: UnreadKind[]) {
      await whileLoading('', async () => {
        for (const type of kinds)
          await markRead(type).catch((failure) => {
            if (!isUnanswered(failure)) throw failure
          })
      })
      await page.open(route)
    },
    async markAllRead() {
      await whileLoading('', () => markRead('all'))
      delete tabBar.badges[2]
      toast('已清除全部未读消息')
      renew()
    },
    async open(conversation: Conversation) {
      await openPrivateChat(page, conversation.chat_user, { chat_id: conversation.id, state: conversation })
    },
    async remove({ id }: Conversation) {
      await whileLoading('', () => messageApi.del_private_chat({ conversation_id: id })).catch(
        refusedAs('删除聊天记录失败'),
      )
      toast('删除成功')
      renew()
    },
    nothingWaits: () => unread.value !== undefined && !waiting(unread.value),
  })
}
