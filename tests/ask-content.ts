// Speaks with the sandbox's content server as one of its people, past the app.
import { beforeEach } from 'vitest'
import { createSandbox, type Sandbox } from '#sandbox/index'
import { createToken } from '#sandbox/core/tokens'
import type { Person } from '#sandbox/world/people'

/** Another one for each test of a file. */
export function freshSandbox() {
  const sandbox = {} as Sandbox
  beforeEach(() => void Object.assign(sandbox, createSandbox()))
  return sandbox
}

export const askContent =
  (sandbox: Sandbox) =>
  async <Data>(who: Person, operation: string, data: Record<string, unknown> = {}) => {
    const [method, path] = operation.split(' ') as [string, string]
    const headers = {
      Authorization: `Bearer ${createToken(sandbox.world, who.user_code, 'content').token}`,
      'Content-Type': 'application/json',
    }
    const reply = await sandbox.app.request(
      method === 'GET'
        ? `/sandbox/content/api/${path}?${new URLSearchParams(data as Record<string, string>)}`
        : `/sandbox/content/api/${path}`,
      { method, headers, body: method === 'GET' ? undefined : JSON.stringify(data) },
    )
    return (await reply.json()) as { code: number; message: string; data: Data }
  }
