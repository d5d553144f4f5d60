// The people of the user's team, found by words, filtered by time and sorted.
import { reactive } from 'vue'
import { getSpreadListApi, type SpreadTeamMember, type TeamQuery } from '@/api/mall/teams'
import { usePagedList } from '@/views/lists/paged-list'
import type { TimeRange } from '../../../components/time-ranges'
import { press, sortText, type Figure, type Sorting } from './sorting'

interface TeamOptions {
  /** What the two taps on a figure sort by. */
  ways?: Parameters<typeof sortText>[1]
  pageSize: number
  fixed?: Pick<TeamQuery, 'grade'>
}

export function useTeam(level: () => 1 | 2, { ways, pageSize, fixed }: TeamOptions) {
  const state = reactive({
    /** What is searched for, and what stands in the field: it goes along with the next question. */
    keyword: '',
    typed: '',
    range: { start: 0, stop: 0 },
    sorting: { by: 'spread_count', way: 0 } as Sorting,
  })
  const list = usePagedList<SpreadTeamMember>(
    async ({ page, pageSize: limit }) => {
      const sort = sortText(state.sorting, ways)
      const { data } = await getSpreadListApi({
        ...fixed,
        page,
        limit,
        keyword: state.keyword.trim(),
        level: level(),
        sort,
        ...state.range,
      })
      return { items: data.list, more: data.list.length >= limit }
    },
    { pageSize, key: ({ uid }) => uid },
  )

  function ask() {
    state.keyword = state.typed
    void list.reset()
  }

  return reactive({
    state,
    list,
    ask,
    filter({ start, stop }: TimeRange) {
      state.range = { start, stop }
      ask()
    },
    sortBy(figure: Figure) {
      state.sorting = press(state.sorting, figure)
      ask()
    },
  })
}
export type Team = ReturnType<typeof useTeam>
