// A picture of any page, as a phone shows it:
//
//     npm run picture -- packages/pexi/views/pages/mine/follow-list id=3 --as merchant --out follow.png
//
// --as buyer | merchant | newcomer | salesman | merchant2 | guest (default buyer),
// --full the whole length, --wait MS, --port of a running dev server.
import { mkdirSync } from 'node:fs'
import { dirname, resolve } from 'node:path'
import { parseArgs } from 'node:util'
import { openPhone, startApp } from './phone.mjs'

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    as: { type: 'string', default: 'buyer' },
    out: { type: 'string' },
    wait: { type: 'string', default: '700' },
    full: { type: 'boolean' },
    port: { type: 'string' },
  },
})
const [route, ...pairs] = positionals
if (!route) {
  console.error(
    'usage: npm run picture -- ROUTE [key=value …] [--as buyer] [--out file.png] [--full] [--wait 700] [--port 5173]',
  )
  process.exit(2)
}
const query = Object.fromEntries(pairs.map((pair) => [pair.split('=')[0], pair.slice(pair.indexOf('=') + 1)]))
const out = resolve(values.out ?? `screenshots/${route.split('/').slice(2).join('-')}.png`)
mkdirSync(dirname(out), { recursive: true })

const app = await startApp(values.port)
const phone = await openPhone(app.url, { as: values.as, height: values.full ? 3000 : 844 })
await phone.open(route, query)
await phone.page.waitForTimeout(Number(values.wait))
await phone.page.screenshot({ path: out })
await phone.close()
await app.stop()
for (const problem of phone.problems) console.error(problem)
console.log(out)
