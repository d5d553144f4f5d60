// The feed and the home tab.
import { ref } from 'vue'
import { homeApi } from '@/api/content/home'
import type { Follow, Id } from '@/api/shared'
import { storage } from '@/platform/storage'
import { toast } from '@/platform/ui'
import { dataOf, emptyPage } from '../data-of'
import { defineStore } from '../define-store'
import type { HeldPost } from './posts'

export const useHomeStore = defineStore('home', () => {
  /** The last batch of random videos. */
  const videoList = ref<HeldPost[]>([])
  const myAttention = ref(emptyPage<Follow>())
  const message = ref(false)
  const groupChat = ref(false)
  const tbasIndex = ref<number>()

  const myAttentionAPis = dataOf(homeApi.myAttentionAPi, myAttention)

  async function home_video(num: number) {
    videoList.value = (await homeApi.home_video(num)).data
    if (!storage.get('isLogin')) return
    const { items } = await myAttentionAPis({ page: 1, pageSize: 999 })
    const followed = new Set(items.map((user) => String(user.user_id)))
    for (const video of videoList.value) if (followed.has(String(video.user_id))) video.isAttention = true
  }

  async function favoriteApi(fields: { id: Id }) {
    const { status } = (await homeApi.favoriteApi(fields)).data
    toast(status === 1 ? '收藏成功' : '取消收藏')
    return status
  }

  return {
    videoList,
    myAttention,
    message,
    groupChat,
    tbasIndex,
    home_video,
    favoriteApi,
    myAttentionAPis,
    /** The whole envelope. */
    likeApi: homeApi.likeApi,

    checkIsSignInPopup: dataOf(homeApi.checkIsSignInPopupApi),
    cancelSignInPopup: async (fields: { is_close: 1 }) => {
      await homeApi.cancelSignInPopupApi(fields)
    },
    getSystemNotice: dataOf(homeApi.getSystemNoticeApi),

    userEntriesList: dataOf(homeApi.userEntriesListApi),
    userEntriesAdd: dataOf(homeApi.userEntriesAddApi),
    userEntriesSort: dataOf(homeApi.userEntriesSortApi),
    userEntriesDelete: dataOf(homeApi.userEntriesDeleteApi),
    getOrderLogistics: dataOf(homeApi.getOrderLogisticsApi),
    readOrderLogistics: dataOf(homeApi.readOrderLogisticsApi),
  }
})
