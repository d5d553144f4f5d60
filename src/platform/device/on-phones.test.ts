// What phones ask of their users, what these answer, and what becomes of it.
import { phone } from '../../../tests/phone'
import { expect, test, vi } from 'vitest'
import { appConfig } from '@/app/settings'
import { notice, shownWork } from '@/platform/ui'
import { wechatLogin } from './app-login'
import { downloadPackage } from './app-package'
import { locate } from './location'
import { pickImages, saveToAlbum } from './media'
import { askPermission, permissionState } from './permissions'
import { notify, pushClientId, setBadge } from './push'
import { startRecording } from './recorder'
import { scan } from './scanner'
import { shareToWechat } from './sharing'
import { system } from './system'

const { user } = phone
const message = { title: '您有新消息', content: '', payload: {} }

test.each(['android', 'ios'] as const)(
  'on %s, the user is asked for notifications once, and for all of them',
  async (name) => {
    system.name = name
    user.allowed.notifications = 'prompt'
    phone.answer('PushNotifications.register', () => phone.happen('PushNotifications.registration', { value: 'phone' }))
    await setBadge(0)
    expect(await pushClientId()).toBe('phone')
    await notify(message)
    expect(user.questions).toEqual(['notifications'])
  },
)

test('who has allowed a rough place alone is found, and not asked for more each time', async () => {
  user.allowed.preciseLocation = 'prompt-with-rationale'
  expect(await permissionState('location')).toBe(1)
  expect(await askPermission('location')).toBe(1)
  expect(await locate('WGS84', { precise: true })).toMatchObject({ latitude: 22.5409 })
  expect(user.questions).toEqual([])
})

test('while a place is sought, the camera opens and a visit to another app is noticed', async () => {
  user.allowed.location = user.allowed.camera = 'prompt'
  phone.answer('Geolocation.getCurrentPosition', () => new Promise(() => {}))
  void locate()
  await phone.waitForCall('Geolocation.getCurrentPosition')
  expect(await askPermission('camera')).toBe(1)
  await phone.leave()
  phone.comeBack()
})

test.each(['android', 'ios'] as const)('on %s, who says no has refused, whatever the plugin calls it', async (name) => {
  system.name = name
  appConfig.wechatAppId = appConfig.wechatLink = 'here'
  for (const [permission, use] of [
    ['location', () => locate()],
    ['microphone', () => startRecording()],
    ['camera', () => scan()],
    ...(name === 'ios' ? [['album', () => saveToAlbum(new Blob(['x']))] as const] : []),
    ['notifications', () => notify(message)],
  ] as const) {
    user.allowed[permission] = 'denied'
    await expect(use(), permission).rejects.toMatchObject({ reason: permission === 'camera' ? 'cancelled' : 'refused' })
  }
  phone.answer('CapacitorWechat.auth', () => Promise.reject(new Error('Authorization denied')))
  await expect(wechatLogin()).rejects.toMatchObject({ reason: 'cancelled' })
})

const openCamera = () =>
  vi.waitFor(() => {
    const input = document.querySelector<HTMLInputElement>('input[capture]')
    if (!input) throw new Error('the camera is not open')
    return input
  })

test('the camera brings its photo, or is left without a word by older web views', async () => {
  vi.useFakeTimers()
  const photo = new File(['photo'], 'JPEG_1.jpg', { type: 'image/jpeg' })
  const stored = 'file:///EXTERNAL/Pictures/JPEG_1.jpg'
  phone.files.set(stored, '')
  const taken = pickImages({ source: 'camera' })
  const input = await openCamera()
  Object.defineProperty(input, 'files', { value: [photo] })
  input.dispatchEvent(new Event('change'))
  expect(await taken).toMatchObject([{ size: 5 }])
  await vi.waitFor(() => expect(phone.files.has(stored)).toBe(false))

  const left = expect(pickImages({ source: 'camera' })).rejects.toMatchObject({ reason: 'cancelled' })
  await openCamera()
  await vi.advanceTimersByTimeAsync(5000)
  dispatchEvent(new Event('pointerdown'))
  await vi.advanceTimersByTimeAsync(1000)
  await left
  // The app takes itself to be in front for another moment.
  await vi.advanceTimersByTimeAsync(1000)
  vi.useRealTimers()
})

test('two taps at once open one album, and the next one opens it again', async () => {
  for (let times = 1; times < 3; times++) {
    const taps = await Promise.allSettled([pickImages({ source: 'album' }), pickImages({ source: 'album' })])
    expect(taps).toMatchObject([{ reason: { reason: 'cancelled' } }, { reason: { reason: 'cancelled' } }])
    expect(phone.asked('FilePicker.pickImages')).toHaveLength(times)
  }
})

