// A table that shows one page at a time, with buttons to the next and the one before.
import { computed, reactive, ref, shallowRef } from 'vue'
import type { MallList, Paging } from '@/api/mall/shared'
import { quietly } from '@/infrastructure/request/failure'
import { onRenewal } from '@/platform/pages'
import { mallPage } from '@/views/lists/paged-list'

export type TablePages<Row> = ReturnType<typeof useTable<Row>>

export function useTable<Row>(limit: number, ask: (paging: Paging) => Promise<{ data: MallList<Row> }>) {
  const shown = shallowRef<{ page: number } & MallList<Row>>()
  const failed = ref(false)
  let run = 0

  const table = reactive({
    rows: computed(() => shown.value?.list ?? []),
    count: computed(() => shown.value?.count ?? 0),
    page: computed(() => shown.value?.page ?? 1),
    /** No answer yet. */
    waits: computed(() => !shown.value && !failed.value),
    /** The last page that was asked for could not be had. */
    failed,
    hasNext: computed(
      () => shown.value !== undefined && mallPage(shown.value, { page: shown.value.page, pageSize: limit }).more,
    ),
    /** When a page can't be loaded the one before stays, and the user is told why. The latest request wins. */
    async show(page = 1) {
      run += 1
      const mine = run
      failed.value = false
      const { data } = await ask({ page, limit }).catch((failure) => {
        if (mine === run) failed.value = true
        throw failure
      })
      if (mine === run) shown.value = { page, ...data }
    },
    /** After a row has gone: its page, or the one before when that was its last. */
    afterRemoval: () => table.show(table.rows.length === 1 && table.page > 1 ? table.page - 1 : table.page),
    /** For another question: the rows go, the first page comes. */
    reset() {
      shown.value = undefined
      return table.show()
    },
  })
  onRenewal(() => run && quietly(table.show(table.page)))
  return table
}
