import { expect, test, vi } from 'vitest'
import { playNext } from '@/platform/device/played'
import { goBack, openPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { notice } from '@/platform/ui'
import { storedTile } from '@/views/forms/uploads'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { showPage } from '../../../../../../../tests/show-page'
import { isContact } from './contact'

test.each([
  ['13800000001', true],
  ['a|b@mail.example.com', true],
  ['a..b@example.com', false],
  ['_a@example.com', false],
  ['a@example.info', false],
  ['12800000001', false],
])('the mall can answer to %s: %s', (contact, expected) => expect(isContact(contact)).toBe(expected))

const form = 'packages/mall/views/pages/users/feedback/index'

test('feedback goes out under its category, and a failure costs nothing that was typed', async () => {
  const { world, tap, type, waitFor } = await showPage(form)
  await waitFor('物流问题')
  await tap('物流问题')
  await tap('包裹破损')
  await type('请输入文字', '箱子破了')
  await tap('提交反馈')
  await waitFor('请上传图片')
  playNext('pickImages', { value: [new File([new Uint8Array(9)], 'box.png', { type: 'image/png' })] })
  await tap('添加图片')
  await waitFor('查看第1个')
  await type('请填写您的姓名', '林一舟')
  await type('请填写您的电话或邮箱', '13800000001')
  disturbNext(world, 'POST user/feedback', { reply: { status: 400, message: '稍后再试' } })
  await tap('提交反馈')
  await waitFor('稍后再试')
  disturbNext(world, 'POST user/feedback', { lost: true })
  await tap('提交反馈')
  await waitFor('反馈提交成功')
  const sent = callLog(world)
    .filter(({ operation }) => operation === 'POST user/feedback')
    .map(({ data }) => data)
  expect(sent).toEqual([expect.objectContaining({ type: 21, content: '箱子破了', realname: '林一舟' })])
  await tap('我知道了')
  await tap('反馈记录')
  await waitFor('箱子破了')
})

test('what is being written stays when an earlier feedback arrives late', async () => {
  storage.set('mall_feedback', {
    content: '箱子破了',
    images: [storedTile('/box.png')],
    realname: '林一舟',
    contact: '13800000001',
  })
  const { world, tap, type, view } = await showPage('packages/mall/views/pages/users/feedback/list')
  await openPage(form)
  disturbNext(world, 'POST user/feedback', { delay: 400 })
  await tap('提交反馈')
  await goBack()
  await openPage(form)
  await type('请输入文字', '还少了一件')
  await vi.waitFor(() => expect(notice.text).toBe('提交成功'))
  expect(view().querySelector('textarea')!.value).toBe('还少了一件')
})
