// A picture of any page, as a phone shows it:
//
//     npm run picture -- packages/pexi/views/pages/mine/follow-list id=3 --as merchant --out follow.png
//
// Without a query it shows the page's sample (e2e/sample-queries.ts). A value may be the name of something that a ready account
// has, such as "order received": `/sandbox/control/own` lists them.
//
// --as buyer | merchant | newcomer | salesman | merchant2 | guest (default buyer, or whose page it is),
// --full the whole length, --wait MS, --port of a running dev server.
import { mkdirSync } from 'node:fs'
import { dirname, resolve } from 'node:path'
import { parseArgs } from 'node:util'
import { runnerImport } from 'vite'
import { openPhone, startApp } from './phone.mjs'

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    as: { type: 'string' },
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
const { samples } = (await runnerImport('./e2e/sample-queries.ts')).module
const sample = samples[route] ?? {}
const given = pairs.map((pair) => [pair.slice(0, pair.indexOf('=')), pair.slice(pair.indexOf('=') + 1)])
const out = resolve(values.out ?? `screenshots/${route.split('/').slice(2).join('-')}.png`)
mkdirSync(dirname(out), { recursive: true })

const app = await startApp(values.port, { cache: 'picture' })
const own = await (await fetch(`${app.url}/sandbox/control/own`)).json()
const named = (query) => Object.fromEntries(query.map(([key, value]) => [key, own[value] ?? value]))
const phone = await openPhone(app.url, { as: values.as ?? sample.as ?? 'buyer', height: values.full ? 3000 : 844 })
if (sample.after) await phone.open(sample.after, samples[sample.after]?.query)
await phone.open(route, named(given.length ? given : Object.entries(sample.query ?? {})))
await phone.page.waitForTimeout(Number(values.wait))
const shown = await phone.page.locator('.page.on-top').getAttribute('data-route')
await phone.page.screenshot({ path: out })
await phone.close()
await app.stop()
for (const problem of phone.problems) console.error(problem)
console.log(out)
if (shown !== route) {
  console.error(
    `It shows ${shown}: the page asked for was left. ${sample.skip ? `It ${sample.skip}.` : 'Does it need another query or --as?'}`,
  )
  process.exitCode = 1
}
