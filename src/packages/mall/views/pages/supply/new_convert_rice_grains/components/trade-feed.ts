// Everybody's trades, the newest first. The list grows at its end when somebody scrolls, and at its top by itself.
import { getAllTradesApi, getExchangeTradesApi, getGiftTradesApi, type TicketTrade } from '@/api/mall/coupon-market'
import { onShow } from '@/platform/pages'
import { usePagedList } from '@/views/lists/paged-list'
import { usePoll } from '@/views/page/timing'

export const tradeTabs = [
  { name: '全部', ask: getAllTradesApi },
  { name: '赠送', ask: getGiftTradesApi },
  { name: '兑出', ask: getExchangeTradesApi },
] as const
const limit = 20
/** What tells trades apart. */
export const tradeKey = ({ category, id }: TicketTrade) => `${category} ${id}`

export function useTradeFeed(tab: () => number) {
  const list = usePagedList<TicketTrade>(
    async ({ last }) => {
      const { data } = await tradeTabs[tab()]!.ask({ limit, last_time: last?.create_time ?? '', begin_time: '' })
      return { items: data.list, more: data.list.length >= limit }
    },
    { pageSize: limit, key: tradeKey, chained: true },
  )

  /** Trades made since then, and what has become of those that are held. */
  async function look(begin_time = '') {
    if (list.loading || list.failed) return
    const newest = () => list.items.slice(0, 1).map(tradeKey).join()
    const [asked, first] = [tab(), newest()]
    const { data } = await tradeTabs[asked]!.ask({ limit, last_time: '', begin_time })
    // On return two ask at once. What comes second would put older trades above newer ones.
    if (asked !== tab() || list.loading || first !== newest()) return
    const held = new Map(list.items.map((trade) => [tradeKey(trade), trade]))
    // There are more new ones than an answer holds.
    if (!begin_time && data.list.length === limit && !data.list.some((trade) => held.has(tradeKey(trade))))
      return list.reset()
    for (const trade of data.list.toReversed()) {
      const known = held.get(tradeKey(trade))
      if (known) Object.assign(known, trade)
      else list.putFirst(trade)
    }
  }
  usePoll(() => look(list.items[0]?.create_time), 2000).start()
  onShow(() => void (list.items.length ? look() : list.next()))

  /** What has become of a trade that is held, however far down it stands by now. */
  async function renew(trade: TicketTrade) {
    const newer = list.items.findLast(({ create_time }) => create_time > trade.create_time)
    const { data } = await tradeTabs[tab()]!.ask({ limit, last_time: newer?.create_time ?? '', begin_time: '' })
    Object.assign(
      trade,
      data.list.find((one) => tradeKey(one) === tradeKey(trade)),
    )
  }
  return { list, renew }
}