test.each([
  ['android', 'content://media/1', 0],
  ['ios', 'file:///CACHE/1/1.jpg', 1],
] as const)('on %s, what the album gives as %s is deleted: %i', async (name, path, copies) => {
  system.name = name
  vi.stubGlobal('fetch', async () => new Response('photo'))
  phone.answer('FilePicker.pickImages', () => {
    // An iPhone has closed its album by now, and may yet have to fetch the photo.
    expect(Boolean(shownWork())).toBe(name === 'ios')
    return { files: [{ path, name: '1.jpg', mimeType: 'image/jpeg', size: 5 }] }
  })
  expect(await pickImages({ source: 'album' })).toMatchObject([{ size: 5 }])
  await vi.dynamicImportSettled()
  expect(phone.asked('Filesystem.deleteFile')).toHaveLength(copies)
})

test('photos that only iPhones show are left out, and the user is told', async () => {
  vi.stubGlobal('fetch', async () => new Response('photo'))
  vi.stubGlobal(
    'Image',
    class {
      decode = () => Promise.reject(new Error('EncodingError'))
    },
  )
  const files = ['heic', 'jpeg'].map((type) => ({ path: 'content://1', name: '1', mimeType: `image/${type}`, size: 5 }))
  phone.answer('FilePicker.pickImages', () => ({ files }))
  expect(await pickImages({ source: 'album', count: 2 })).toMatchObject([{ file: { type: 'image/jpeg' } }])
  expect(notice.text).toContain('HEIC')
  phone.answer('FilePicker.pickImages', () => ({ files: files.slice(0, 1) }))
  await expect(pickImages({ source: 'album' })).rejects.toMatchObject({ message: notice.text })
})

test('whoever stays in WeChat after sharing has shared, with a card that WeChat takes', async () => {
  vi.useFakeTimers()
  appConfig.wechatAppId = 'wx0'
  phone.answer('CapacitorWechat.share', () => new Promise(() => {}))
  phone.answer('Filesystem.downloadFile', () => Promise.reject(new Error('Error downloading file')))
  const card = { title: '', summary: '茶'.repeat(2000), link: '', picture: 'http://mall.example/gone.jpg' }
  const shared = shareToWechat('session', card)
  const { description, thumbUrl } = await phone.waitForCall('CapacitorWechat.share')
  // In bytes
  expect(new Blob([description as string]).size).toBeLessThan(1024)
  expect(thumbUrl).toBeUndefined()
  expect(phone.asked('Filesystem.downloadFile').map(({ url }) => url)).toEqual([
    'https://mall.example/gone.jpg',
    card.picture,
  ])
  await phone.leave()
  phone.comeBack()
  await vi.advanceTimersByTimeAsync(5000)
  await shared
  vi.useRealTimers()
})

test.each(['app', 'dialog'] as const)(
  'who declines the installer of an update, shown as %s, can try again at once',
  async (how) => {
    appConfig.packageHosts = 'apps.example'
    const pack = { kind: 'app', url: `https://apps.example/${how}.apk`, version: '2.0.0' } as const
    for (let times = 0; times < 3; times++) {
      const install = await downloadPackage(pack)
      const declined = expect(install()).rejects.toMatchObject({ reason: 'cancelled' })
      await vi.waitFor(() => expect(phone.asked('FileOpener.open')).toHaveLength(times + 1))
      await phone.leave(how)
      phone.comeBack(how)
      await declined
    }
    // The second time takes what is there. That may be damaged, so the third one doesn't.
    expect(phone.asked('Filesystem.downloadFile')).toHaveLength(2)
  },
)

test('resources that lie on the phone already are taken from there, unless they could not start', async () => {
  appConfig.packageHosts = 'apps.example'
  const pack = { kind: 'resources', url: 'https://apps.example/1.zip', version: '1.3.0', signature: 'ours' } as const
  for (let times = 0; times < 2; times++) await (await downloadPackage(pack))()
  expect(phone.asked('LiveUpdate.setNextBundle')).toEqual([{ bundleId: '1.3.0' }, { bundleId: '1.3.0' }])
  phone.answer('LiveUpdate.getBlockedBundles', () => ({ bundleIds: ['1.3.0'] }))
  await expect(downloadPackage(pack)).rejects.toMatchObject({ reason: 'refused' })
})
