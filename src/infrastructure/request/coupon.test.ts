import { expect, test, vi } from 'vitest'
import { notice } from '@/platform/ui'
import { CouponHttp } from './coupon'

test.each([
  { answer: '{"code":200,"data":[1]}', envelope: { code: 200, data: [1] }, toast: '' },
  { answer: '{"code":500,"data":[]}', envelope: { code: 500 }, toast: '系统繁忙，请稍后重试' },
  { answer: '<html>', envelope: {}, toast: '系统繁忙，请稍后重试' },
  { answer: undefined, envelope: {}, toast: '' },
])('$answer arrives as $envelope', async ({ answer, envelope, toast }) => {
  notice.text = ''
  vi.stubGlobal('fetch', async () => {
    if (answer === undefined) throw new Error('no network')
    return new Response(answer)
  })
  expect(await CouponHttp.ask('jingdong/get_elite')()).toEqual(envelope)
  expect(notice.text).toBe(toast)
})
