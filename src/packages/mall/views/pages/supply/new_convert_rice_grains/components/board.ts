// The board of those who hold the most exchange coupons. It ends at place 288, and the server says whether somebody sees its first 49.
import { reactive, ref } from 'vue'
import { getTicketRankingApi, type TicketHolder, type TicketRanking } from '@/api/mall/wallet'
import { usePagedList } from '@/views/lists/paged-list'

const pageSize = 49
export const lastPlace = 288

export function useBoard() {
  /** The place of its first row. */
  const first = ref(1)
  const latest = ref<Partial<TicketRanking>>({})
  const ask = async (page: number) => (await getTicketRankingApi({ page, limit: pageSize })).data

  const list = usePagedList<TicketHolder>(async ({ page }) => {
    let data = await ask(first.value === 1 ? page : page + 1)
    if (page === 1 && data.ident === false) {
      first.value = 50
      data = await ask(2)
    }
    latest.value = data
    const rows = data.list ?? []
    const place = first.value + (page - 1) * pageSize
    return { items: rows.slice(0, lastPlace + 1 - place), more: rows.length === pageSize && place + pageSize <= lastPlace }
  }, { pageSize })
  void list.reset()
  return reactive({ first, latest, list })
}
