import { sign } from 'node:crypto'
import { version } from '../../../package.json'
import { afterEach, describe, expect, test, vi } from 'vitest'
import { sheets, notice } from '../ui'
import { savePicture } from '../ui/image-preview'
import { downloadPackage, type AppPackage } from './app-package'
import { takeLaunchText } from './app'
import { localFile, freeLocalAddress } from './files'
import { locate } from './location'
import { mapLink } from './map-apps'
import { pickImages } from './media'
import { toDeviceError } from './outcome'
import { pay } from './payment'
import { play, playNext } from './played'
import { playSound } from './player'
import { startRecording } from './recorder'
import { scan } from './scanner'
import { system } from './system'
import { storage } from '../storage'
import { packageKey } from '#sandbox/content/package-key'

afterEach(() => {
  system.name = 'android'
})

test.each([
  ['pickFiles canceled.', 'cancelled'],
  ['Couldn’t scan because the process was cancelled.', 'cancelled'],
  ['Couldn’t scan because camera access wasn’t provided. Check your camera permissions and try again.', 'refused'],
  ['Unable to complete operation; user denied permission request.', 'refused'],
  ['MISSING_PERMISSION', 'refused'],
  ['FAILED_TO_RECORD', 'failed'],
])('what a plugin says, "%s", counts as %s', (message, reason) => {
  expect(toDeviceError(new Error(message))).toMatchObject({ reason, message: expect.stringMatching(/[\u4e00-\u9fa5]/) })
})

test('an outcome played in advance holds for one call', async () => {
  playNext('scan', { value: 'bzhx:12' })
  playNext('scan', 'refused')
  expect(await scan()).toBe('bzhx:12')
  await expect(scan()).rejects.toMatchObject({ reason: 'refused' })
})

test('a browser without a place is in 深圳, in either coordinate system', async () => {
  const [gcj, wgs] = [await locate(), await locate('WGS84')]
  expect(gcj!.longitude).toBeCloseTo(114.058, 2)
  expect(gcj!.longitude - wgs!.longitude).toBeCloseTo(0.005, 3)
})

test('a picked picture has its address until it is freed', async () => {
  playNext('pickImages', { value: [new File(['12345'], 'cat.jpg', { type: 'image/jpeg' })] })
  const [cat] = await pickImages({ count: 3 })
  expect(cat).toMatchObject({ size: 5, address: expect.stringMatching(/^blob:/) })
  expect(localFile(cat!.address)).toBe(cat!.file)
  freeLocalAddress(cat!.address)
  expect(localFile(cat!.address)).toBeUndefined()
})

describe('map apps', () => {
  const place = { name: '老王 & 面馆|1', latitude: 22.5431, longitude: 114.0579 }
  test.each([
    [
      'android',
      'gao',
      'androidamap://viewMap?sourceApplication=quvaro&poiname=%E8%80%81%E7%8E%8B%20%26%20%E9%9D%A2%E9%A6%86%7C1&lat=22.5431&lon=114.0579&dev=0',
    ],
    ['ios', 'gao', /^iosamap:.*&dev=1$/],
    [
      'android',
      'bai',
      /^baidumap:\/\/map\/direction\?destination=name:老王 {3}面馆 1\|latlng:22\.548\d*,114\.064\d*&coord_type=bd09&mode=driving&src=andr\./,
    ],
    ['ios', 'apple', /^maps:\/\/\?q=%E8.*&sll=22\.5458\d*,114\.052\d*&z=10&t=s$/],
  ] as const)('on %s "%s" gets the place in its own way', async (name, app, link) => {
    system.name = name
    expect(await mapLink(app, place)).toEqual(typeof link === 'string' ? link : expect.stringMatching(link))
  })
})

