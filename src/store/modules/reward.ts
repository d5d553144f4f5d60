// Reward tasks.
import { rewardTaskApi } from '@/api/earning/reward'
import { dataOf } from '../data-of'
import { defineStore } from '../define-store'

/**
 * A store without state: no `dataOf` call here has a second argument, so answers go to the caller
 * and pages keep them themselves. Changes such as `rewardEdit` or `rewardDelete` therefore leave a
 * list loaded earlier by `myReleaseList` as it was until the page asks again. The operations are
 * read off `rewardTaskApi` once, when the store is set up, and are passed on without their object:
 * they mustn't rely on `this`, and replacing one on `rewardTaskApi` afterwards has no effect here.
 */
export const useRewardStore = defineStore('reward', () => ({
  rewardCategory: dataOf(rewardTaskApi.rewardCategoryApi),
  rewardList: dataOf(rewardTaskApi.rewardListApi),
  rewardDetails: dataOf(rewardTaskApi.rewardDetailsApi),
  getRewardMore: dataOf(rewardTaskApi.getRewardMoreApi),
  getRewardRebroadcast: dataOf(rewardTaskApi.getRewardRebroadcastApi),
  getUrgentTask: dataOf(rewardTaskApi.getUrgentTaskApi),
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
  rewardAudit: dataOf(rewardTaskApi.rewardAuditApi),
}))
