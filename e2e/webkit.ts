// WebKit, the engine of iPhones, as Debian has it. It is driven by plain WebDriver.
import { spawn, spawnSync, type ChildProcess } from 'node:child_process'
import { once } from 'node:events'
import type { Readable } from 'node:stream'
import { freePort } from '../scripts/phone.mjs'

const exists = (command: string) => spawnSync('which', [command]).status === 0
export const hasWebkit = exists('WebKitWebDriver') && exists('Xvfb')

async function ask<Answer>(address: string, body?: object, method = body ? 'POST' : 'GET', signal?: AbortSignal) {
  const reply = await fetch(address, { method, body: body && JSON.stringify(body), signal })
  const { value } = (await reply.json()) as { value: Answer & { error?: string; message?: string } }
  if (!reply.ok) throw new Error(`${address}: ${value.error} ${value.message}`)
  return value
}

/** The address of an empty window, or nothing where the engine can't start: some containers forbid what it needs. */
async function startWebkit() {
  const limit = AbortSignal.timeout(60_000)
  // A screen of its own, that nobody sees. It finds a number for itself.
  const screen = spawn('Xvfb', ['-displayfd', '3', '-ac'], { stdio: ['ignore', 'ignore', 'ignore', 'pipe'] })
  const running: ChildProcess[] = [screen]
  const stop = () => running.forEach((one) => one.kill())
  try {
    const [number] = (await once(screen.stdio[3] as Readable, 'data', { signal: limit })) as [Buffer]
    const port = await freePort()
    const env = { ...process.env, DISPLAY: `:${String(number).trim()}` }
    running.push(spawn('WebKitWebDriver', [`--port=${port}`], { env, stdio: 'ignore' }))
    const driver = `http://127.0.0.1:${port}`
    while (!(await ask(`${driver}/status`).catch(() => limit.throwIfAborted())))
      await new Promise((resolve) => setTimeout(resolve, 100))
    const { sessionId } = await ask<{ sessionId: string }>(`${driver}/session`, { capabilities: {} }, 'POST', limit)
    const session = `${driver}/session/${sessionId}`
    await ask(`${session}/execute/sync`, { script: 'return 1', args: [] }, 'POST', limit)
    return { session, stop }
  } catch (failure) {
    console.warn(`WebKit does not start: ${failure}`)
    stop()
    return undefined
  }
}

export async function openWebkit(url: string) {
  const started = await startWebkit()
  if (!started) return undefined
  const { session, stop } = started
  await ask(`${session}/timeouts`, { script: 90_000 })
  // Wide enough for the app to show itself as a phone.
  await ask(`${session}/window/rect`, { width: 500, height: 900 })
  await ask(`${session}/url`, { url })

  const find = async (selector: string) =>
    `${session}/element/${Object.values(await ask<object>(`${session}/element`, { using: 'css selector', value: selector }))[0]}`
  return {
    /** Runs a function in the page, which knows nothing but what it is given. */
    run: <Result, Given extends unknown[]>(work: (...given: Given) => Result | Promise<Result>, ...given: Given) =>
      ask<Result>(`${session}/execute/async`, {
        script: `const given = [...arguments], done = given.pop(); Promise.resolve((${work})(...given)).then(done)`,
        args: given,
      }),
    tap: async (selector: string) => ask(`${await find(selector)}/click`, {}),
    type: async (selector: string, text: string) => ask(`${await find(selector)}/value`, { text }),
    async close() {
      await ask(session, undefined, 'DELETE', AbortSignal.timeout(10_000)).catch(() => {})
      stop()
    },
  }
}
