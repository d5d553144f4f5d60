// Alliances: users of the mall who have joined hands, each led by the one who has founded it.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type { MallList, Paging } from './shared'
import type { Id } from '../shared'

const { get, post } = MallHttp

/** Nothing is known of whoever has left the mall. */
interface Ally {
  uid?: number
  nickname: string
  avatar: string
}

export interface Alliance {
  union_id: number
  union_name: string
  /** Who leads it. */
  user: Ally
  create_time: string
  member_num?: number
}

export interface AllianceInfo {
  /** The one that the user has founded. */
  union?: Alliance
  /** The one that the user has joined. */
  join_union?: { userUnion: Pick<Alliance, 'union_name' | 'user'> & { union_id?: number }; create_time: string }
}

export interface UnionApply {
  union_name: string
  name: string
  phone: string
  /** Joined by commas. */
  apply_reason_info: string
  apply_reason_other: string
}

export interface UnionApplyRecord {
  union_apply_id: number
  union_name: string
  create_time: string
  /** 0 under review, 1 passed, 2 refused. */
  status: 0 | 1 | 2
  /** Why it was refused. */
  fail_msg: string
}

export interface UnionMember {
  /** When they joined. */
  create_time: string
  user: Ally
}

/** `start` and `stop` in Unix seconds, 0 for no limit. */
interface UnionQuery extends Paging {
  keyword: string
  sort: ''
  start: number
  stop: number
}

export const getMyUnionApi = get<AllianceInfo>('union/my_union')
export const applyForUnionApi = post<null, UnionApply>('union/apply')
export const getUnionAppliesApi = get<MallList<UnionApplyRecord>, Paging>('union/apply/list')
export const getUnionMembersApi = (union: Id, query: UnionQuery) =>
  get<MallList<UnionMember>, UnionQuery>(at`union/user_list/${union}`)(query)
export const getUnionsApi = get<MallList<Alliance>, UnionQuery>('union/list')
export const joinUnionApi = post<null, Id>((union) => at`union/join/${union}`)
