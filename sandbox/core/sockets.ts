// Websocket endpoints. A subject is a file with a default export made by `socket`.
import type { Person } from '../world/people'
import type { World } from './world'

export interface Connection {
  world: World
  person: Person
  /** Query of the address, without the token. */
  query: Record<string, string>
  send: (frame: object) => void
  onFrame: (handler: (frame: Record<string, unknown>) => void) => void
  onClose: (handler: () => void) => void
}

export interface SocketEndpoint {
  path: string
  kind: 'content' | 'mall'
  connect: (connection: Connection) => void
}

export const socket = (path: string, kind: SocketEndpoint['kind'], connect: SocketEndpoint['connect']): SocketEndpoint => ({ path, kind, connect })
