// The built app as the phone projects run it: with Capacitor's own bridge, and behind that the plugins as `tests/phone-plugins.ts` plays
// them. Whoever adds a plugin adds its answers there; what it offers to the app is read here from its source.
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { getMimeType } from 'hono/utils/mime'
import type { Locator, Page } from 'playwright-core'
import { bridge, controls, type Cover } from '../tests/phone-bridge'
import { plugins, type Options, type System } from '../tests/phone-plugins'
import { takePhone } from './app'

/** Where Capacitor's own part lies, and how a plugin tells its name and its methods: in Java or Kotlin, and in Swift. */
const shells = {
  android: {
    own: '@capacitor/android/capacitor/src/main',
    name: /@CapacitorPlugin\b(?:\(\s*name = "(\w+)")?[^]*?class (\w+)/,
    method: /@PluginMethod\b[^]*?(?:void|fun) (\w+)\(/g,
  },
  ios: {
    own: '@capacitor/ios/Capacitor/Capacitor',
    name: /jsName = "(\w+)"/,
    method: /\(name: "(\w+)", returnType/g,
  },
}

/** By these the app knows what it can call. */
function pluginHeaders(system: System['name']): Header[] {
  const { own, name, method } = shells[system]
  const { dependencies } = JSON.parse(readFileSync('package.json', 'utf8')) as { dependencies: object }
  return [own, ...Object.keys(dependencies).map((plugin) => `${plugin}/${system}`)]
    .map((folder) => `node_modules/${folder}`)
    .filter(existsSync)
    .flatMap((folder) => readdirSync(folder, { recursive: true }).map((file) => `${folder}/${String(file)}`))
    .filter((file) => /\.(?:java|kt|swift)$/.test(file))
    .flatMap((file) => {
      const source = readFileSync(file, 'utf8')
      const found = name.exec(source)
      if (!found) return []
      const offered = [...source.matchAll(method)].map(([, one]) => one!)
      const answering = [...offered, 'checkPermissions', 'requestPermissions'].map((one) => ({
        name: one,
        rtype: 'promise',
      }))
      return {
        name: found[1] ?? found[2]!,
        methods: [{ name: 'addListener' }, { name: 'removeListener' }, ...answering],
      }
    })
}

declare global {
  interface Window {
    Capacitor: { fromNative: (answer: object) => void }
    toPhone: (message: string) => Promise<object | undefined>
  }
}

interface Header {
  name: string
  methods: { name: string; rtype?: string }[]
}

/** Runs in the page, before Capacitor's own script. */
function openBridge(system: System['name'], PluginHeaders: Header[]) {
  async function postMessage(message: unknown) {
    const answer = await window.toPhone(typeof message === 'string' ? message : JSON.stringify(message))
    if (answer) window.Capacitor.fromNative(answer)
  }
  // Capacitor refuses what the plugin doesn't have on this system, and the app may take that in silence.
  for (const { name, methods } of PluginHeaders) {
    const find = (isWanted: (method: { name: string }) => boolean) =>
      methods.filter(isWanted)[0] ?? console.error(`${name} lacks a method on ${system}`)
    Object.assign(methods, { find })
  }
  Object.assign(window, {
    Capacitor: { Plugins: {}, PluginHeaders },
    WEBVIEW_SERVER_URL: location.origin,
    ...(system === 'android' && { androidBridge: { postMessage } }),
    ...(system === 'ios' && { webkit: { messageHandlers: { bridge: { postMessage } } } }),
  })
}

const isOwnFile = /\/assets\//
const fileOf = (address: string) => `${process.env.BUILD_DIR ?? 'dist'}${new URL(address).pathname}`

interface Message {
  callbackId: string
  pluginId?: string
  methodName: string
  options: Options
}

/** A new one, whose system has asked its user nothing yet. One at a time. */
export async function openNativePhone(name: System['name']) {
  const { user, files, answer, happen } = controls
  let page!: Page

  async function hear(text: string) {
    const { callbackId, pluginId, methodName, options } = JSON.parse(text) as Message
    // An iPhone also hears what the page writes into its console.
    if (!pluginId || pluginId === 'Console') return undefined
    if (methodName === 'removeListener') return bridge.forget(String(options.callbackId))
    if (methodName === 'addListener')
      return bridge.listen(callbackId, `${pluginId}.${String(options.eventName)}`, (data) => {
        const event = { callbackId, success: true, data, save: true }
        // Nobody hears it in a page that has gone.
        page.evaluate((told) => window.Capacitor.fromNative(told), event).catch(() => {})
      })
    try {
      return { callbackId, success: true, data: await bridge.ask(pluginId, methodName, options) }
    } catch (error) {
      const { message, code } = error as Error & { code?: string }
      // So it becomes one of the page's problems.
      if (message.startsWith('nobody answers')) throw error
      return { callbackId, success: false, error: { message, code } }
    }
  }

  async function prepare(opened: Page) {
    page = opened
    await page.exposeFunction('toPhone', hear)
    const script = readFileSync(`node_modules/${shells[name].own}/assets/native-bridge.js`, 'utf8')
    const headers = JSON.stringify(pluginHeaders(name))
    await page.addInitScript(`if (self === top) { (${String(openBridge)})('${name}', ${headers});\n${script} }`)
    await page.route(/\/_capacitor_(?:file|content)_\//, (route) => {
      const path = decodeURI(new URL(route.request().url()).pathname)
      const file = files.get(path.replace('/_capacitor_file_', 'file://').replace('/_capacitor_content_', 'content:/'))
      return file === undefined
        ? route.fulfill({ status: 404 })
        : route.fulfill({ body: Buffer.from(file, 'base64'), contentType: getMimeType(path) })
    })
  }

  /** Builds with the sandbox don't name our app at WeChat. */
  const addWechat = () =>
    page.evaluate(() =>
      Object.assign(window.quvaro!.settings, { wechatAppId: 'wx0', wechatLink: 'https://our.example/' }),
    )

  bridge.renew({ name })
  for (const permission of Object.keys(user.allowed)) Object.assign(user.allowed, { [permission]: 'prompt' })
  answer('CapacitorHttp.request', async ({ url: to, method, headers, data }) => {
    const body = data ? JSON.stringify(data) : undefined
    const reply = await fetch(String(to), { method: method as string, headers: headers as HeadersInit, body })
    return { status: reply.status, data: await reply.text() }
  })
  answer('Filesystem.downloadFile', async (file) => {
    const reply = await fetch(String(file.url))
    if (!reply.ok) throw new Error(`HTTP ${reply.status}`)
    return plugins.Filesystem.writeFile({ ...file, data: Buffer.from(await reply.arrayBuffer()).toString('base64') })
  })
  answer('PushNotifications.register', () => happen('PushNotifications.registration', { value: 'this phone' }))

  const phone = await takePhone({ touch: true, prepare })
  await addWechat()

  const finger = await phone.context.newCDPSession(page)
  /** Each half a second after the one before: after a quick swipe Chromium takes the next tap for its end. */
  let time = 0
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: (time += 0.5) })

  async function cover(visibility: 'hidden' | 'visible', how: Cover) {
    if (how === 'app')
      await page.evaluate((value) => {
        Object.defineProperty(document, 'visibilityState', { configurable: true, value })
        document.dispatchEvent(new Event('visibilitychange'))
      }, visibility)
    bridge.cover(visibility === 'hidden', how)
  }

  return {
    ...phone,
    ...controls,
    /** Android's key, or an iPhone's swipe from the left edge. */
    async back() {
      if (name === 'android') return happen('App.backButton')
      // A sheet on its way out still lies above the page.
      await page.waitForFunction(() => document.elementFromPoint(5, 400)?.closest('.page.on-top'))
      await touch('touchStart', { x: 5, y: 400 })
      for (const x of [60, 200, 300]) await touch('touchMove', { x, y: 400 })
      await touch('touchEnd')
    },
    async pressLong(element: Locator) {
      const { x, y, width, height } = (await element.boundingBox())!
      await touch('touchStart', { x: x + width / 2, y: y + height / 2 })
      await page.waitForTimeout(700)
      await touch('touchEnd')
    },
    /** The user goes to another app, or has a window of the system above this one. */
    leave: (how: Cover = 'app') => cover('hidden', how),
    comeBack: (how: Cover = 'app') => cover('visible', how),
    async setOffline(offline: boolean) {
      const connectionType = offline ? 'none' : 'wifi'
      answer('Network.getStatus', () => ({ connected: !offline, connectionType }))
      // The app's own files lie on the phone.
      if (offline) await page.route(isOwnFile, (route) => route.fulfill({ path: fileOf(route.request().url()) }))
      await phone.context.setOffline(offline)
      if (!offline) await page.unroute(isOwnFile)
    },
    /** The system has ended the app, and its user opens it again, perhaps by a notification or a link. */
    async restart(by?: () => void) {
      bridge.forgetAll()
      by?.()
      await page.reload()
      await page.waitForFunction(() => window.quvaro)
      await addWechat()
    },
  }
}
