// Links such as `pexi:///packages/…` start the app, or bring it back, and name the page to open.
import { readLaunchText } from '@/platform/device/app'
import { openPage, openRoute } from '@/platform/pages'
import { storage } from '@/platform/storage'

const decode = (text: string) => {
  try {
    return decodeURIComponent(text)
  } catch {
    return ''
  }
}

/** Resolves once the link is read; its page opens a little later, above the one that the app starts with. */
export async function handleLaunchLink() {
  const route = decode((await readLaunchText()).replace('pexi://', ''))
  if (!route.startsWith('/packages')) return
  if (!storage.get('isLogin')) return void openPage('packages/pexi/views/pages/mine/login', { path: route })
  setTimeout(() => openRoute(route).catch((error) => console.warn('a link that leads nowhere', error)), 1000)
}
