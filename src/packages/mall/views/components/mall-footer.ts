// The looks of the mall's own tab bar. Each of its tabs is a page of its own, and the bar stays while one goes from tab to tab.
import { shallowRef } from 'vue'
import type { MallFooterConfig } from '@/api/mall/design'

/** As the mall has told it last. */
export const mallFooter = shallowRef<Partial<MallFooterConfig>>({})
