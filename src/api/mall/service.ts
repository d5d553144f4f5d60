// Customer service: buyers talk to the staff of a store, or of the mall itself, which is store 0.
import { at } from '@/infrastructure/request/catalogue'
import { reader } from '@/infrastructure/request/fit'
import { MallHttp } from '@/infrastructure/request/mall'
import type { MallOrder, RefundOrder } from './orders'
import type { MallList, Paging } from './shared'
import type { Amount, Id } from '../shared'

const { get } = MallHttp

/** 1 text, 2 emoji, 3 picture; 4 goods, 5 order, 6 refund, 7 presell, 8 group buy; 100 takes back the message that `msn` names. */
export type MsnType = 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 100

interface Goods {
  image: string
  price: Amount
  store_name: string
}

export interface ServiceMessage {
  service_log_id: number
  msn: string
  msn_type: MsnType
  /** 0 the buyer, 1 the staff. */
  send_type: 0 | 1
  /** In Unix seconds. */
  send_time: number
  create_time: string
  // Either avatar may be empty.
  user: { uid: number; avatar: string }
  service: { avatar: string }

  // What a card is about, by `msn_type`
  product?: Goods & { product_id: number }
  orderInfo?: Pick<MallOrder, 'order_id' | 'order_sn' | 'mer_id' | 'pay_price' | 'orderProduct'> & { total_num: number }
  refundOrder?: Pick<
    RefundOrder,
    'refund_order_id' | 'refund_order_sn' | 'order_id' | 'refund_num' | 'refund_price' | 'refundProduct'
  >
  presell?: Omit<Goods, 'image'> & { product_presell_id: number; product: { image: string } }
  productGroup?: { product_group_id: number; product: Goods }
}

/** For what the socket brings. */
export const readServiceMessage = reader<ServiceMessage>()

export interface ServiceConversation {
  mer_id: number
  merchant?: { mer_avatar: string; mer_name: string }
  user: { uid: number; avatar: string; nickname: string }
  last?: ServiceMessage
  /** Unread messages. */
  num: number
}

/** The user's own conversations. */
export const getServiceListApi = get<MallList<ServiceConversation>, Paging>('service/list')
/** Those of a store, for its staff. */
export const getServiceUserListApi = (storeId: Id, query: Paging) =>
  get<MallList<ServiceConversation>, Paging>(at`service/user_list/${storeId}`)(query)
/** Page 1 has the newest messages; each page begins with its oldest. */
export const getServiceHistoryApi = (storeId: Id, query: Paging) =>
  get<MallList<ServiceMessage>, Paging>(at`service/history/${storeId}`)(query)
/** `last_id`: the oldest message that is known; empty for the newest ones. */
export const getStaffHistoryApi = (storeId: Id, uid: Id, query: Paging & { last_id: Id }) =>
  get<MallList<ServiceMessage>, typeof query>(at`service/mer_history/${storeId}/${uid}`)(query)
