// What the pages of the treasure hunt share of their server. It keeps nothing.
import { huntApi } from '@/api/earning/hunt'
import { dataOf } from '../data-of'
import { defineStore } from '../define-store'

/**
 * Gives the hunt's pages one set of functions, each a `huntApi` operation that takes the page's
 * own arguments and hands back the data of the answer. With no ref among them, two pages that ask
 * the same thing get separate answers, and nothing links one call to the next: after `submitTask`
 * or `cancelUserTask` a page has to call `getUserTask` again to see the new state. A result that
 * several pages should share would need a ref in this store, passed to `dataOf` as its second
 * argument.
 */
export const useTreasureStore = defineStore('treasure', () => ({
  getTreasureMyList: dataOf(huntApi.treasureMyListApi),
  getQrCode: dataOf(huntApi.getQrCodeApi),
  getChargeOffInfo: dataOf(huntApi.getChargeOffInfoApi),
  chargeOff: dataOf(huntApi.chargeOffApi),
  getExplain: dataOf(huntApi.getExplainApi),

  getActivityHomePage: dataOf(huntApi.getActivityHomePageApi),
  getActivityCity: dataOf(huntApi.getActivityCityApi),
  getPreActivityCity: dataOf(huntApi.getPreActivityCityApi),
  activityApply: dataOf(huntApi.activityApplyApi),
  getGameType: dataOf(huntApi.getGameTypeApi),
  getGameList: dataOf(huntApi.getGameListApi),
  gameLists: dataOf(huntApi.gameListsApi),
  getGameGroup: dataOf(huntApi.getGameGroupApi),
  gameApply: dataOf(huntApi.gameApplyApi),

  getUserRoadmap: dataOf(huntApi.getUserRoadmapApi),
  getUserRoadmapHistory: dataOf(huntApi.getUserRoadmapHistoryApi),
  getTreasureTotal: dataOf(huntApi.getTreasureTotalApi),
  getRoadmapTreasure: dataOf(huntApi.getRoadmapTreasureApi),
  openTreasure: dataOf(huntApi.openTreasureApi),
  getUserTask: dataOf(huntApi.getUserTaskApi),
  obtainThePassword: dataOf(huntApi.obtainThePasswordApi),
  submitTask: dataOf(huntApi.submitTaskApi),
  getReachStoreCardVerifyCode: dataOf(huntApi.getReachStoreCardVerifyCodeApi),
  extractTreasure: dataOf(huntApi.extractTreasureApi),
  cancelUserTask: dataOf(huntApi.cancelUserTaskApi),

  getLeaderboard: dataOf(huntApi.getLeaderboardApi),
  getRankTreasure: dataOf(huntApi.getRankTreasureApi),
  getArchived: dataOf(huntApi.getArchivedApi),
}))
