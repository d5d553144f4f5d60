// The paid membership of the mall, with its prices and what it is good for.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type { PayResult } from './checkout'
import type { MallList, Paging } from './shared'
import type { Amount, Id } from '../shared'

const { get, post } = MallHttp
const open = { noAuth: true }

export interface SvipPackage {
  group_data_id: number
  /** With `svip_type` 1 it is a trial. */
  value: { svip_name: string; price: Amount; cost_price: Amount; svip_type: number }
}

export interface SvipInterest {
  id: number
  pic: string
  name: string
  info: string
  /** A page of the app, or a web address. */
  link: string
}

export interface SvipView {
  interests: SvipInterest[]
  /** `is_svip` above 0: a member already. */
  user: { avatar: string; nickname: string; is_svip?: number }
}

export interface SvipProduct {
  product_id: number
  image: string
  store_name: string
  /** For members, and for everybody else. */
  is_svip_price: Amount
  price: Amount
}

interface SvipOffer {
  list: SvipPackage[]
  /** The one that is chosen at first. */
  def?: { group_data_id: number; price: Amount; svip_type: number }
}

export const getSvipViewApi = get<SvipView>('svip/user_info', open)
export const getSvipPackagesApi = get<SvipOffer>('svip/pay_lst')
export const getSvipProductsApi = get<MallList<SvipProduct>, Paging>('svip/product_lst', open)
export const buySvipApi = (id: Id, pay_type: string) =>
  post<PayResult, { pay_type: string }>(at`svip/pay/${id}`)({ pay_type })
