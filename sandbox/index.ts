// Stand-ins for every server that the app talks to, in one process. See ARCHITECTURE.md.
import { Hono } from 'hono'
import { contentKind, mallKind, server, type Operations } from './core/server'
import type { SocketEndpoint } from './core/sockets'
import { holderOf, type TokenKind } from './core/tokens'
import { createWorld, type World } from './core/world'
import './trade/history'
import './trade/sample-wallets'

/** What the files of a folder are there for. Those without a default export hold records and rules of the others. */
const defaultsOf = <Subject>(modules: Record<string, { default?: Subject }>) =>
  Object.values(modules).flatMap((module) => module.default ?? [])

const content = defaultsOf(
  import.meta.glob<{ default?: Operations }>(['./content/**/*.ts', '!**/*.test.ts'], { eager: true }),
)
const mall = defaultsOf(
  import.meta.glob<{ default?: Operations }>(['./mall/**/*.ts', '!**/*.test.ts'], { eager: true }),
)
const sites = defaultsOf(
  import.meta.glob<{ default?: (world: World) => Hono }>(['./sites/*.ts', '!**/*.test.ts'], { eager: true }),
)
const sockets = defaultsOf(
  import.meta.glob<{ default?: SocketEndpoint }>(['./sockets/*.ts', '!**/*.test.ts'], { eager: true }),
)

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

  const personOf = (token: string | undefined, kind: TokenKind) => holderOf(world, token, kind)
  return { app, world, sockets, personOf }
}
