// What only a phone brings about.
import { phone } from '../../../tests/phone'
import { expect, test, vi } from 'vitest'
import type { UpgradeRecord } from '@/api/content/home'
import type { DefaultConfig } from '@/api/content/user'
import { takeLaunchText } from '@/platform/device/app'
import { pickImages, pickVideo } from '@/platform/device/media'
import { askForCameraBy } from '@/platform/device/permissions'
import { system } from '@/platform/device/system'
import { openPages } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { bringBackStorage } from '@/platform/storage-copy'
import { dialogs } from '@/platform/ui'
import { callLog } from '#sandbox/core/controls'
import { showPage } from '../../../tests/show-page'
import { installUpdatePackage } from './app-update'
import { askOrLead } from './permissions'
import { registerPushClient } from './push'
import { isReviewMode } from './review-mode'

test('who has refused the camera for good is led to the settings', async () => {
  askForCameraBy(() => askOrLead('camera'))
  phone.user.allowed.camera = 'denied'
  await expect(pickImages({ source: 'camera' })).rejects.toMatchObject({ reason: 'cancelled' })
  dialogs[0]!.answer(true)
  await phone.waitForCall('NativeSettings.open')
})

test('a video too large for its page is never read', async () => {
  const size = 2 * 2 ** 30
  phone.answer('FilePicker.pickVideos', () => ({
    files: [{ path: 'file:///film.mp4', name: 'film.mp4', mimeType: 'video/mp4', size }],
  }))
  expect((await pickVideo({ source: 'album', maxMb: 100 })).size).toBe(size)
})

test('an iPhone gets its update from the store, by whatever address the operators name', async () => {
  const package_url = 'itms-apps://apps.apple.com/app/id1'
  await installUpdatePackage({ type: 1, platform: 1, package_url } as UpgradeRecord, () => {})
  expect(phone.asked('AppLauncher.openUrl')).toEqual([{ url: package_url }])
})

test('a link that opens the app is followed once', async () => {
  const link = 'pexi:///packages/x'
  expect(await takeLaunchText()).toBe('')
  phone.happen('App.appUrlOpen', { url: link })
  expect([await takeLaunchText(), await takeLaunchText()]).toEqual([link, ''])
})

test('a phone with a new push address tells the server, and no other', async () => {
  const { world } = await showPage('packages/pexi/views/pages/home/revision-index')
  const told = () => callLog(world).filter(({ operation }) => operation === 'POST user/setPushClientId').length
  phone.answer('PushNotifications.register', () => {
    phone.happen('PushNotifications.registration', { value: 'first' })
  })
  await vi.waitFor(() => expect(storage.get('push_clientid')).toBe('first'))
  const before = told()
  await registerPushClient()
  expect(told()).toBe(before)
  phone.happen('PushNotifications.registration', { value: 'second' })
  await registerPushClient()
  expect([told(), storage.get('push_clientid')]).toEqual([before + 1, 'second'])
})

test("the back key ends a video's full screen before it leads back", async () => {
  await showPage('packages/pexi/views/pages/publish/agreement')
  const pages = openPages().length
  const exitFullscreen = () => Object.assign(document, { fullscreenElement: null })
  Object.assign(document, { fullscreenElement: document.body, exitFullscreen })
  phone.happen('App.backButton')
  expect([document.fullscreenElement, openPages().length]).toEqual([null, pages])
  phone.happen('App.backButton')
  await vi.waitFor(() => expect(openPages().length).toBe(pages - 1))
})

test('what an iPhone throws away for want of space is there again at the next start', async () => {
  system.name = 'ios'
  storage.set('cityName', '苏州')
  await phone.waitForCall('Preferences.set')
  localStorage.clear()
  await bringBackStorage()
  expect(storage.get('cityName')).toBe('苏州')
})

test('the version of the app decides whether it is reviewed, however new its resources are', async () => {
  phone.answer('App.getInfo', () => ({ version: '1.1.0' }))
  vi.resetModules()
  storage.set('defaultConfig', { new_version: '1.1.5', filter_phone: '' } as DefaultConfig)
  const review = (await import('./review-mode')) as { isReviewMode: typeof isReviewMode }
  expect(await review.isReviewMode()).toBe(false)
})
