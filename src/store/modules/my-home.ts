// The map of the earning tab and its neighbours: where the user is, what lies around, and the coins.
import { ref } from 'vue'
import {
  moneyHomeApi,
  type EarnActivityPrompt,
  type HomepageInfo,
  type LuckyStarTask,
  type NearbyFriend,
} from '@/api/earning/home'
import { dataOf } from '../data-of'
import { defineStore } from '../define-store'

export const useMyHomeStore = defineStore('my_home', () => {
  /** `location` is longitude and latitude (GCJ-02), joined by a comma. Empty until the user has been located. */
  const address_info = ref({ location: '', city_code: '', area_code: '' })
  const homepage_info = ref<Partial<HomepageInfo>>({})
  const people_nearby = ref<{ make_friend?: NearbyFriend[] }>({})
  const taskCenterLuckyStarList = ref<LuckyStarTask[]>([])
  /** The task that the user has just signed up for; the map drops it from its strip. */
  const task_id = ref<number | null>(null)
  const activity_detail = ref<Partial<EarnActivityPrompt>>({})

  return {
    address_info,
    homepage_info,
    people_nearby,
    taskCenterLuckyStarList,
    task_id,
    activity_detail,
    /** Brings the coins shown on the map up to date too. */
    getGoldList: dataOf(moneyHomeApi.goldListApi, ({ gold_num }) => {
      if (homepage_info.value.user) homepage_info.value.user.gold = gold_num
    }),
    moneyHomepageInfo: dataOf(moneyHomeApi.moneyHomepageApi, homepage_info),
    nearbyUserLocation: dataOf(moneyHomeApi.nearbyUserLocationApi, people_nearby),
    getTaskCenterLuckyStarList: dataOf(moneyHomeApi.taskCenterLuckyStarListApi, taskCenterLuckyStarList),
    getActivity: dataOf(moneyHomeApi.activityApi, activity_detail),
  }
})
