import { expect, test, vi } from 'vitest'
import { goBack } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { blockUser } from '@/views/posts/reactions'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { posts } from '#sandbox/world/texts'
import { showPage, type ShownPage } from '../../../../../tests/show-page'

const title = '做一张凳子要几天'
const { id, author } = posts.find((post) => post.title === title)!
const sent = ({ sandbox }: ShownPage, operation: string) =>
  callLog(sandbox.world).filter((call) => call.operation === operation).map(({ data }) => data)
const likes = (page: ShownPage) => page.view().querySelector('[aria-label="点赞"], [aria-label="取消点赞"]')!

test('what is liked on its own page shows as liked where it was found, and a double tap is one like', async () => {
  const page = await showPage('packages/pexi/views/pages/home/search')
  await page.type('请输入搜索内容', '凳子')
  page.view().querySelector('form')!.dispatchEvent(new Event('submit'))
  await page.waitFor(title)
  const before = likes(page).getAttribute('aria-pressed')
  page.view().querySelector<HTMLElement>('.cover')!.click()
  await page.waitFor('说点什么...')
  const bar = page.view().querySelector<HTMLElement>('.bar [aria-pressed]')!
  bar.click()
  bar.click()
  await vi.waitFor(() => expect(bar.getAttribute('aria-pressed')).not.toBe(before))
  await goBack()
  expect(likes(page).getAttribute('aria-pressed')).not.toBe(before)
  expect(sent(page, 'POST post/like')).toEqual([{ id }])
})

test('the posts of somebody who is blocked leave the lists at once', async () => {
  const page = await showPage('packages/pexi/views/pages/home/search')
  await page.type('请输入搜索内容', '凳子')
  page.view().querySelector('form')!.dispatchEvent(new Event('submit'))
  await page.waitFor(title)
  await blockUser(author, true)
  await vi.waitFor(() => expect(page.text()).not.toContain(title))
})

test('an answer that was not sent stays in the field; once sent it stands below its comment and counts', async () => {
  const page = await showPage('packages/pexi/views/pages/home/essay', { id })
  await vi.waitFor(() => expect(page.text()).toMatch(/评论（\d+）/))
  const count = () => Number(/评论（(\d+)）/.exec(page.text())![1])
  const before = count()
  // The second row is the answer to the first.
  page.view().querySelectorAll<HTMLElement>('.answer')[1]!.click()
  await page.waitFor('发送')
  const field = document.querySelector('textarea')!
  field.value = '下次教我'
  field.dispatchEvent(new Event('input'))
  disturbNext(page.sandbox.world, 'POST post/comment', { reply: { code: 500, message: '服务器开小差了' } })
  await page.tap('发送')
  await vi.waitFor(() => expect(notice.text).toBe('服务器开小差了'))
  expect(field.value).toBe('下次教我')
  await page.tap('发送')
  await vi.waitFor(() => expect(count()).toBe(before + 1))
  expect(page.text()).toContain('下次教我')
  const [answer] = sent(page, 'POST post/comment') as { comment_pid: number, comment_rid: number }[]
  expect(answer!.comment_rid).not.toBe(answer!.comment_pid)
})
