// Pages that show nothing but what the runtime does for a page. Loaded into the running app of a test:
// `await import('/e2e/runtime/pages.ts')`, then `quvaro.open('sample', { … })`.
import { pageTable, entryPage } from '@/app/page-table'
import { loadPage } from '@/app/page-modules'
import * as pages from '@/platform/pages'
import * as ui from '@/platform/ui'
import Sample from './sample.vue'

Object.assign(pageTable, {
  sample: {},
  'sample/bar': { bar: '一个很长很长很长很长很长很长很长很长的标题', buttons: [{ type: '2', text: '日志', size: '14px', color: '#777' }] },
  'sample/resize': { keyboard: 'resize' },
  'sample/locked': { swipeBack: false },
})
pages.startPages({ beforeEach() {}, load: async (route) => route.startsWith('sample') ? Sample : loadPage(route) })
await pages.switchTab(entryPage)

export const runtime = { pages, ui }
Object.assign(window, { runtime })
