// Lists the routes of the page table that have no page yet.
import { createServer } from 'vite'

const vite = await createServer({ server: { middlewareMode: true, hmr: false, ws: false }, appType: 'custom', logLevel: 'error' })
const { pageTable } = await vite.ssrLoadModule('/src/app/page-table.ts')
const { isBuilt } = await vite.ssrLoadModule('/src/app/page-modules.ts')
const missing = Object.keys(pageTable).filter((route) => !isBuilt(route))
await vite.close()
console.log(missing.join('\n'))
console.log(`${missing.length} of ${Object.keys(pageTable).length} pages are not built yet`)
