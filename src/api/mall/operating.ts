// What the mall's operators do to other people's accounts.
import { MallHttp } from '@/infrastructure/request/mall'
import type { MallList, Paging } from './shared'
import type { Amount, Flag } from '../shared'

const { get, post } = MallHttp

/** Some servers write three of the fields under other names. */
export interface OperatorUserRow {
  uid?: number
  id?: number
  avatar: string
  nickname: string
  account: string
  mobile: string
  now_money?: Amount
  balance?: Amount
  authentication_status?: number
  real_name: string
}

export const findUsersApi = get<MallList<OperatorUserRow>, Paging & { keyword: string }>('user/operation/ulist')
/** `type` 1 gives, 0 takes. */
export const adjustBalanceApi = post<null, { uid: number; amount: string; type: Flag }>(
  'user/operation/now_money_adjust',
)
export const cancelRealNameApi = post<null, { uid: number }>('user/operation/cancel_real_name')
