// Stand-ins for every server that the app talks to, in one process. See ARCHITECTURE.md.
import { Hono } from 'hono'
import { captchaAnswer } from './content/captcha'
import { follows } from './content/follows'
import { posts } from './content/posts/record'
import { callLog, disturbNext } from './core/controls'
import { contentKind, mallKind, server, type Operations } from './core/server'
import type { SocketEndpoint } from './core/sockets'
import { readToken } from './core/tokens'
import { createWorld, type World } from './core/world'
import './trade/history'
import { accounts, personBy } from './world/people'

/** What the files of a folder are there for. Those without a default export hold records and rules of the others. */
const defaultsOf = <Subject>(modules: Record<string, { default?: Subject }>) => Object.values(modules).flatMap((module) => module.default ?? [])

const content = defaultsOf(import.meta.glob<{ default?: Operations }>(['./content/**/*.ts', '!**/*.test.ts'], { eager: true }))
const mall = defaultsOf(import.meta.glob<{ default?: Operations }>(['./mall/**/*.ts', '!**/*.test.ts'], { eager: true }))
const sites = defaultsOf(import.meta.glob<{ default?: (world: World) => Hono }>(['./sites/*.ts', '!**/*.test.ts'], { eager: true }))
const sockets = defaultsOf(import.meta.glob<{ default?: SocketEndpoint }>(['./sockets/*.ts', '!**/*.test.ts'], { eager: true }))

export type Sandbox = ReturnType<typeof createSandbox>

export function createSandbox() {
  const world = createWorld()
  const app = new Hono().basePath('/sandbox')
  app.use(async (http, next) => {
    world.catchUp()
    await next()
    // Pictures are drawn on a canvas by pages that may come from another origin.
    http.res.headers.set('Access-Control-Allow-Origin', '*')
    http.res.headers.set('Access-Control-Allow-Headers', '*')
  })
  app.options('*', (http) => http.body(null, 204))

  app.route('/content/api', server(world, contentKind, content))
  app.route('/mall/api', server(world, mallKind, mall))
  // Everything that is no server of operations: pictures, cashier, inbox … Each serves paths of its own.
  for (const site of sites) app.route('/', site(world))

  app.get('/control/log', (http) => http.json(callLog(world)))
  app.post('/control/disturb', async (http) => {
    const { operation, ...disturbance } = await http.req.json()
    disturbNext(world, operation, disturbance)
    return http.json({})
  })
  /** Where the piece of the captcha belongs, of the newest one unless a token is given. */
  app.get('/control/captcha', (http) => http.json(captchaAnswer(world, http.req.query('token')) ?? []))
  /** Many new people who follow the buyer, for measuring long lists. */
  app.post('/control/crowd', async (http) => {
    const { count } = await http.req.json()
    const people = accounts(world)
    const model = people.at(-1)!
    for (let n = 0; n < count; n++) {
      const id = people.length + 1
      people.push({ ...model, id, user_code: `crowd-${id}`, mall_uid: 90_000 + id, mobile: `139${String(id).padStart(8, '0')}` })
      follows(world).push({ follower: `crowd-${id}`, followed: people[0]!.user_code })
    }
    return http.json({})
  })
  /** Many new posts, for the same. */
  app.post('/control/posts', async (http) => {
    const { count } = await http.req.json()
    const all = posts(world)
    const samples = all.filter(({ lesson, fault, reviewed }) => !lesson && !fault && !reviewed)
    for (let n = 0; n < count; n++) all.push({ ...samples[n % samples.length]!, id: 100_000 + n })
    return http.json({})
  })
  app.post('/control/advance', async (http) => {
    world.advance((await http.req.json()).ms)
    return http.json({})
  })
  const personOf = (token: string | undefined, kind: 'content' | 'mall') => {
    const read = readToken(world, token, kind)
    return read && !read.expired ? personBy(world, 'user_code', read.sub) : undefined
  }
  return { app, world, sockets, personOf }
}
