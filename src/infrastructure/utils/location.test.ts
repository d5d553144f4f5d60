import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { watch } from 'vue'
import type { DefaultConfig } from '@/api/content/user'
import { endSession } from '@/infrastructure/request/session'
import { system } from '@/platform/device/system'
import { playNext } from '@/platform/device/played'
import { storage } from '@/platform/storage'
import { dialogs, explanation } from '@/platform/ui'
import { useMyHomeStore } from '@/store/modules/my-home'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { createSandbox } from '#sandbox/index'
import { connect } from '../../../tests/connect'
import { ensureLocation, getCityName, knownArea, locateAndGeocode, needPlace, useLocation } from './location'
import { requestPermissions } from './permissions'

let sandbox: ReturnType<typeof createSandbox>

beforeEach(() => {
  sandbox = createSandbox()
  connect(sandbox)
  setActivePinia(createPinia())
})
afterEach(() => {
  system.name = 'android'
  for (const open of [...dialogs]) open.answer(false)
})

test('one fix serves everybody who asks meanwhile, and tells the district', async () => {
  playNext('locate', { value: { longitude: 113.9497, latitude: 22.5409 } })
  const [first, second] = await Promise.all([locateAndGeocode(), ensureLocation()])
  expect(first).toMatchObject({ longitude: 113.9497, addressComponent: { city: '深圳市', district: '南山区' } })
  expect(second).toEqual(first)
  expect(storage.get('user_location_info')).toEqual(first)
  expect(callLog(sandbox.world)).toHaveLength(1)

  playNext('locate', { value: { longitude: 114.1207, latitude: 22.5461 } })
  expect(await useLocation()).toBe(true)
  expect(useMyHomeStore().address_info).toEqual({
    location: '114.1207,22.5461',
    city_code: '4403',
    area_code: '440303',
  })
})

test('a city that could not be found is guessed for once, not for good', async () => {
  playNext('locate', 'failed')
  expect(await getCityName()).toBe('深圳')
  playNext('locate', { value: null })
  expect(await getCityName(false)).toBe('')
  expect(storage.get('cityName')).toBeUndefined()
  expect(await getCityName()).toBe('深圳')
  expect(storage.get('cityName')).toBe('深圳')
})

test('abroad there is neither city nor district: nothing is stored as one, and nobody buys there', async () => {
  const nowhere = { formatted_address: [], addressComponent: { province: [], city: [], district: [] } }
  for (let times = 0; times < 2; times++)
    disturbNext(sandbox.world, 'GET common/gd/lbsGeocoder', { reply: { code: 200, data: nowhere } })
  expect(await getCityName()).toBe('深圳')
  expect(storage.get('cityName')).toBeUndefined()
  expect(storage.get('user_location_info')).toMatchObject({ formatted_address: '', addressComponent: { city: '' } })
  expect(await knownArea()).toBeUndefined()
})

test.each([
  ['found', () => playNext('locate', { value: null })],
  [
    'told their address',
    () => disturbNext(sandbox.world, 'GET common/gd/lbsGeocoder', { reply: { code: 200, data: null } }),
  ],
])('who could not be %s learns it once, and can try again', async (_, fail) => {
  fail()
  const asked = [needPlace(), ensureLocation()]
  await vi.waitFor(() => expect(dialogs.map(({ title }) => title)).toEqual(['获取位置失败']))
  dialogs[0]!.answer(true)
  expect(await Promise.all(asked)).toEqual([
    expect.objectContaining({ latitude: expect.any(Number) }),
    expect.anything(),
  ])
})

test('nobody is asked to try again for a user whose session has ended meanwhile', async () => {
  const send = fetch
  vi.stubGlobal('fetch', (...request: Parameters<typeof fetch>) => {
    endSession()
    return send(...request)
  })
  const asked = vi.waitFor(() => expect(dialogs).toHaveLength(1)).then(() => 'asked')
  expect(await Promise.race([needPlace(), asked])).toBeUndefined()
})

test.each([
  ['android', true, 0, '需要应用位置权限，请前往设置开启'],
  ['android', false, 1, '需要系统位置权限，请前往设置开启'],
  ['ios', true, -1, '您已拒绝位置权限，请到系统设置中为应用开启定位服务，以便正常使用相关功能。'],
] as const)(
  'on %s, with the location service on: %s and the answer %i, nobody waits and one dialog tells why',
  async (name, on, answer, told) => {
    system.name = name
    for (let times = 0; times < 2; times++) {
      playNext('isLocationOn', { value: on })
      if (on) playNext('askPermission', { value: answer })
    }
    expect(await Promise.all([ensureLocation(), ensureLocation()])).toEqual([undefined, undefined])
    expect(dialogs.map(({ content }) => content)).toEqual([told])
  },
)

test.each([
  ['android', '1.0.0', ['定位权限说明'], -1],
  ['android', '9.9.9', [], 1],
  ['ios', '1.0.0', [], 1],
] as const)('on %s, while %s is reviewed, the explanations are %j', async (name, new_version, told, outcome) => {
  system.name = name
  storage.set('defaultConfig', { new_version, filter_phone: '' } as DefaultConfig)
  const seen: string[] = []
  const stop = watch(
    explanation,
    (text) => {
      if (text) seen.push(text.title)
    },
    { flush: 'sync' },
  )
  if (told.length) {
    playNext('permissionState', { value: 0 })
    playNext('askPermission', { value: -1 })
  }
  expect(await requestPermissions('location')).toBe(outcome)
  stop()
  expect(seen).toEqual(told)
  expect(explanation.value).toBeUndefined()
  await vi.waitFor(() => expect(dialogs).toHaveLength(told.length))
})
