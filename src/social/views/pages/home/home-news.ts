// What the start page tells at a glance: a parcel on its way, unread messages, the face of the AI assistant.
import { computed, reactive, ref } from 'vue'
import { getAiLogoTitle } from '@/api/content/user'
import { quietly } from '@/infrastructure/request/failure'
import { ensureMallLogin } from '@/infrastructure/utils/mall-login'
import { toRouteText } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { useHomeStore } from '@/store/modules/home'

type ParcelNews = Awaited<ReturnType<ReturnType<typeof useHomeStore>['getOrderLogistics']>>
declare module '@/platform/storage' {
  interface StorageValues {
    /** As last heard: coming later than the shortcuts, its banner would push them away under a finger. */
    parcel_news: ParcelNews
  }
}

export function useHomeNews() {
  const home = useHomeStore()
  const logo = ref(storage.get('ai_logo'))
  const parcel = ref(storage.get('parcel_news'))

  return reactive({
    logo,
    unread: computed(() => home.message || home.groupChat),
    newParcel: computed(() => parcel.value?.is_new),
    /** All of this is extra: what fails stays as it was. */
    load() {
      quietly(getAiLogoTitle(), (address) => {
        if (!address || address === logo.value) return
        logo.value = address
        storage.set('ai_logo', address)
      })
      if (!storage.get('isLogin')) return void (parcel.value = undefined)
      quietly(home.getOrderLogistics(), (news) => {
        parcel.value = news
        storage.set('parcel_news', news)
      })
      // The first screen does without groups and messages.
      quietly(import('@/views/chats/unread'), ({ refreshUnread, refreshUnreadGroups }) => {
        refreshUnread()
        refreshUnreadGroups()
      })
    },
    async openParcel() {
      const id = parcel.value?.logistics?.order_id
      if (!id) return
      storage.remove('parcel_news')
      quietly(home.readOrderLogistics({ order_id: String(id) }))
      await ensureMallLogin(
        toRouteText('packages/mall/views/pages/users/goods_logistics/index', { orderId: id, backOrder: true }),
      )
    },
  })
}
