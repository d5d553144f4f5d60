// The user of the earning area: role, coin tasks, lotteries and help.
import { ref } from 'vue'
import {
  taskCenterApi,
  type CoinTask,
  type HelpGuide,
  type HelpManualEntry,
  type HelpMaterial,
  type LotteryAnnouncement,
  type LotteryPrizeConfig,
  type LotteryRound,
  type SignInInfo,
} from '@/api/earning/task-center'
import type { MyIndexInfo } from '@/api/content/user'
import { whileLoading } from '@/platform/ui'
import { dataOf, emptyPage } from '../data-of'
import { defineStore } from '../define-store'

export const useEarnMineStore = defineStore('_mine', () => {
  const user_task_list = ref<CoinTask[]>([])
  const sign_in_info = ref<Partial<SignInInfo>>({})
  const my_info = ref<Partial<MyIndexInfo>>({})

  const lottery_init = ref<Partial<LotteryRound>>({})
  const Luck_config = ref<LotteryPrizeConfig[]>([])
  const top_publicity = ref<Partial<LotteryAnnouncement>>({})
  const bet_code_list = ref<{ items?: { code: string }[] }>({})

  const help_manual = ref(emptyPage<HelpManualEntry>())
  const help_material = ref(emptyPage<HelpMaterial>())
  const help_guide = ref<Partial<HelpGuide>>({})

  return {
    user_task_list,
    sign_in_info,
    my_info,
    lottery_init,
    Luck_config,
    top_publicity,
    bet_code_list,
    help_manual,
    help_material,
    help_guide,

    getUserMyInfo: dataOf(taskCenterApi.getUserMyInfoApi, my_info),
    getTaskList: dataOf(taskCenterApi.getTaskListApi, user_task_list),
    completeTask: dataOf(taskCenterApi.completeTaskApi),
    getSignInInfo: dataOf(taskCenterApi.getSignInInfoApi, sign_in_info),
    signIn: dataOf(taskCenterApi.signInApi),

    getLotteryConfig: dataOf(taskCenterApi.getLotteryConfigApi),
    getLotteryNum: dataOf(taskCenterApi.getLotteryNumApi),
    getLotteryResultV1: dataOf(taskCenterApi.getLotteryResultV1Api),
    checkDrawLotteryV1: dataOf(taskCenterApi.checkDrawLotteryV1Api),

    getlotteryInit: dataOf(taskCenterApi.getlotteryInitApi, lottery_init),
    /** Every prize twice, so that the carousel of prizes has no end. */
    getlotteryConfig: dataOf(taskCenterApi.getlotteryConfigApi, (prizes) => {
      Luck_config.value = [...prizes, ...prizes]
    }),
    getlotteryResultAnnounce: dataOf(taskCenterApi.getlotteryResultAnnounceApi, top_publicity),
    postlotteryUserBet: dataOf(taskCenterApi.postlotteryUserBetApi),
    getuserBetRecordList: dataOf(taskCenterApi.getuserBetRecordListApi),
    getuserBetCodeList: dataOf(taskCenterApi.getuserBetCodeListApi, bet_code_list),
    ticketDetail: dataOf(taskCenterApi.ticketDetailApi),

    getHelpManual: dataOf(taskCenterApi.getHelpManualApi, help_manual),
    getHelpMaterial: dataOf(taskCenterApi.getHelpMaterialApi, help_material),
    getHelpGuide: dataOf(taskCenterApi.getHelpGuideApi, help_guide),
  }
})

// The roles that open prices, tasks and pages of the earning area
const me = () => useEarnMineStore().my_info
export const isMember = () => me().user_type === 2
export const isExperienceOfficer = () => Boolean(me().is_experience)
export const isLandlord = () => Boolean(me().is_landlord)
export const hasEarningRole = () => isMember() || isExperienceOfficer() || isLandlord()

/** What is known of the user may be missing, or from before they got the role: then the server is asked. */
export async function isNow(role: () => boolean) {
  if (!role()) await whileLoading('', useEarnMineStore().getUserMyInfo)
  return role()
}
