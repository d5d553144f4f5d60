// Draws the open pages above each other.
import { defineComponent, h, setTransitionHooks, watch } from 'vue'
import { setStatusText } from '@/platform/device/status-bar'
import { screen } from '@/platform/metrics'
import { livePages } from '@/platform/pages/stack'
import { isTopDark } from './dark-top'
import { motionOf } from './motion'
import PageFrame from './page-frame.vue'

export default defineComponent({
  name: 'PageStack',
  setup() {
    // Older web views of Android end below the clock, and leave it on white.
    watch(() => isTopDark() && screen.statusBar > 0, setStatusText, { immediate: true })
    return () =>
      livePages.value.map((entry) => {
        const page = h(PageFrame, { key: entry.id, entry })
        setTransitionHooks(page, motionOf(entry))
        return page
      })
  },
})
