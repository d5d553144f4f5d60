// The market of exchange coupons: what everybody trades there, and its proofs on a public chain.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type { MallList, Paging } from './shared'
import type { TicketRecords, TicketUserRecord } from './wallet'
import type { Amount, Id } from '../shared'

const { get, post } = MallHttp

/** `rate`, `conversion_num` and `money` as in the user's own records. */
export interface TicketTrade extends TicketUserRecord {
  /** Gifts and exchanges are numbered each by themselves. */
  id: number
  is_rise: boolean
  uid: number
  /** Not while it is still being written to the chain. */
  is_ant_chain: boolean
  /** Its kind, which the proof is asked for by. */
  category: Id
}

/** Times of trades that are held: older ones than `last_time`, or newer ones than `begin_time`. */
export interface TradeQuery {
  limit: number
  last_time: string
  begin_time: string
}
const trades = (path: string) => get<Pick<MallList<TicketTrade>, 'list'>, TradeQuery>(path)

export const getAllTradesApi = trades('ticket/lst')
export const getGiftTradesApi = trades('ticket/give/all')
export const getExchangeTradesApi = trades('ticket/out/list')

export interface ChainRecord {
  id: number
  ticket_time: string
  type_text: string
  ticket_num: Amount
}

export interface ChainProof {
  /** To be scanned, and the same for the album. */
  image: string
  image_url: string
  tx_hash: string
}

export const getChainRecordsApi = get<MallList<ChainRecord>, Paging>('ticket/user/ant/chain/list')
/** Of one of the user's own records. */
export const getOwnProofApi = get<ChainProof, Id>((id) => at`ticket/user/ant/chain/${id}`)
/** Of anybody's trade. */
export const getTradeProofApi = ({ id, category }: Pick<TicketTrade, 'id' | 'category'>) =>
  get<ChainProof, { category: Id }>(at`ticket/user/ant/chain/give/out/${id}`)({ category })

/** The coupons that the user was given. */
export const getCouponGiftsApi = get<TicketRecords<TicketUserRecord>, Paging>('ticket/user/give/detail')
export const exchangeTicketsApi = post<null, { ticket_num: number; pay_pwd: string }>('ticket/user/price/exchange')
