// The far side of Capacitor's bridge, for page tests (`phone.ts`) and for the built app (`e2e/native-phone.ts`): it writes down what the
// app asks of the plugins, answers as they do (`phone-plugins.ts`), and lets something happen to them.
import { vi } from 'vitest'
import { files, plugins, renewPhone, returns, user, type Answer, type Options, type System } from './phone-plugins'

type Plugins = typeof plugins
export type Call = { [Plugin in keyof Plugins]: `${Plugin}.${string & keyof Plugins[Plugin]}` }[keyof Plugins]

const answers = new Map<string, Answer>()
const calls: { call: Call; options: Options }[] = []
const listeners = new Map<string, { event: string; tell: (detail: unknown) => void }>()
/** What has happened before anybody listened. The plugins keep what opens the app. */
let early: { event: string; detail: object }[] = []
const isKept = (event: string) => /\.(appUrlOpen|\w+ActionPerformed)$/.test(event)

/** What crosses the bridge is JSON. */
const cross = (value: unknown): never =>
  value === undefined ? (undefined as never) : (JSON.parse(JSON.stringify(value)) as never)

let system: System

/** By `dialog` only a window of the system lies above the app. */
export type Cover = 'app' | 'dialog'

export const bridge = {
  renew(on: System) {
    system = on
    renewPhone(on)
    calls.length = 0
    answers.clear()
    for (const [plugin, methods] of Object.entries(plugins)) {
      for (const [method, answer] of Object.entries(methods)) answers.set(`${plugin}.${method}`, answer)
    }
    early = []
  },
  async ask(plugin: string, method: string, options: Options = {}) {
    const call = `${plugin}.${method}` as Call
    calls.push({ call, options: cross(options) })
    const answer = answers.get(call)
    if (!answer) throw new Error(`nobody answers ${call}`)
    return cross(await answer(options))
  },
  listen(id: string, event: string, tell: (detail: unknown) => void) {
    listeners.set(id, { event, tell })
    for (const one of early) if (one.event === event) tell(cross(one.detail))
    early = early.filter((one) => one.event !== event)
  },
  forget: (id: string) => void listeners.delete(id),
  /** With the page goes whoever has listened in it. */
  forgetAll: () => listeners.clear(),
  /** What the app hears when it is covered, and when it isn't any more. */
  cover(hidden: boolean, how: Cover) {
    if (!hidden) for (const resolve of returns.splice(0)) resolve()
    const isIphone = system.name === 'ios'
    if (how === 'app' || !isIphone) happen(hidden ? 'App.pause' : 'App.resume')
    if (how === 'app' || isIphone || !hidden) happen('App.appStateChange', { isActive: !hidden })
  },
}

function happen(event: string, detail: object = {}) {
  const listening = [...listeners.values()].filter((listener) => listener.event === event)
  if (!listening.length && isKept(event)) early.push({ event, detail })
  for (const { tell } of listening) tell(cross(detail))
}

const asked = (call: Call) => calls.filter((one) => one.call === call).map(({ options }) => options)

/** What a test sees and does. */
export const controls = {
  user,
  files,
  /** Until the end of the test. It may reject, as plugins do. */
  answer: (call: Call, answer: Answer) => void answers.set(call, answer),
  /** The options of each such call so far. */
  asked,
  waitForCall: (call: Call) =>
    vi.waitFor(
      () => {
        const options = asked(call).at(-1)
        if (!options) throw new Error(`the app has not asked for ${call}`)
        return options
      },
      { timeout: 30_000 },
    ),
  /** An event of a plugin, such as `InAppBrowser.pageLoadError`. */
  happen,
}
