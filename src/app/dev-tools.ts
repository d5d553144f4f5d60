// What tests, scripts and a developer at the browser's console use to move through the app. Not part of real builds.
import { entryPage, pageTable } from './page-table'
import { appConfig } from './settings'
import { play, playNext } from '@/platform/device/played'
import { goBack, openRoute, pagesSettled, switchTab, toRouteText, type QueryRecord } from '@/platform/pages'
import { useMineStore } from '@/store/modules/mine'

const builtPages = Object.keys(pageTable)

/** All shared parts side by side: `quvaro.kit()`. */
const kitPage = 'app/frame/kit-page'
Object.assign(pageTable, { [kitPage]: {} })

/** The ready accounts of the sandbox. */
const mobiles: Record<string, string> = {
  buyer: '13800000001',
  merchant: '13800000002',
  newcomer: '13800000003',
  salesman: '13800000004',
  merchant2: '13800000005',
}

export async function loginAs(who: string) {
  const mine = useMineStore()
  await mine.loginApi({ mobile: mobiles[who] ?? who, password: 'quvaro123', type: 'pwd' })
  await mine.baseInfoApi()
}

export const devTools = {
  loginAs,
  open: (route: string, query?: QueryRecord) => openRoute(toRouteText(route, query)),
  back: goBack,
  kit: () => openRoute(kitPage),
  home: () => switchTab(entryPage),
  settled: pagesSettled,
  builtPages: () => builtPages,
  /** To be changed before the app reads them. */
  settings: appConfig,
  // What the phone answers next, and what happens to it, see platform/device/played.ts.
  playNext,
  play,
}

declare global {
  interface Window {
    quvaro?: typeof devTools
  }
}

// What the sandbox's own pages let happen to the phone, from another tab.
new BroadcastChannel('phone').onmessage = ({ data: [name, detail] }) => play(name, detail)
