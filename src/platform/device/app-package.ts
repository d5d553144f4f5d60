// Brings a new version onto the phone: a whole app, or only its resources, which the running app can take over.
import { appConfig } from '@/app/settings'
import { download } from '../network'
import { fetchToPhone } from '../phone-requests'
import { storage } from '../storage'
import { readFromPhone } from './files'
import { DeviceError } from './outcome'
import { attempt } from './played'
import { system } from './system'

export interface AppPackage {
  kind: 'app' | 'resources'
  url: string
  version: string
  /** SHA-256 in hexadecimal digits. */
  digest?: string
  /** Of resources, in base64 (RSA with SHA-256). The system checks that of whole apps by itself. */
  signature?: string
}

/** Installs it. Resources count from the next start on. After a whole app this one is gone, so only a failure comes back. */
export type DownloadedPackage = () => Promise<void>

type Progress = (percent: number) => void

function checkSource({ kind, url, signature }: AppPackage) {
  const { protocol, hostname, origin } = new URL(url, location.href)
  const isOwnSandbox = !system.native && origin === location.origin
  const isTrusted = protocol === 'https:' && appConfig.packageHosts.split(',').includes(hostname)
  if (!isOwnSandbox && !isTrusted) throw new DeviceError('refused', '安装包来源不可信')
  if (kind === 'resources' && !signature) throw new DeviceError('refused', '更新包缺少签名')
}

const damaged = '安装包已损坏，请重新下载'

async function checkDigest(file: Blob, digest?: string) {
  if (!digest) return
  const bytes = new Uint8Array(await crypto.subtle.digest('SHA-256', await file.arrayBuffer()))
  const actual = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('')
  if (actual !== digest.toLowerCase()) throw new DeviceError('refused', damaged)
}

const bytesOf = (base64: string) => Uint8Array.from(atob(base64), (letter) => letter.charCodeAt(0))

async function isSigned(file: Blob, signature: string) {
  const kind = { name: 'RSASSA-PKCS1-v1_5', hash: 'SHA-256' }
  const key = await crypto.subtle.importKey('spki', bytesOf(appConfig.packageKey), kind, false, ['verify'])
  return crypto.subtle.verify(kind, key, bytesOf(signature), await file.arrayBuffer())
}

/** The plugin checks the signature; `capacitor.config.ts` gives it the key. */
async function fetchResources(
  { url, version, signature }: AppPackage,
  onProgress: Progress,
): Promise<DownloadedPackage> {
  const { LiveUpdate } = await import('@capawesome/capacitor-live-update')
  const { bundleIds: takenBack } = await LiveUpdate.getBlockedBundles()
  if (takenBack.includes(version)) throw new DeviceError('refused', '此版本无法在这台手机上启动，请等待新版本')
  const listener = await LiveUpdate.addListener('downloadBundleProgress', ({ progress }) =>
    onProgress(Math.round(progress * 100)),
  )
  try {
    const { bundleIds } = await LiveUpdate.getDownloadedBundles()
    if (!bundleIds.includes(version)) await LiveUpdate.downloadBundle({ url, bundleId: version, signature })
  } finally {
    await listener.remove()
  }
  return () => LiveUpdate.setNextBundle({ bundleId: version })
}

/** What lies on the phone, for whoever comes back from the installer and tries again. Only once: the file itself may be to blame. */
let fetched = { source: '', uri: '' }

/** Android only: an iPhone gets whole apps from the store. */
async function fetchApp({ url, version, digest }: AppPackage, onProgress: Progress): Promise<DownloadedPackage> {
  const source = `${url} ${version}`
  let { uri } = fetched
  if (fetched.source === source) fetched = { source: '', uri: '' }
  else {
    // Each takes the place of the one before.
    uri = await fetchToPhone(url, 'update.apk', { onProgress })
    if (digest) await checkDigest(await readFromPhone(uri), digest)
    fetched = { source, uri }
  }
  return async () => {
    const [{ App }, { FileOpener }] = await Promise.all([
      import('@capacitor/app'),
      import('@capacitor-community/file-opener'),
    ])
    let comeBack = () => {}
    const isBack = new Promise<void>((resolve) => {
      comeBack = resolve
    })
    // The installer may be a dialog above the app, of which `onForeground` doesn't hear.
    const listener = await App.addListener('resume', comeBack)
    try {
      await FileOpener.open({ filePath: uri, contentType: 'application/vnd.android.package-archive' })
      // The system installs it and ends this app. Who comes back to it has declined.
      await isBack
    } finally {
      void listener.remove()
    }
    throw new DeviceError('cancelled', '安装未完成')
  }
}

async function fetchInBrowser(
  { kind, url, version, digest, signature }: AppPackage,
  onProgress: Progress,
): Promise<DownloadedPackage> {
  const file = await download(url, { onProgress })
  if (kind === 'app') await checkDigest(file, digest)
  else if (!(await isSigned(file, signature!).catch(() => false))) throw new DeviceError('refused', damaged)
  return async () =>
    storage.set('played_phone', {
      ...storage.get('played_phone'),
      resources: version,
      ...(kind === 'app' && { app: version }),
    })
}

/** Refuses what comes from elsewhere than the hosts of the settings, or isn't what its maker has signed. */
export const downloadPackage = (pack: AppPackage, onProgress: Progress = () => {}) =>
  attempt('downloadPackage', async () => {
    checkSource(pack)
    const get = !system.native ? fetchInBrowser : pack.kind === 'app' ? fetchApp : fetchResources
    return get(pack, onProgress)
  })
