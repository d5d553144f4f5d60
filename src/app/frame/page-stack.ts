// Draws the open pages above each other and slides them in and out.
import { defineComponent, h, setTransitionHooks, type TransitionHooks } from 'vue'
import { livePages } from '@/platform/pages/stack'
import PageFrame from './page-frame.vue'

const slide = { duration: 200, easing: 'cubic-bezier(.2, .8, .3, 1)' }
const right = [{ transform: 'translateX(100%)' }, { transform: 'none' }]
const still = matchMedia('(prefers-reduced-motion: reduce)').matches

/** Vue runs these around an element's coming and going; nothing is measured, so a change of page costs no layout. */
const hooks = (isTab: boolean): TransitionHooks => ({
  mode: 'default',
  persisted: false,
  beforeEnter() {},
  enter(el) {
    if (!isTab && !still) (el as unknown as HTMLElement).animate?.(right, slide)
  },
  leave(el, remove) {
    const page = el as unknown as HTMLElement
    if (still || !page.animate) return remove()
    // The page is gone for its components already; only its picture slides out.
    page.inert = true
    page.style.cssText += 'visibility:visible;content-visibility:visible;pointer-events:none;z-index:1'
    page.animate([...right].reverse(), slide).finished.then(remove, remove)
  },
  clone: () => hooks(isTab),
})

export default defineComponent({
  name: 'PageStack',
  setup: () => () => livePages.value.map((entry) => {
    const page = h(PageFrame, { key: entry.id, entry })
    setTransitionHooks(page, hooks(entry.row.tab !== undefined))
    return page
  }),
})
