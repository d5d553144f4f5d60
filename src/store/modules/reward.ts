// Reward tasks, and what the user must not miss of them.
import { ref } from 'vue'
import { rewardTaskApi, type UrgentTaskHint } from '@/api/earning/reward'
import { dataOf } from '../data-of'
import { defineStore } from '../define-store'

export const useRewardStore = defineStore('reward', () => {
  const urgent_task = ref<UrgentTaskHint>({})

  return {
    urgent_task,

    rewardCategory: dataOf(rewardTaskApi.rewardCategoryApi),
    rewardList: dataOf(rewardTaskApi.rewardListApi),
    rewardDetails: dataOf(rewardTaskApi.rewardDetailsApi),
    getRewardMore: dataOf(rewardTaskApi.getRewardMoreApi),
    getRewardRebroadcast: dataOf(rewardTaskApi.getRewardRebroadcastApi),
    getUrgentTask: dataOf(rewardTaskApi.getUrgentTaskApi, urgent_task),
    helpReward: dataOf(rewardTaskApi.helpRewardApi),

    myAppletList: dataOf(rewardTaskApi.myAppletListApi),
    rewardApplet: dataOf(rewardTaskApi.rewardAppletApi),
    rewardUserDetails: dataOf(rewardTaskApi.rewardUserDetailsApi),
    rewardSubmit: dataOf(rewardTaskApi.rewardSubmitApi),
    rewardCancelApplet: dataOf(rewardTaskApi.rewardCancelAppletApi),
    rewardExecute: dataOf(rewardTaskApi.rewardExecuteApi),
    participationUser: dataOf(rewardTaskApi.participationUserApi),

    autoAudit: dataOf(rewardTaskApi.autoAuditApi),
    rewardAdd: dataOf(rewardTaskApi.rewardAddApi),
    isCanEditTask: dataOf(rewardTaskApi.isCanEditTaskApi),
    rewardEdit: dataOf(rewardTaskApi.rewardEditApi),
    raiseOrder: dataOf(rewardTaskApi.raiseOrderApi),
    modifyStatus: dataOf(rewardTaskApi.modifyStatusApi),
    rewardDelete: dataOf(rewardTaskApi.rewardDeleteApi),
    myReleaseList: dataOf(rewardTaskApi.myReleaseListApi),
    historyTask: dataOf(rewardTaskApi.historyTaskApi),
    publishDetail: dataOf(rewardTaskApi.publishDetailApi),
    submitRecordList: dataOf(rewardTaskApi.submitRecordListApi),
    auditDetail: dataOf(rewardTaskApi.auditDetailApi),
    rewardAudit: dataOf(rewardTaskApi.rewardAuditApi),
  }
})
