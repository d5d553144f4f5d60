// Territories: districts that a user can own, show a notice board in and sell again.
import { EarnHttp } from '@/infrastructure/request/content'
import type { EarningOrder } from './shared'
import type { Amount, Id, PagedList, PageQuery } from '../shared'

const { get, post, delete: remove } = EarnHttp

export interface Territory {
  area_code: string
  area_name: string
  /** Its value in yuan, and the least that it may be sold for. */
  price: Amount
  /** Picture on its notice board. */
  board: string
}

export interface LandlordDetail extends Territory {
  /** 1: has an owner. */
  status: number
  /** The viewer owns it. */
  is_belong: boolean
  user: { avatar: string; nickname: string }
  cost_price: Amount
  is_first_sell: boolean
}

export interface LandlordSellRecord {
  id: number
  sell_price: Amount
  /** What will reach the seller. */
  remit_price: Amount
  sell_plan: { time: string; remark: string }[]
}

interface Offer {
  area_code: string
  sell_price: Amount
  status: number
  remit_bank_id: Id
}

export const territoryApi = {
  /** `status`: 1 not for sale, 2 for sale, 3 sold. */
  landlordListApi: get<PagedList<Territory>, PageQuery & { status: 1 | 2 | 3 }>('landlord/list'),
  landlordDetailApi: get<LandlordDetail, { area_code: string }>('landlord/detail'),
  landlordCreateOrderApi: post<EarningOrder, { area_code: string; location_area_code: string }>('landlord/createOrder'),
  landlordFinishPayApi: post<unknown, { order_id: Id }>('landlord/finishPay'),
  landlordSellApi: post<null, Offer>('landlord/sell'),
  landlordWithdrewSellApi: post<null, { id: Id }>('landlord/withdrewSell'),
  landlordsellDetaillApi: get<LandlordSellRecord, { area_code: string }>('landlord/sellDetail'),
  landlordSettingApi: post<null, { area_code: string; board: string }>('landlord/setting'),
  landlordDelApi: remove<null, { area_code: string }>('landlord/del'),
}