describe('packages', () => {
  const signed = (text: string) => sign('sha256', Buffer.from(text), packageKey).toString('base64')
  const pack: AppPackage = {
    kind: 'resources',
    url: `${location.origin}/sandbox/app.zip`,
    version: '1.2.6',
    signature: signed('hello'),
  }
  test.each<[string, Partial<AppPackage>]>([
    ['from a foreign host', { url: 'https://evil.example/app.zip' }],
    ['without encryption', { url: 'http://elsewhere.example/app.zip' }],
    ['without a signature', { signature: undefined }],
    ['signed for other content', { signature: signed('hullo') }],
    ['with a signature that is none', { signature: '???' }],
    ['damaged on the way', { kind: 'app', digest: '2cf24dba5fb0a30e26e83b2ac5b9e29e' }],
  ])('%s are refused', async (_, changes) => {
    vi.stubGlobal('fetch', async () => new Response('hello'))
    await expect(downloadPackage({ ...pack, ...changes })).rejects.toMatchObject({ reason: 'refused' })
  })

  test('the installed version is known from the next start on', async () => {
    vi.stubGlobal('fetch', async () => new Response('hello'))
    const install = await downloadPackage(pack)
    expect(storage.get('played_phone')).toBeUndefined()
    await install()
    vi.resetModules()
    expect((await import('./app-version')).appVersion).toEqual({ app: version, resources: '1.2.6' })
  })
})

test('a browser pays on a sheet, and the cashier hears of it', async () => {
  const fetched = vi.fn(async () => new Response('{}'))
  vi.stubGlobal('fetch', fetched)
  const paid = pay('alipay', 'order=1')
  await vi.waitFor(() => sheets[0]!.answer(0))
  await paid
  expect(fetched).toHaveBeenCalledWith(
    expect.stringMatching(/cashier\/app$/),
    expect.objectContaining({ body: JSON.stringify({ channel: 'alipay', order: 'order=1' }) }),
  )
  const left = pay('wxpay', {})
  await vi.waitFor(() => sheets[0]!.answer(-1))
  await expect(left).rejects.toMatchObject({ reason: 'cancelled' })
  expect(fetched).toHaveBeenCalledTimes(1)
})

test('a recording ends by itself at its limit, and without a sound when cancelled', async () => {
  vi.useFakeTimers()
  const finish = vi.fn(async () => new Blob(['la']))
  playNext('startRecording', { value: finish })
  const long = await startRecording()
  await vi.advanceTimersByTimeAsync(59_000)
  expect(finish).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1000)
  expect((await long.sound).size).toBe(2)

  playNext('startRecording', { value: finish })
  const dropped = await startRecording()
  dropped.cancel()
  await expect(dropped.sound).rejects.toMatchObject({ reason: 'cancelled' })
  expect(finish).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})

test('a new sound ends the one before', async () => {
  const played: string[] = []
  vi.stubGlobal(
    'Audio',
    class {
      constructor(readonly src: string) {}
      play = async () => void played.push(this.src)
      pause = () => void played.push(`end of ${this.src}`)
    },
  )
  const first = playSound('a.mp3')
  playSound('b.mp3')
  await first.over
  expect(played).toEqual(['a.mp3', 'end of a.mp3', 'b.mp3'])
})

test('a link that brings the app back is for whoever asks first', async () => {
  expect(await takeLaunchText()).toBe('')
  play('launch', 'pexi:///packages/x')
  expect(await takeLaunchText()).toBe('pexi:///packages/x')
  expect(await takeLaunchText()).toBe('')
})

test('saving a previewed picture says how it went', async () => {
  // As the album's part finds it, which is loaded at the tap.
  const { playNext } = await import('./played')
  vi.stubGlobal('fetch', async () => new Response('picture'))
  for (const [outcome, text] of [
    ['done', '图片已保存'],
    ['refused', '保存失败'],
  ] as const) {
    playNext('saveToAlbum', outcome)
    await savePicture('https://a.example/1.jpg')
    expect(notice.text).toBe(text)
  }
})
