// Whatever a phone can answer can be had without one: tests, and in development the browser's console, say in advance how
// the next call ends, or let something happen to the phone.
//
//     playNext('scan', { value: 'bzhx:1234' })      the next scan finds this code
//     playNext('scan', 'cancelled')                 the next one is cancelled
//     playNext('pay', 'done')                       the next payment succeeds; it has no result to give
//     play('push', { type: 'click', title: '', content: '', payload: { msg_type: 'interact_message' } })
import { chooseFrom } from '@/platform/ui'
import { DeviceError, toDeviceError, type Reason } from './outcome'
import type { DownloadedPackage } from './app-package'
import type { ApplePass } from './app-login'
import type { CarrierPass } from './carrier-login'
import type { Fix } from './location'
import type { MapApp } from './map-apps'
import type { Reading } from './motion'
import type { NetworkType } from './network'
import type { PermissionState } from './permissions'
import type { PushMessage } from './push'
import type { WechatPass } from './wechat'

/** What each function gives when all goes well, by its name. */
export interface Results {
  locate: Fix | null
  isLocationOn: boolean
  pickImages: File[]
  pickVideo: File
  saveToAlbum: void
  scan: string
  pay: void
  openMiniProgram: void
  shareToWechat: void
  copyText: void
  dial: void
  openInBrowser: void
  hasApp: boolean
  openApp: void
  mapApps: MapApp[]
  openMapApp: void
  keepFile: string
  openFile: void
  /** Ends the recording and gives its sound. */
  startRecording: () => Promise<Blob>
  playSound: void
  pushClientId: string
  prepareCarrierLogin: void
  carrierLogin: CarrierPass
  wechatLogin: WechatPass
  appleLogin: ApplePass
  notify: void
  askPermission: PermissionState
  permissionState: PermissionState
  advertisingIds: string[]
  downloadPackage: DownloadedPackage
}

export interface Happenings {
  push: PushMessage
  network: NetworkType
  motion: Reading
  /** The app is opened, or brought back, by this link. */
  launch: string
}

export type Outcome<Value> = Reason | DeviceError | ([Value] extends [void] ? 'done' : { value: Value })

const planned = new Map<keyof Results, (Reason | 'done' | DeviceError | { value: unknown })[]>()

export function playNext<Name extends keyof Results>(name: Name, outcome: Outcome<Results[Name]>) {
  planned.set(name, [...(planned.get(name) ?? []), outcome])
}

/** Does what was asked, unless its outcome has been played in advance. */
export async function attempt<Name extends keyof Results>(
  name: Name,
  work: () => Promise<Results[Name]>,
): Promise<Results[Name]> {
  const outcome = planned.get(name)?.shift()
  if (outcome === 'done') return undefined as Results[Name]
  if (typeof outcome === 'string') throw new DeviceError(outcome)
  if (outcome instanceof DeviceError) throw outcome
  if (outcome) return outcome.value as Results[Name]
  try {
    return await work()
  } catch (error) {
    throw toDeviceError(error)
  }
}

const stage = new EventTarget()

export function play<Name extends keyof Happenings>(name: Name, detail: Happenings[Name]) {
  stage.dispatchEvent(new CustomEvent(name, { detail }))
}

export function onPlayed<Name extends keyof Happenings>(name: Name, handler: (detail: Happenings[Name]) => void) {
  const listener = (event: Event) => handler((event as CustomEvent<Happenings[Name]>).detail)
  stage.addEventListener(name, listener)
  return () => stage.removeEventListener(name, listener)
}

/** In a browser a sheet takes the place of another app: the first item is its success, the others are ways to fail. */
export async function playOnSheet(success: string, failures: Partial<Record<Reason, string>>) {
  const reasons = Object.keys(failures) as Reason[]
  const choice = await chooseFrom([success, ...Object.values(failures)])
  if (choice !== 0) throw new DeviceError(reasons[choice - 1] ?? 'cancelled')
}
