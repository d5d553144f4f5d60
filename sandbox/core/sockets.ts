// Websocket endpoints. A subject is a file with a default export made by `socket`.
import type { Person } from '../world/people'
import { logCall } from './controls'
import { written } from './dialects'
import { slice, type World } from './world'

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

interface Open {
  path: string
  user_code: string
  heard: number
  send: Connection['send']
}
const connections = slice(() => new Set<Open>())

/** A connection without a sign of life for so long counts as dead. */
const silenceMs = 120_000

export const socket = (
  path: string,
  kind: SocketEndpoint['kind'],
  connect: SocketEndpoint['connect'],
): SocketEndpoint => ({
  path,
  kind,
  connect(connection) {
    const { world, person, onFrame, onClose } = connection
    const send: Connection['send'] = (frame) => connection.send(written(world, frame, path) as object)
    const open = { path, user_code: person.user_code, heard: world.now(), send }
    connections(world).add(open)
    onFrame((frame) => {
      // Whoever only listens is to hear what has happened by now.
      world.catchUp()
      open.heard = world.now()
      logCall(world, { operation: `SOCKET ${path}`, data: frame })
    })
    onClose(() => connections(world).delete(open))
    connect({ ...connection, send })
  },
})

/** Sends a frame to every page that these people have open. */
export function push(world: World, path: string, people: Iterable<string>, frame: object) {
  const wanted = new Set(people)
  for (const open of connections(world)) {
    if (open.path === path && wanted.has(open.user_code) && world.now() - open.heard < silenceMs) open.send(frame)
  }
}
