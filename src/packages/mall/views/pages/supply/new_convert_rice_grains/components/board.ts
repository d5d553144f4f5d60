// The board of those who hold the most exchange coupons. It ends at place 288, and the server says whether somebody sees its first 49.
import { getTicketRankingApi, type TicketHolder, type TicketRanking } from '@/api/mall/wallet'
import { usePagedList } from '@/views/lists/paged-list'

const pageSize = 49
export const lastPlace = 288

interface Board extends TicketRanking {
  /** The place of its first row. */
  first: number
}

const ask = async (page: number) => (await getTicketRankingApi({ page, limit: pageSize })).data

async function begin(): Promise<Board> {
  const data = await ask(1)
  return data.ident === false ? { ...(await ask(2)), first: 50 } : { ...data, first: 1 }
}

export const useBoard = () =>
  usePagedList<TicketHolder, Board>(
    async ({ page, about }) => {
      const first = about?.first ?? 1
      const data = about ? { ...(await ask(first === 1 ? page : page + 1)), first } : await begin()
      const place = data.first + (page - 1) * pageSize
      return {
        items: data.list.slice(0, lastPlace + 1 - place),
        more: data.list.length === pageSize && place + pageSize <= lastPlace,
        about: data,
      }
    },
    { pageSize, chained: true },
  )
