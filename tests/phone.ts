// A phone for the app to run on in page tests, Android or, by `system.name`, an iPhone. Import it before anything of the app, which looks
// once what it runs on.
import { beforeEach, expect, vi } from 'vitest'
import { system } from '@/platform/device/system'
import { bridge, controls, type Cover } from './phone-bridge'
import { plugins } from './phone-plugins'

vi.hoisted(() =>
  Object.assign(globalThis, {
    androidBridge: {},
    Capacitor: { isNativePlatform: () => true, getPlatform: () => 'android', convertFileSrc: (path: string) => path },
  }),
)

let count = 0
function listen(
  plugin: string,
  method: string,
  { eventName, callbackId }: Record<string, string>,
  tell: (detail: unknown) => void,
) {
  if (method === 'removeListener') return bridge.forget(callbackId!)
  const id = String(++count)
  bridge.listen(id, `${plugin}.${eventName}`, tell)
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
  nativePromise: bridge.ask,
  nativeCallback: listen,
})

beforeEach(() => {
  system.name = 'android'
  bridge.renew(system)
})

function cover(hidden: boolean, how: Cover) {
  if (how === 'app') {
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(hidden ? 'hidden' : 'visible')
    document.dispatchEvent(new Event('visibilitychange'))
  }
  bridge.cover(hidden, how)
}

export const phone = {
  ...controls,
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
