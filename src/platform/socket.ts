// A websocket over which both sides send JSON. It is its owner's alone and isn't opened again by itself: whoever wants that listens
// to `lost`.

interface SocketOptions<Received> {
  /** Sent every so often; without it servers take the connection for dead. */
  heartbeat: { frame: object; ms: number }
  received: (frame: Received) => void
  opened?: () => void
  /** The server or the network has ended it, or it never came about. */
  lost?: () => void
}

function parse<Frame>(text: string) {
  try {
    return JSON.parse(text) as Frame
  } catch {
    return undefined
  }
}

export function openSocket<Received, Sent extends object>(
  url: string,
  { heartbeat, received, opened, lost }: SocketOptions<Received>,
) {
  const socket = new WebSocket(url)
  let beat: ReturnType<typeof setInterval> | undefined

  /** False when there is no connection, and the frame has gone nowhere. For minutes a socket doesn't notice that the phone has no network. */
  function send(frame: object) {
    if (socket.readyState !== WebSocket.OPEN || !navigator.onLine) return false
    socket.send(JSON.stringify(frame))
    return true
  }

  socket.onopen = () => {
    beat = setInterval(send, heartbeat.ms, heartbeat.frame)
    opened?.()
  }
  socket.onmessage = ({ data }) => {
    const frame = parse<Received>(data)
    if (frame) received(frame)
  }
  socket.onclose = () => {
    clearInterval(beat)
    lost?.()
  }

  return {
    send: send as (frame: Sent) => boolean,
    /** The farewell still reaches the server. Nothing is received afterwards. */
    close(farewell?: Sent) {
      if (farewell) send(farewell)
      clearInterval(beat)
      socket.onopen = socket.onmessage = socket.onclose = null
      socket.close()
    },
  }
}
