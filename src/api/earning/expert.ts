// The programme for experts of video accounts: purchase tasks, medals, the shop window, the team and its dividends.
import { EarnHttp } from '@/infrastructure/request/content'
import type { Amount, Flag, Id, PagedList, PageQuery, User } from '../shared'
import type { MedalKey } from '../content/user'

const { get, post } = EarnHttp

export interface ExpertTask {
  id: number
  /** The store, and its WeChat QR code. */
  name: string
  image: string
}

export interface ExpertTaskPage {
  latest_list: ExpertTask[]
  list: PagedList<ExpertTask>
  // Tasks: done, in all, needed to become an expert
  finish_num?: number
  total_num?: number
  expert_num?: number
  year_day?: number
}

export interface ExpertMedal {
  classify: MedalKey
  /** -1 not reached, 0 to be claimed, 1 claimed. */
  status: -1 | 0 | 1
  /** 0: its turn at the wheel is still open. */
  is_lucky_draw?: Flag
  /** Tasks that it takes. */
  num: number
}

export interface ShopWindow {
  /** Id of the video account. */
  video_id: string
  /** Picture of the shop window. */
  showcase_url: string
}

export interface MentorInfo {
  avatar: string
  nickname: string
  expert_level: number
  expert_identity: string
}

export interface TeamMember {
  sub_user: User
  created_at: string
}

export interface MentorRank {
  user: User
  level: number
  sub_count: number
}

export interface ShareProfit {
  user: User
  num: Amount
  created_at: string
}

export const expertApi = {
  expertTaskListApi: get<ExpertTask[]>('expert/task'),
  expertTaskList2Api: get<ExpertTaskPage, PageQuery>('expert/new_task'),
  expertSubmitOrderApi: post<null, { order_id: string; id: Id }>('expert/SubmitOrder'),
  expertBecomeExpertApi: post<null>('expert/becomeExpert'),
  getMedalListApi: get<{ list: ExpertMedal[] }>('expert/medalList'),
  grantMedalApi: post<null, { classify: MedalKey }>('expert/grantMedal'),

  getUserWechatShopApi: get<ShopWindow>('wechat/shop/detail'),
  wechatShopAddApi: post<{ is_success: boolean }, ShopWindow>('wechat/shop/add'),

  getUserExpertMentorInfoApi: get<MentorInfo>('expert/expert_info'),
  getMyExpertTeamListApi: get<PagedList<TeamMember>>('expert/team'),
  getMyExpertMentorRankingListApi: get<PagedList<MentorRank>, PageQuery>('expert/ranking'),
  bindExpertUserCodeApi: post<unknown, { parent_expert_user_code: string }>('user/bindExpertUserCode'),
  /** `type`: 1 as a mentor, 2 as a team leader. */
  getExpertShareProfitListApi: get<PagedList<ShareProfit>, PageQuery & { type: 1 | 2 }>(
    'expert/getExpertShareProfitList',
  ),
}
