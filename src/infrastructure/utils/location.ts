// Where the user is, in GCJ-02, with address and city. Everybody who asks gets an answer: nothing when there is no place.
import { homeApi } from '@/api/content/home'
import { tellFailure } from '@/infrastructure/request/failure'
import { holdSession } from '@/infrastructure/request/session'
import { convert, isLocationOn, locate, type Fix } from '@/platform/device/location'
import { DeviceError } from '@/platform/device/outcome'
import { openSettings } from '@/platform/device/permissions'
import { system } from '@/platform/device/system'
import { switchTab, topPage, toRouteText } from '@/platform/pages'
import { storage, type StorageValues } from '@/platform/storage'
import { dialog, toast, whileLoading, type DialogOptions } from '@/platform/ui'
import { useMyHomeStore } from '@/store/modules/my-home'
import { usePlaceStore } from '@/store/modules/place'
import { askExplained } from './permissions'
import { lookupRegionCodes } from './regions'
import { requireLogin } from './require-login'

export type UserLocation = StorageValues['user_location_info']

async function findPlace(): Promise<UserLocation | undefined> {
  const fix = await locate('GCJ02', { precise: true })
  if (!fix) return undefined
  const { data: address } = await homeApi.getlbsGeocoder({ location: `${fix.longitude},${fix.latitude}` })
  if (!address) return undefined
  const place = { ...address, ...fix }
  storage.set('user_location_info', place)
  usePlaceStore().here = place
  return place
}

let running: Promise<UserLocation | undefined> | undefined

/** A fresh position with its address, stored as `user_location_info`. Whoever asks while one is sought gets the same. */
export function locateAndGeocode() {
  const store = usePlaceStore()
  store.seeking = true
  running ??= findPlace()
    .catch((failure) => {
      // What the phone lacks is for `checkLocationPermission` to tell.
      if (!(failure instanceof DeviceError)) tellFailure(failure)
      return undefined
    })
    .finally(() => {
      running = undefined
      store.seeking = false
    })
  return running
}

const asked = new Map<ReturnType<typeof topPage>, ReturnType<typeof dialog>>()

/** Once a page, however many of its parts need the place. */
function askOnce(options: DialogOptions, page = topPage()) {
  const answer = asked.get(page) ?? dialog(options, page).finally(() => asked.delete(page))
  asked.set(page, answer)
  return answer
}

async function leadToSettings(options: DialogOptions, page: 'app' | 'location' = 'app') {
  if (asked.has(topPage())) return false
  return Boolean(await askOnce({ confirmText: '去设置', ...options })) && openSettings(page)
}

/** Whether the user can be located. If not, they are told what is off and led to the setting. */
export async function checkLocationPermission() {
  // With its location switched off the phone can't tell of permissions.
  const isOn = await isLocationOn()
  if (isOn && (await askExplained('location')) === 1) return true
  if (system.name === 'ios') {
    void leadToSettings({
      title: '需要位置权限',
      content: '您已拒绝位置权限，请到系统设置中为应用开启定位服务，以便正常使用相关功能。',
      confirmText: '前往设置',
    })
  } else if (isOn) {
    void leadToSettings({ title: '权限申请', content: '需要应用位置权限，请前往设置开启' })
  } else {
    void leadToSettings(
      { title: '权限申请', content: '需要系统位置权限，请前往设置开启', showCancel: false },
      'location',
    )
  }
  return false
}

/** A fresh place for what can't do without: the user learns what is in the way, and can try again. */
export async function needPlace(): Promise<UserLocation | undefined> {
  const isCurrent = holdSession()
  const page = topPage()
  if (!(await checkLocationPermission())) return undefined
  const place = await locateAndGeocode()
  if (place || !isCurrent()) return place
  const again = await askOnce(
    { title: '获取位置失败', content: '暂时找不到您的位置，请检查网络和定位后重试', confirmText: '重试' },
    page,
  )
  return again ? needPlace() : undefined
}

/** The place that is known, or a fresh one on first use. */
export const ensureLocation = async () => usePlaceStore().here ?? needPlace()

/** Municipalities have no city of their own. Empty where there is neither, as abroad. */
export const cityOf = (place: UserLocation | undefined) =>
  place?.addressComponent.city || place?.addressComponent.province || ''

/** The user's city without its last character. With `mayGuess` it is the one they chose or were in last, and 深圳 if need be. */
export async function getCityName(mayGuess = true) {
  const known = storage.get('cityName')
  if (mayGuess && known?.length) return known
  // Earlier versions have stored an empty list for whoever was abroad.
  if (known && !known.length) storage.remove('cityName')
  const name = cityOf(await locateAndGeocode()).slice(0, -1)
  if (name) storage.set('cityName', name)
  return name || (mayGuess ? '深圳' : '')
}

/** A place as the earning area's servers want to know it: codes of city and district, and the position. */
export const areaOf = async (place: NonNullable<UserLocation>) => ({
  ...(await lookupRegionCodes(cityOf(place), place.addressComponent.district)),
  location: `${place.longitude},${place.latitude}`,
})

/** As the mall's operations take it: latitude and longitude in WGS-84. Empty without a place. */
export async function mallLocation(place: Fix | undefined) {
  if (!place) return ''
  const { latitude, longitude } = await convert(place, 'GCJ02', 'WGS84')
  return `${latitude.toFixed(6)},${longitude.toFixed(6)}`
}

/** Fills the earning area's `address_info`. False, with the reason told, when there is no place. */
export async function useLocation() {
  const place = await needPlace()
  if (place) useMyHomeStore().address_info = await areaOf(place)
  return Boolean(place)
}

/** The earning area's `address_info`, for orders that can't do without its district: whoever asks early waits for it. */
export async function knownArea() {
  const home = useMyHomeStore()
  if (!home.address_info.area_code && (await whileLoading('定位中', useLocation)) && !home.address_info.area_code)
    toast('您所在的地区暂未开放')
  return home.address_info.area_code ? home.address_info : undefined
}

/** The code of the user's district, for what can do without: whoever has said no isn't asked again. Empty when it isn't known. */
export async function ownDistrict() {
  const place = usePlaceStore().here ?? (await whileLoading('定位中', locateAndGeocode))
  return place ? (await areaOf(place)).area_code : ''
}

/** At the user's wish: to wherever the place can be allowed. False when they are still here, for all is allowed, or they don't want to. */
export async function openLocationSettings() {
  if (system.name === 'ios') return leadToSettings({ title: '定位权限开启提醒', content: '未开启定位，请前往设置！' })
  if (!(await isLocationOn()))
    return leadToSettings({ title: '提示', content: '请打开定位服务功能', confirmText: undefined }, 'location')
  return (await askExplained('location')) !== 1 && openSettings()
}

/** The earning tab, for users. It doesn't wait for the city, which it will find stored. */
export async function openTaskTab() {
  const { route, query } = topPage()!
  if (!requireLogin({ path: toRouteText(route, query) })) return
  void getCityName()
  await switchTab('packages/save-money/views/pages/tabbar/index')
}
