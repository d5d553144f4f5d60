// What the start page tells at a glance: a parcel on its way, unread messages, the face of the AI assistant.
import { computed, reactive, ref } from 'vue'
import { getAiLogoTitle } from '@/api/content/user'
import { ensureMallLogin } from '@/infrastructure/utils/mall-login'
import { toRouteText } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { useHomeStore } from '@/store/modules/home'

/** All of this is extra: what fails stays as it was. */
const ignore = () => {}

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

  async function loadLogo() {
    const address = await getAiLogoTitle()
    if (!address || address === logo.value) return
    logo.value = address
    storage.set('ai_logo', address)
  }
  function loadPersonal() {
    if (!storage.get('isLogin')) {
      parcel.value = undefined
      return
    }
    home
      .getOrderLogistics()
      .then((news) => {
        parcel.value = news
        storage.set('parcel_news', news)
      })
      .catch(ignore)
    // The first screen does without groups and messages.
    import('@/store/modules/group')
      .then(({ useGroupStore }) => useGroupStore().allNoReadMessageNum())
      .then(({ total_unread }) => {
        home.groupChat = total_unread > 0
      })
      .catch(ignore)
    import('@/api/content/message')
      .then(({ messageApi }) => messageApi.unread_num())
      .then(({ data }) => {
        home.message = data.unread_num > 0
      })
      .catch(ignore)
  }

  return reactive({
    logo,
    unread: computed(() => home.message || home.groupChat),
    newParcel: computed(() => parcel.value?.is_new),
    load() {
      loadLogo().catch(ignore)
      loadPersonal()
    },
    async openParcel() {
      const id = parcel.value?.logistics?.order_id
      if (!id) return
      storage.remove('parcel_news')
      home.readOrderLogistics({ order_id: String(id) }).catch(ignore)
      await ensureMallLogin(
        toRouteText('packages/mall/views/pages/users/goods_logistics/index', { orderId: id, backOrder: true }),
      )
    },
  })
}
