import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { loginAs } from '@/app/dev-tools'
import { notice } from '@/platform/ui'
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
  notice.shown = false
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

test('a voice message takes its length along, the mall its own token', async () => {
  const voice = await uploadApiFile('v1/upload/voice', new Blob(['la'], { type: 'audio/aac' }), {
    fields: { seconds: 12 },
  })
  expect(voice.data).toEqual({ voice_url: expect.stringMatching(/\/uploads\/.*\.aac$/), seconds: 12 })
  expect((await uploadApiFile('upload/image', picture)).data.path).toMatch(/\.png$/)
})
