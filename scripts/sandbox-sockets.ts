// Joins a websocket of the outer server with its endpoint in the sandbox.
import type { WebSocket } from 'ws'
import type { Sandbox } from '../sandbox'

export function attach({ world, sockets, personOf }: Sandbox, client: WebSocket, address: string) {
  const url = new URL(address, 'http://localhost')
  const { token, ...query } = Object.fromEntries(url.searchParams)
  const endpoint = sockets.find(({ path }) => url.pathname === `/sandbox/socket/${path}`)
  const person = endpoint && personOf(token, endpoint.kind)
  if (!endpoint || !person) return client.close(4001, 'no session')
  endpoint.connect({
    world,
    person,
    query,
    send: (frame) => client.readyState === client.OPEN && client.send(JSON.stringify(frame)),
    onFrame: (handler) =>
      client.on('message', (text) => {
        try {
          handler(JSON.parse(String(text)))
        } catch (error) {
          console.warn('sandbox: a frame that cannot be read', error)
        }
      }),
    onClose: (handler) => client.on('close', handler),
  })
}
