// Links such as `pexi:///packages/…` start the app, or bring it back, and name the page to open.
import { takeLaunchText } from '@/platform/device/app'
import { decoded, openPage, openRoute } from '@/platform/pages'
import { mustUpdate } from './app-update'
import { storage } from '@/platform/storage'

/** Resolves once the link is read; its page opens a little later, above the one that the app starts with. */
export async function handleLaunchLink() {
  const link = (await takeLaunchText()).replace('pexi://', '')
  // Some are written as a whole that was encoded once more.
  const route = link.startsWith('/packages') ? link : decoded(link)
  if (!route.startsWith('/packages') || mustUpdate.value) return
  if (!storage.get('isLogin')) return void openPage('packages/pexi/views/pages/mine/login', { path: route })
  setTimeout(() => void openRoute(route), 1000)
}
