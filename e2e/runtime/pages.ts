// Lets the running app open pages that show nothing but what the runtime does for them. A test imports this in its browser.
import { loadPage } from '@/app/page-modules'
import { entryPage, pageTable, type PageRow } from '@/app/page-table'
import { startPages, switchTab } from '@/platform/pages'
import Sample from './sample.vue'

const rows: Record<string, PageRow> = {
  'sample/plain': {},
  'sample/chat': { keyboard: 'resize' },
  'sample/locked': { swipeBack: false },
}
Object.assign(pageTable, rows)
startPages({
  beforeEach() {},
  load: async (route) =>
    route in rows || route === 'packages/pexi/views/pages/mall-home/index' ? Sample : loadPage(route),
})
await switchTab(entryPage)
