// The programme for experts of video accounts.
import { ref } from 'vue'
import { expertApi, type ExpertMedal, type ExpertTask, type MentorInfo, type MentorRank, type ShopWindow, type TeamMember } from '@/api/earning/expert'
import { dataOf, emptyPage } from '../data-of'
import { defineStore } from '../define-store'
import { useEarnMineStore } from './earn-mine'

/**
 * Holds what the expert pages show and gives them the operations that load or change it. Where
 * `dataOf` gets a ref as its second argument, the answer is kept in the store for all pages;
 * without one, as for `expertTaskList2` or `grantMedal`, it goes to the caller alone. A change
 * such as `bindExpertUserCode` reloads none of the kept refs, so whoever shows them has to ask
 * again.
 */
export const useMissionStore = defineStore('mission', () => {
  const task_list_info = ref<ExpertTask[]>([])
  const wechat_shop_info = ref<Partial<ShopWindow>>({})
  const my_expert_mentor_info = ref<Partial<MentorInfo>>({})
  const my_expert_team_list = ref(emptyPage<TeamMember>())
  const expert_mentor_team_rank_list = ref(emptyPage<MentorRank>())
  const expert_medal_list = ref<{ list: ExpertMedal[] }>({ list: [] })

  // Resolves without a value whatever the code was, so a caller can't tell from it whether the
  // user was accepted.
  async function expertBecomeExpert() {
    const { code } = await expertApi.expertBecomeExpertApi()
    // The earn-mine store is looked up only when needed, and its load is awaited. If that load
    // fails, this call rejects too, although the server has already answered 200.
    if (code === 200) await useEarnMineStore().getUserMyInfo()
  }

  return {
    task_list_info, wechat_shop_info, my_expert_mentor_info, my_expert_team_list, expert_mentor_team_rank_list, expert_medal_list,
    expertBecomeExpert,
    expertTaskList: dataOf(expertApi.expertTaskListApi, task_list_info),
    expertTaskList2: dataOf(expertApi.expertTaskList2Api),
    expertSubmitOrder: dataOf(expertApi.expertSubmitOrderApi),
    getMedalList: dataOf(expertApi.getMedalListApi, expert_medal_list),
    grantMedal: dataOf(expertApi.grantMedalApi),
    getUserWechatShop: dataOf(expertApi.getUserWechatShopApi, wechat_shop_info),
    wechatShopAdd: dataOf(expertApi.wechatShopAddApi),
    getUserExpertMentorInfo: dataOf(expertApi.getUserExpertMentorInfoApi, my_expert_mentor_info),
    getMyExpertTeamList: dataOf(expertApi.getMyExpertTeamListApi, my_expert_team_list),
    getMyExpertMentorRankingList: dataOf(expertApi.getMyExpertMentorRankingListApi, expert_mentor_team_rank_list),
    bindExpertUserCode: dataOf((parent_expert_user_code: string) => expertApi.bindExpertUserCodeApi({ parent_expert_user_code })),
    getExpertShareProfitList: dataOf(expertApi.getExpertShareProfitListApi),
  }
})
