// What tests, scripts and a developer at the browser's console use to move through the app. Not part of real builds.
import { play, playNext } from '@/platform/device/played'
import { goBack, openRoute, toRouteText, type QueryRecord } from '@/platform/pages'
import { useMineStore } from '@/store/modules/mine'

/** The ready accounts of the sandbox. */
const mobiles: Record<string, string> = { buyer: '13800000001', merchant: '13800000002', newcomer: '13800000003' }

export async function loginAs(who: string) {
  const mine = useMineStore()
  await mine.loginApi({ mobile: mobiles[who] ?? who, password: 'quvaro123', type: 'pwd' })
  await mine.baseInfoApi()
}

export const devTools = {
  loginAs,
  open: (route: string, query?: QueryRecord) => openRoute(toRouteText(route, query)),
  back: goBack,
  // What the phone answers next, and what happens to it, see platform/device/played.ts.
  playNext,
  play,
}

declare global {
  interface Window { quvaro?: typeof devTools }
}
