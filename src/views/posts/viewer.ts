// A guest who logs in on the way stays on the page, but what it was told knows nothing of their likes, follows and own posts.
import { watch } from 'vue'
import { useMineStore } from '@/store/modules/mine'
import type { PagedListState } from '@/views/lists/paged-list'

/** Runs once somebody has logged in while the page is open. */
export function onLogin(work: () => unknown) {
  const mine = useMineStore()
  watch(() => mine.userInfo.id, (id) => { if (id) void work() })
}

/** The same for a list that shows something by then: rows and depth stay. */
export function renewAtLogin<List extends Pick<PagedListState<object>, 'items' | 'refresh'>>(list: List) {
  onLogin(() => { if (list.items.length) void list.refresh() })
  return list
}
