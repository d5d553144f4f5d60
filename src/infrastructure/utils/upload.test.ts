import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { loginAs } from '@/app/dev-tools'
import { notice } from '@/platform/ui'
import { wait } from '@/platform/wait'
import { disturbNext } from '#sandbox/core/controls'
import { createSandbox } from '#sandbox/index'
import { connect } from '../../../tests/connect'
import { uploadApiFile } from './upload'

const picture = new File(['12345'], 'cat.png', { type: 'image/png' })
let sandbox: ReturnType<typeof createSandbox>

beforeEach(async () => {
  sandbox = createSandbox()
  connect(sandbox)
  setActivePinia(createPinia())
  await loginAs('buyer')
  Object.assign(notice, { shown: false, text: '' })
})

test.each([
  ['the server refuses it', { reply: { code: 500, message: '图片含有违规内容' } }, '图片含有违规内容'],
  [
    'another code is no success either',
    { reply: { code: 1000, message: '今日上传已达上限', data: { image_url: '/1.png' } } },
    '今日上传已达上限',
  ],
  ['the address is missing', { reply: { code: 200, message: 'ok', data: { image_url: '' } } }, '上传失败，请稍后重试'],
  ['the answer is no JSON', { status: 502 }, '系统繁忙，请稍后重试'],
])('an upload has failed, and the user is told, when %s', async (_, disturbance, told) => {
  disturbNext(sandbox.world, 'POST v1/upload/image', disturbance)
  await expect(uploadApiFile('v1/upload/image', picture)).rejects.toBeTruthy()
  expect(notice).toMatchObject({ shown: true, text: told })
})

test.each([
  ['post/uploadImage', '请求错误'],
  ['upload/image', '请求失败'],
] as const)('without an answer to %s the user is told as well, and only has to try again', async (operation, told) => {
  vi.spyOn(sandbox.app, 'request').mockImplementation(async (address) => {
    if (String(address).endsWith(operation)) throw new Error('offline')
    return Response.json({ status: 200, code: 200, data: { token: 'mall' } })
  })
  await expect(uploadApiFile(operation, picture)).rejects.toBeTruthy()
  expect(notice.text).toBe(told)
})

/** Requests that fulfil this never arrive. */
function cut(isCut: (address: string) => boolean) {
  const tries: string[] = []
  const { request } = sandbox.app
  vi.spyOn(sandbox.app, 'request').mockImplementation(async (address, ...rest) => {
    tries.push(String(address))
    if (isCut(String(address))) throw new Error('offline')
    return request(address, ...rest)
  })
  return { uploads: () => tries.filter((address) => address.endsWith('uploadImage')).length }
}

test('a picture that can be called off waits for a network, also where the phone believes to have one', async () => {
  let hasNetwork = false
  const { uploads } = cut(() => !hasNetwork)
  const steps: unknown[] = []
  const { signal } = new AbortController()
  const stored = uploadApiFile('post/uploadImage', picture, { signal, onProgress: (percent) => steps.push(percent) })
  await vi.waitFor(() => expect(steps).toEqual([undefined]))
  hasNetwork = true
  expect((await stored).data.image_url).toMatch(/cat|png/)
  expect([uploads(), steps.at(-1), notice.text]).toEqual([2, 100, ''])
})

test('who calls a waiting picture off is told nothing, and it is sent no more', async () => {
  const { uploads } = cut(() => true)
  const calling = new AbortController()
  const stored = uploadApiFile('post/uploadImage', picture, {
    signal: calling.signal,
    onProgress: () => calling.abort(),
  })
  await expect(stored).rejects.toBeTruthy()
  expect([uploads(), notice.text]).toEqual([1, ''])
})

test('a picture that the server never answers, though it is there, is given up after a second try', async () => {
  const { uploads } = cut((address) => address.endsWith('uploadImage'))
  const { signal } = new AbortController()
  await expect(uploadApiFile('post/uploadImage', picture, { signal })).rejects.toBeTruthy()
  expect([uploads(), notice.text]).toEqual([2, '请求错误'])
})

test('what broke off while the app lay behind goes once more when it is back', async () => {
  const look = (state: 'hidden' | 'visible') => {
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state)
    document.dispatchEvent(new Event('visibilitychange'))
  }
  const { uploads } = cut(() => document.visibilityState === 'hidden')
  look('hidden')
  const stored = uploadApiFile('post/uploadImage', picture)
  await vi.waitFor(() => expect(uploads()).toBe(1))
  await wait(50)
  expect(uploads()).toBe(1)
  look('visible')
  expect((await stored).data.url).toBeTruthy()
})

test('a voice message takes its length along, the mall its own token', async () => {
  const voice = await uploadApiFile('v1/upload/voice', new Blob(['la'], { type: 'audio/aac' }), {
    fields: { seconds: 12 },
  })
  expect(voice.data).toEqual({ voice_url: expect.stringMatching(/\/uploads\/.*\.aac$/), seconds: 12 })
  expect((await uploadApiFile('upload/image', picture)).data.path).toMatch(/\.png$/)
})
