// When the start page brings itself up to date: as it is made, at each return, and when the network comes back.
import { loadMallGlobalConfig } from '@/infrastructure/utils/mall-config'
import { networkType, onNetworkChange } from '@/platform/device/network'
import { onEnter, onHide, onShow, usePage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { wait } from '@/platform/wait'
import type { useEntries } from './entries'
import type { useHomeNews } from './home-news'
import { useStartPopups } from './start-popups'

const whoIsThere = () => `${Boolean(storage.get('isLogin'))} ${storage.get('userInfo')?.mobile ?? ''}`

export function useHomeLife(entries: ReturnType<typeof useEntries>, news: ReturnType<typeof useHomeNews>) {
  const page = usePage()
  const popups = useStartPopups()
  /** Until the page is left for the first time. */
  let first = true
  let lastUser = whoIsThere()

  async function whenConnected(step: () => unknown) {
    // The page is drawn first.
    await wait(50)
    if ((await networkType()) !== 'none') await step()
  }

  whenConnected(async () => {
    popups.checkAppUpdate()
    // With the codes of all districts, too much to come before the first screen.
    const { locateAndGeocode } = await import('@/infrastructure/utils/location')
    await locateAndGeocode()
  })

  onShow(() => {
    if (!first) {
      void loadMallGlobalConfig()
      const user = whoIsThere()
      if (user !== lastUser || storage.get('is_push_message') || entries.failed) void entries.load()
      else void entries.decideReview()
      lastUser = user
    }
    whenConnected(news.load)
  })
  onEnter(() => {
    if (!first && storage.get('isLogin')) popups.greet()
  })
  onHide(() => {
    first = false
  })

  onNetworkChange((type) => {
    if (type === 'none' || !page.onTop.value) return
    void entries.load()
    news.load()
    if (!first) return
    void loadMallGlobalConfig()
    popups.checkAppUpdate()
  })
}
