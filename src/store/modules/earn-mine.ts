// The user of the earning area: role, coin tasks, lotteries, help, and the order that waits for its payment.
import { ref } from 'vue'
import {
  taskCenterApi, type BetCodeList, type CoinTask, type HelpGuide, type HelpManualEntry, type HelpMaterial, type LotteryAnnouncement,
  type LotteryPrizeConfig, type LotteryRound, type SignInInfo,
} from '@/api/earning/task-center'
import type { Id } from '@/api/shared'
import type { MyIndexInfo } from '@/api/content/user'
import { dataOf, emptyPage } from '../data-of'
import { defineStore } from '../define-store'

/** A server hears of a payment a little later than the user: it is asked this often before an order counts as unpaid. */
const checks = 3
const checkPause = 2000

export const useEarnMineStore = defineStore('_mine', () => {
  const user_task_list = ref<CoinTask[]>([])
  const sign_in_info = ref<Partial<SignInInfo>>({})
  const my_info = ref<Partial<MyIndexInfo>>({})

  const lottery_init = ref<Partial<LotteryRound>>({})
  const Luck_config = ref<LotteryPrizeConfig[]>([])
  const top_publicity = ref<Partial<LotteryAnnouncement>>({})
  const bet_code_list = ref<Partial<BetCodeList>>({})

  const help_manual = ref(emptyPage<HelpManualEntry>())
  const help_material = ref(emptyPage<HelpMaterial>())
  const help_guide = ref<Partial<HelpGuide>>({})

  /** The order being paid. It is cancelled when its cashier is left without paying. */
  const create_order_id = ref<Id>()

  const isPaid = async (order_id: Id) => (await taskCenterApi.payCheckOrderPayStatusApi({ order_id })).data.paid

  /** For web pages that close: one of them may have been the cashier. */
  async function cancelPayOrder() {
    const order_id = create_order_id.value
    if (!order_id) return
    try {
      for (let check = 1; check <= checks; check++) {
        // Whoever has begun to pay anew by now has cancelled this one.
        if (create_order_id.value !== order_id || await isPaid(order_id)) return
        if (check < checks) await new Promise((resolve) => { setTimeout(resolve, checkPause) })
      }
      await taskCenterApi.orderCancelApi({ order_id })
      if (create_order_id.value === order_id) create_order_id.value = undefined
    } catch {
      // Nobody waits for it: the order stays as it is.
    }
  }

  return {
    user_task_list, sign_in_info, my_info, lottery_init, Luck_config, top_publicity, bet_code_list, help_manual, help_material,
    help_guide, create_order_id,
    cancelPayOrder,

    getUserMyInfo: dataOf(taskCenterApi.getUserMyInfoApi, my_info),
    getTaskList: dataOf(taskCenterApi.getTaskListApi, user_task_list),
    completeTask: dataOf(taskCenterApi.completeTaskApi),
    getSignInInfo: dataOf(taskCenterApi.getSignInInfoApi, sign_in_info),
    signIn: dataOf(taskCenterApi.signInApi),

    getLotteryConfig: dataOf(taskCenterApi.getLotteryConfigApi),
    getLotteryNum: dataOf(taskCenterApi.getLotteryNumApi),
    getLotteryResult: dataOf(taskCenterApi.getLotteryResultApi),
    getLotteryResultV1: dataOf(taskCenterApi.getLotteryResultV1Api),
    checkDrawLottery: dataOf(taskCenterApi.checkDrawLotteryApi),
    checkDrawLotteryV1: dataOf(taskCenterApi.checkDrawLotteryV1Api),

    getlotteryInit: dataOf(taskCenterApi.getlotteryInitApi, lottery_init),
    /** Every prize twice, so that the carousel of prizes has no end. */
    getlotteryConfig: dataOf(taskCenterApi.getlotteryConfigApi, (prizes) => { Luck_config.value = [...prizes, ...prizes] }),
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
