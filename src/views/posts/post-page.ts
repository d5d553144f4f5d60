// What the pages of notes and articles have in common: the post of the query, and the comment that a message has led to.
import { computed, nextTick, watch } from 'vue'
import { usePage } from '@/platform/pages'
import { toast } from '@/platform/ui'
import { usePostsStore } from '@/store/modules/posts'
import { useRecord } from '@/views/lists/record'
import { isOwnPost } from './following'
import { useReactionsShown } from './reactions'

/** The post that the page is about. One that was deleted leads back. */
export function usePostRecord() {
  const page = usePage()
  const { id = '', type = '' } = page.query
  return useRecord(
    () => usePostsStore().load(id, type),
    (post) => {
      if (post || !page.onTop.value) return
      toast('作品已被用户删除')
      page.later(1000, page.back)
    },
  )
}

/** `commentsAt`: how far below the top the comments stand when a message has led to one, in px. */
export function usePostPage({ commentsAt = 400 } = {}) {
  const page = usePage()
  const { id = '', type = '', recover } = page.query
  const record = usePostRecord()
  /** The page begins with what was tapped; its texts come with the record. */
  const tapped = usePostsStore().known(id, type)
  const known = computed(() => record.data ?? (record.empty ? undefined : tapped))
  const own = computed(() =>
    Boolean(page.query.isMyEnter || (known.value && type !== 'teaching' && isOwnPost(known.value))),
  )

  const talk = useReactionsShown()
  // The comment is the first one below the post.
  if (recover) {
    watch([() => record.data, talk], async ([post, shown]) => {
      if (!post || !shown) return
      await nextTick()
      page.later(500, () => {
        const [section] = page.boxes('.comments')
        if (section) page.scrollTo(page.scrollTop() + section.top - commentsAt, true)
      })
    })
  }
  return { record, known, type, recover, talk, own }
}
