// WebKit, the engine of iPhones, as Debian has it. It is driven by plain WebDriver.
import { spawn, spawnSync } from 'node:child_process'
import { once } from 'node:events'
import type { Readable } from 'node:stream'
import { freePort } from '../scripts/phone.mjs'

const exists = (command: string) => spawnSync('which', [command]).status === 0
export const hasWebkit = exists('WebKitWebDriver') && exists('Xvfb')

/** A screen of its own, that nobody sees. It finds a number for itself. */
async function startScreen() {
  const screen = spawn('Xvfb', ['-displayfd', '3', '-ac'], { stdio: ['ignore', 'ignore', 'ignore', 'pipe'] })
  const [number] = (await once(screen.stdio[3] as Readable, 'data')) as [Buffer]
  return { display: `:${String(number).trim()}`, stop: () => screen.kill() }
}

export async function openWebkit(url: string) {
  const screen = await startScreen()
  const port = await freePort()
  const driver = spawn('WebKitWebDriver', [`--port=${port}`], {
    env: { ...process.env, DISPLAY: screen.display },
    stdio: 'ignore',
  })
  async function ask<Answer>(path: string, body?: object, method = body ? 'POST' : 'GET'): Promise<Answer> {
    const reply = await fetch(`http://127.0.0.1:${port}/${path}`, { method, body: body && JSON.stringify(body) })
    const { value } = (await reply.json()) as { value: Answer & { error?: string; message?: string } }
    if (!reply.ok) throw new Error(`${path}: ${value.error} ${value.message}`)
    return value
  }
  while (!(await ask('status').catch(() => false))) await new Promise((resolve) => setTimeout(resolve, 100))
  const session = `session/${(await ask<{ sessionId: string }>('session', { capabilities: {} })).sessionId}`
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
      await ask(session, undefined, 'DELETE')
      driver.kill()
      screen.stop()
    },
  }
}
