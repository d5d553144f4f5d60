// The code of pages that taps lead to most is fetched while nobody waits for anything: so the first tap opens them as fast as any other.
import type { PageRoute } from '@/app/page-table'
import { system } from '../device/system'
import { isAsking } from '../network'
import { isPageComing } from './stack'

/** How long nothing has to go on before a page is fetched. */
const restMs = 500

const wanted = new Set<PageRoute>()
const known = new Set<PageRoute>()
let fetchPage: ((route: PageRoute) => Promise<unknown>) | undefined
let timer: ReturnType<typeof setTimeout> | undefined

/** On phones the files lie in the app. A browser loads them, which may be slow or cost money. */
function isFree() {
  if (system.native) return true
  const {
    saveData,
    type,
    effectiveType = '4g',
  } = (navigator as { connection?: { saveData?: boolean; type?: string; effectiveType?: string } }).connection ?? {}
  return !saveData && type !== 'cellular' && effectiveType === '4g'
}

function plan() {
  if (fetchPage && wanted.size) timer ??= setTimeout(look, restMs)
}

let rested = false
async function look() {
  const rests = !isAsking() && !isPageComing()
  // Twice in a row: between two requests there may be a short pause.
  if (rests && rested && isFree()) {
    const [route] = wanted
    wanted.delete(route!)
    await fetchPage!(route!).catch(() => known.delete(route!))
  }
  rested = rests
  timer = undefined
  plan()
}

/** For lists and pages whose taps mostly lead there. */
export function leadsTo(route: PageRoute) {
  if (known.has(route)) return
  known.add(route)
  wanted.add(route)
  plan()
}

/** Begins with it, once the first screen is there and needs nothing more. */
export function fetchAhead(fetch: typeof fetchPage) {
  fetchPage = fetch
  plan()
}
