// What a coupon is worth today, and what the user could do with theirs. Brought up to date whenever the page shows.
import { reactive } from 'vue'
import {
  getTicketPriceExpectApi,
  getTicketRateApi,
  type TicketExpect,
  type TicketRate,
  type TicketRecords,
} from '@/api/mall/wallet'
import { onShow } from '@/platform/pages'
import { wait } from '@/platform/wait'
import { usePoll } from '@/views/page/timing'

/** How many records there are in all. */
export const totalOf = ({ count, paging_info }: TicketRecords<unknown>) => count ?? paging_info.count

export function useTicketFigures() {
  const figures = reactive({
    // Nothing until they are known
    rate: undefined as TicketRate | undefined,
    expect: undefined as TicketExpect | undefined,
    /** At the rate that is shown. */
    async loadExpect() {
      if (figures.rate) figures.expect = (await getTicketPriceExpectApi({ rate: figures.rate.rate })).data
    },
  })
  async function load() {
    figures.rate = (await getTicketRateApi({ type: 'day' })).data
    await figures.loadExpect()
  }
  // Figures that could not be had stay as they were. Nobody can exchange anything before they are known, so they are asked for again,
  // ever more seldom.
  let failures = 0
  const poll = usePoll(async () => {
    try {
      await load()
      poll.stop()
    } catch {
      await wait(3000 * failures++)
    }
  }, 3000)
  onShow(() => {
    failures = 0
    poll.start(true)
  })
  return figures
}
