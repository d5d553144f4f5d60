import { expect, test, vi } from 'vitest'
import { playNext } from '@/platform/device/played'
import { openPage, topPage } from '@/platform/pages'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { showPage } from '../../../tests/show-page'

const social = 'packages/pexi/views/pages/mine/pages'
const earning = 'packages/save-money/views/pages/mine'
const picture = (name: string, size = 10) => new File([new Uint8Array(size)], name, { type: 'image/png' })

test('a suggestion begun in one area goes on in the other, and stays until it is sent', async () => {
  const { world, view, tap, type, waitFor } = await showPage(`${social}/product_recommend`)
  await type('请填写您的建议内容，感谢您的支持', '想要倍速播放')
  await tap('提交')
  await waitFor('请上传图片')
  playNext('pickImages', { value: [picture('1.png'), picture('large.png', 5 * 2 ** 20 + 1), picture('2.png')] })
  await tap('上传图片')
  await tap('图片')
  await waitFor('图片大小不能超过5MB')

  await openPage(`${earning}/product_recommend`)
  await vi.waitFor(() => expect(view().querySelectorAll('.media-tiles img')).toHaveLength(2))
  await type('留下联系方式，可更快解决问题', '13800000001')
  await vi.waitFor(() => expect(view().querySelector('[aria-busy=true]')).toBeNull())
  disturbNext(world, 'POST user/submitFeedback', { reply: { code: 500, message: '稍后再试' } })
  await tap('提交')
  await waitFor('稍后再试')
  await tap('提交')
  await vi.waitFor(() => expect(topPage()!.route).toBe(`${social}/feedback`))
  await waitFor('想要倍速播放')
  const { media } = callLog(world).findLast(({ operation }) => operation === 'POST user/submitFeedback')!.data as {
    media: string
  }
  expect(media.split(',')).toHaveLength(2)
})

test('a record tells how far it has come', async () => {
  const { tap, waitFor, text, world } = await showPage(`${social}/feedback`)
  await waitFor('希望视频可以倍速播放，看教学的时候太慢了')
  await tap('希望视频可以倍速播放，看教学的时候太慢了')
  await waitFor('您的问题已提交')
  expect(text()).not.toContain('平台已处理')
  world.advance(86_400_000)
  await openPage(`${social}/feedback_detail`, { id: 4 })
  await waitFor('您反馈的问题已提交，我们会尽快为您处理')
  expect(text()).toContain('平台已处理')
})
