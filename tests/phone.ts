// A phone for the app to run on: the far side of Capacitor's bridge. It writes down what the app asks of the plugins, answers as they do
// (`phone-plugins.ts`), and lets something happen to them. Import it before anything of the app, which looks once what it runs on.
import { beforeEach, expect, vi } from 'vitest'
import { system } from '@/platform/device/system'
import { files, plugins, renewPhone, returns, user, type Answer, type Options } from './phone-plugins'

vi.hoisted(() =>
  Object.assign(globalThis, {
    androidBridge: {},
    Capacitor: { isNativePlatform: () => true, getPlatform: () => 'android', convertFileSrc: (path: string) => path },
  }),
)

type Plugins = typeof plugins
type Call = { [Plugin in keyof Plugins]: `${Plugin}.${string & keyof Plugins[Plugin]}` }[keyof Plugins]

const answers = new Map<string, Answer>()
let calls: { call: Call; options: Options }[] = []
const listeners = new Map<string, { event: string; tell: (detail: unknown) => void }>()

/** What crosses the bridge is JSON. */
const cross = (value: unknown): never =>
  value === undefined ? (undefined as never) : (JSON.parse(JSON.stringify(value)) as never)

async function ask(plugin: string, method: string, options: Options = {}) {
  const call = `${plugin}.${method}` as Call
  calls.push({ call, options: cross(options) })
  return cross(await answers.get(call)!(options))
}

let count = 0
function listen(
  plugin: string,
  method: string,
  { eventName, callbackId }: Record<string, string>,
  tell: (detail: unknown) => void,
) {
  if (method === 'removeListener') return void listeners.delete(callbackId!)
  const id = String(++count)
  listeners.set(id, { event: `${plugin}.${eventName}`, tell })
  return Promise.resolve(id)
}

Object.assign((globalThis as unknown as { Capacitor: object }).Capacitor, {
  PluginHeaders: Object.entries(plugins).map(([name, methods]) => ({
    name,
    methods: [
      ...Object.keys(methods).map((method) => ({ name: method, rtype: 'promise' })),
      { name: 'addListener', rtype: 'callback' },
      { name: 'removeListener' },
    ],
  })),
  nativePromise: ask,
  nativeCallback: listen,
})

beforeEach(() => {
  renewPhone()
  calls = []
  for (const [plugin, methods] of Object.entries(plugins)) {
    for (const [method, answer] of Object.entries(methods)) answers.set(`${plugin}.${method}`, answer)
  }
})

/** By `dialog` only a window of the system lies above the app. */
type Cover = 'app' | 'dialog'

function cover(hidden: boolean, how: Cover) {
  if (!hidden) for (const resolve of returns.splice(0)) resolve()
  if (how === 'app') {
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(hidden ? 'hidden' : 'visible')
    document.dispatchEvent(new Event('visibilitychange'))
  }
  const isIphone = system.name === 'ios'
  if (how === 'app' || !isIphone) phone.happen(hidden ? 'App.pause' : 'App.resume')
  if (how === 'app' || isIphone || !hidden) phone.happen('App.appStateChange', { isActive: !hidden })
}

export const phone = {
  user,
  files,
  /** Until the end of the test. It may reject, as plugins do. */
  answer: (call: Call, answer: Answer) => void answers.set(call, answer),
  /** The options of each such call so far. */
  asked: (call: Call) => calls.filter((one) => one.call === call).map(({ options }) => options),
  waitForCall: (call: Call) =>
    vi.waitFor(() => {
      const options = phone.asked(call).at(-1)
      if (!options) throw new Error(`the app has not asked for ${call}`)
      return options
    }),
  /** An event of a plugin, such as `InAppBrowser.pageLoadError`. */
  happen(event: string, detail: object = {}) {
    for (const listener of [...listeners.values()]) if (listener.event === event) listener.tell(cross(detail))
  },
  /** The user goes to another app. Resolves when this one has noticed. */
  async leave(how: Cover = 'app') {
    const { onBackground } = await import('@/platform/foreground')
    const noticed = vi.fn()
    const stop = onBackground(noticed)
    cover(true, how)
    if (how === 'app') await vi.waitFor(() => expect(noticed).toHaveBeenCalled())
    stop()
  },
  comeBack: (how: Cover = 'app') => cover(false, how),
}
