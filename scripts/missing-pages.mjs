// Lists the routes of the page table that have no page yet.
import { existsSync } from 'node:fs'
import { createServer } from 'vite'

const vite = await createServer({ server: { middlewareMode: true, hmr: false, ws: false, watch: null }, appType: 'custom', logLevel: 'error' })
const { pageTable, fileOf } = await vite.ssrLoadModule('/src/app/page-table.ts')
await vite.close()

const routes = Object.keys(pageTable)
const missing = routes.filter((route) => !existsSync(`.${fileOf(route)}`))
console.log([...missing, `${missing.length} of ${routes.length} pages are not built yet`].join('\n'))
