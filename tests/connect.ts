// Joins the app of a test with its sandbox, without a network: requests, uploads and websockets.
import { EventEmitter } from 'node:events'
import { vi } from 'vitest'
import type { Sandbox } from '#sandbox/index'
import { attach } from '../scripts/sandbox-sockets'

export function connect(sandbox: Sandbox) {
  const send = async (address: string, init?: RequestInit) => {
    const { pathname, search } = new URL(address, location.origin)
    return sandbox.app.request(pathname + search, init)
  }
  vi.stubGlobal('fetch', send)

  vi.stubGlobal(
    'XMLHttpRequest',
    class {
      upload: { onprogress?: (event: { loaded: number; total: number }) => void } = {}
      onload?: () => void
      onerror?: () => void
      status = 0
      responseText = ''
      private address = ''
      private readonly headers: Record<string, string> = {}

      open(_method: 'POST', address: string) {
        this.address = address
      }
      setRequestHeader(name: string, value: string) {
        this.headers[name] = value
      }
      async send(body: FormData) {
        try {
          const reply = await send(this.address, { method: 'POST', headers: this.headers, body })
          this.status = reply.status
          this.responseText = await reply.text()
        } catch {
          return this.onerror?.()
        }
        this.upload.onprogress?.({ loaded: 1, total: 1 })
        this.onload?.()
      }
    },
  )

  vi.stubGlobal(
    'WebSocket',
    class {
      static readonly OPEN = 1
      readyState = 0
      onopen?: () => void
      onmessage?: (event: { data: string }) => void
      onclose?: () => void
      private readonly server = Object.assign(new EventEmitter(), {
        OPEN: 1,
        readyState: 1,
        send: (data: string) => {
          setTimeout(() => this.onmessage?.({ data }))
        },
        close: () => this.close(),
      })

      constructor(address: string) {
        setTimeout(() => {
          this.readyState = 1
          attach(sandbox, this.server as never, address)
          this.onopen?.()
        })
      }

      send(data: string) {
        this.server.emit('message', data)
      }
      close() {
        this.readyState = 3
        this.server.emit('close')
        this.onclose?.()
      }
    },
  )
}
