// What sets a built app apart from the one in development, above all a production build (VITE_APP_ENV=prod): it talks to the servers
// that its environment names, and has no stand-in for them.
import type { Plugin } from 'vite'
import app from '../package.json' with { type: 'json' }
import { standIns, type Setting } from '../src/app/stand-ins.ts'

type Env = Record<string, string | undefined>

/** What the phone projects have to say of WeChat. It is left out of builds that don't name our app there. */
const wechatOf = ({ VITE_WECHAT_APP_ID: app, VITE_WECHAT_LINK: link }: Env) => (app ? { app, link } : undefined)

/** Settings that a production build can't do with, and why. */
export function faults(env: Env) {
  const wechat = wechatOf(env)
  const missing = Object.entries(standIns('https://sandbox')).flatMap(([name, standIn]) => {
    const value = env[name as Setting]
    if (!value) return `${name} is missing`
    const scheme = /^(?:https|wss):\/\//.exec(standIn)?.[0]
    return scheme && !(value.startsWith(scheme) && value.length > scheme.length)
      ? `${name} has to begin with ${scheme}`
      : []
  })
  return wechat && !wechat.link?.startsWith('https://')
    ? [...missing, 'VITE_WECHAT_LINK has to begin with https://']
    : missing
}

/** Pictures, videos and pages come from anywhere, code only from the app itself. */
const policy = [
  `default-src 'self'`,
  `style-src 'self' 'unsafe-inline'`,
  'img-src * data: blob:',
  'media-src * data: blob:',
  'connect-src * data: blob:',
  `font-src 'self' data:`,
  'frame-src http: https:',
  `object-src 'none'`,
  `base-uri 'none'`,
  `form-action 'none'`,
].join('; ')

export function realBuild(): Plugin {
  let env: Env = {}
  const isProduction = () => env.VITE_APP_ENV === 'prod'
  return {
    name: 'real-build',
    apply: 'build',
    configResolved(config) {
      env = config.env
      const found = isProduction() ? faults(env) : []
      if (found.length)
        throw new Error(`This can't be a production build:\n${found.map((fault) => `  ${fault}`).join('\n')}`)
    },
    load(id) {
      if (isProduction() && id.endsWith('/src/app/stand-ins.ts'))
        return "export const standIns = () => ({}), smsInbox = () => ''"
    },
    transformIndexHtml: () => [
      { tag: 'meta', attrs: { 'http-equiv': 'Content-Security-Policy', content: policy }, injectTo: 'head-prepend' },
    ],
    /** For those who pack the app, see `phones.mjs` and `capacitor.config.ts`. */
    generateBundle() {
      const { VITE_BASE_URL: server, VITE_PACKAGE_KEY: packageKey } = {
        ...standIns(env.VITE_ORIGIN ?? 'http://localhost'),
        ...env,
      }
      this.emitFile({
        type: 'asset',
        fileName: 'build.json',
        source: JSON.stringify({
          kind: isProduction() ? 'production' : 'development',
          version: env.VITE_APP_VERSION ?? app.version,
          server,
          packageKey,
          wechat: wechatOf(env),
        }),
      })
    },
  }
}
