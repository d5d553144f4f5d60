import { expect, test, vi } from 'vitest'
import { playNext } from '@/platform/device/played'
import { openPage, topPage } from '@/platform/pages'
import { reports } from '#sandbox/content/reports'
import { showPage } from '../../../../../tests/show-page'

const mine = 'packages/pexi/views/pages/mine'

test.each([
  ['a page about somebody', `${mine}/user_report`, ['网络暴力', '网暴他人'], '确定'],
  ['a chat, where the first step is left out', `${mine}/user_report_dtl`, ['侮辱谩骂'], '取消'],
] as const)('a report from %s ends there', async (_, route, steps, end) => {
  const { world, view, tap, type, waitFor } = await showPage(`${mine}/user-page`, { user_id: 4 })
  await openPage(route, { user_id: 4, type: '' })
  for (const step of steps) {
    await waitFor(step)
    await tap(step)
  }
  await waitFor('举报描述：')
  await type('请描述您的问题', '一直在评论里骂人')
  await tap('提交')
  await waitFor('请上传图片！')
  playNext('pickImages', { value: [new File(['1'], '1.png', { type: 'image/png' })] })
  await tap('上传图片')
  await vi.waitFor(() => expect(view().querySelector('.media-tiles img[src*=uploads]')).not.toBeNull())
  await tap('提交')
  await waitFor('举报成功')
  await tap(end)
  await vi.waitFor(() => expect(topPage()!.route).toBe(`${mine}/user-page`))
  expect(reports(world)).toMatchObject([
    { link_id: '4', reason: steps.at(-1), describe: '一直在评论里骂人', img: [expect.any(String)] },
  ])
})
