// Shows a shared component on a page of its own in the real app, placed there as pages do it.
import { markRaw, nextTick, type VNode } from 'vue'
import { topPage } from '@/platform/pages'
import { showPage } from './show-page'

export async function showPart(draw: () => VNode | VNode[]) {
  const shown = await showPage('packages/pexi/views/pages/publish/agreement')
  Object.assign(topPage()!, { component: markRaw({ render: draw }) })
  await nextTick()
  return shown
}
