// Serves the sandbox from Vite's own server, so that one command runs the app with everything it needs.
import type { IncomingMessage, Server, ServerResponse } from 'node:http'
import type { Duplex } from 'node:stream'
import { getRequestListener } from '@hono/node-server'
import { createServer, defaultAllowedOrigins, type Plugin, type ViteDevServer } from 'vite'
import { WebSocketServer } from 'ws'
import type { Sandbox } from '../sandbox/index.ts'
import { attach } from './sandbox-sockets.ts'

/** Loads the sandbox anew when one of its files has changed, or when asked to; its state starts afresh then. */
function loader(vite: ViteDevServer) {
  // Its subjects make themselves known to each other while they load, so none is loaded anew without the others.
  vite.watcher.on('change', (file) => {
    if (file.includes('/sandbox/')) vite.environments.ssr.moduleGraph.invalidateAll()
  })
  let made: { create: () => Sandbox; sandbox: Sandbox } | undefined
  return async (anew = false) => {
    const { createSandbox } = (await vite.ssrLoadModule('/sandbox/index.ts')) as { createSandbox: () => Sandbox }
    if (anew || made?.create !== createSandbox) made = { create: createSandbox, sandbox: createSandbox() }
    return made.sandbox
  }
}

function serve(load: (anew?: boolean) => Promise<Sandbox>, server: Server | null | undefined) {
  const sockets = new WebSocketServer({ noServer: true })
  server?.on('upgrade', async (request: IncomingMessage, socket: Duplex, head: Buffer) => {
    if (!request.url?.startsWith('/sandbox/socket/')) return
    const sandbox = await load()
    sockets.handleUpgrade(request, socket, head, (client) => attach(sandbox, client, request.url!))
  })
  const listener = getRequestListener(async (request) =>
    (await load(request.url.endsWith('/sandbox/control/anew'))).app.fetch(request),
  )
  return (request: IncomingMessage, response: ServerResponse, next: () => void) => {
    if (request.url?.startsWith('/sandbox/')) void listener(request, response)
    else next()
  }
}

export function sandbox(): Plugin {
  // The servers' days are China's, whatever clock this machine has. Tests take it over as well.
  process.env.TZ = 'Asia/Shanghai'
  return {
    name: 'sandbox',
    // By itself Vite answers the app on Android phones, but not on iPhones.
    config: () => ({ server: { cors: { origin: [defaultAllowedOrigins, 'capacitor://localhost'] } } }),
    configureServer(vite) {
      vite.middlewares.use(serve(loader(vite), vite.httpServer as Server))
    },
    async configurePreviewServer(preview) {
      // The built app is served without Vite's module loader, so one runs beside it.
      const vite = await createServer({
        server: { middlewareMode: true, hmr: false, ws: false, watch: null },
        appType: 'custom',
        optimizeDeps: { noDiscovery: true },
      })
      preview.middlewares.use(serve(loader(vite), preview.httpServer as Server))
    },
  }
}
