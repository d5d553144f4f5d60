import { afterEach, expect, test, vi } from 'vitest'
import { goBack, openPage, topPage } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { usePostsStore } from '@/store/modules/posts'
import { feed } from '#sandbox/content/posts/record'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { buyer } from '#sandbox/world/people'
import { posts } from '#sandbox/world/texts'
import { showPage, type ShownPage } from '../../../tests/show-page'
import { takeAdvert } from './adverts'

const tabbar = 'packages/save-money/views/pages/tabbar'
const { id } = posts.find(({ type }) => type === 'video')!
afterEach(() => void vi.useRealTimers())

test('adverts come at every fifth video, ten at most, and again after a day without one', () => {
  vi.useFakeTimers()
  const shown = (from: number, to: number) => {
    const places = []
    for (let at = from; at < to; at++) if (takeAdvert(at)) places.push(at)
    return places
  }
  expect(shown(1, 12)).toEqual([5, 10])
  expect(shown(12, 100)).toHaveLength(8)
  vi.advanceTimersByTime(86_400_001)
  expect(shown(101, 106)).toEqual([105])
})

test('half a minute of videos is reported once a visit, for the video on the screen; a shorter one never', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const reports = (page: ShownPage) =>
    callLog(page.sandbox.world).filter(({ operation }) => operation === 'POST task/center/completeTask')
  const page = await showPage(`${tabbar}/shopping`)
  await vi.waitFor(() => expect(page.view().querySelector('.words')).toBeTruthy())
  await vi.advanceTimersByTimeAsync(31_000)
  expect(reports(page)).toHaveLength(1)
  expect(reports(page)[0]!.data).toMatchObject({
    task_tag: 'task_browse_video',
    link_id: expect.stringMatching(/^\d+$/),
  })
  await vi.advanceTimersByTimeAsync(60_000)
  expect(reports(page)).toHaveLength(1)

  await goBack()
  await openPage(`${tabbar}/shopping`)
  await vi.advanceTimersByTimeAsync(20_000)
  await openPage('packages/pexi/views/pages/home/search')
  await goBack()
  await vi.advanceTimersByTimeAsync(31_000)
  expect(reports(page)).toHaveLength(1)
})

test('a video that was deleted says so and leads back', async () => {
  const page = await showPage('packages/pexi/views/pages/home/search')
  disturbNext(page.sandbox.world, 'GET home/postDetail', { reply: { code: 200, data: [] } })
  await openPage('packages/pexi/views/pages/home/video-detail', { id })
  await vi.waitFor(() => expect(notice.text).toBe('作品已被用户删除'))
  await vi.waitFor(() => expect(topPage()!.route).toBe('packages/pexi/views/pages/home/search'))
})

test('the video that was tapped stands there while those after it are on their way, and stays', async () => {
  const page = await showPage('packages/pexi/views/pages/home/search')
  const tapped = await usePostsStore().load(id)
  disturbNext(page.sandbox.world, 'GET home/videoDetailRandom', { delay: 300 })
  await openPage('packages/pexi/views/pages/home/video-detail', { id })
  const [player, ...others] = page.view().querySelectorAll('video')
  expect(others).toEqual([])
  expect(page.text()).toContain(tapped!.title)
  await vi.waitFor(() => expect(page.view().querySelectorAll('video').length).toBeGreaterThan(1))
  expect(page.view().querySelector('video')).toBe(player)
})

test('videos go on until there are no more, though they come by chance', async () => {
  const page = await showPage('packages/pexi/views/pages/home/video-detail', { id })
  const column = await vi.waitFor(() => page.view().querySelector('.column') ?? expect.fail('no videos'))
  const all = feed({ world: page.sandbox.world, viewer: buyer }).filter(({ type }) => type === 3)
  const seen = new Set<string>()
  const swipe = (name: string, clientY: number) =>
    column.dispatchEvent(Object.assign(new Event(name), { touches: [{ clientX: 0, clientY }] }))
  await vi.waitFor(async () => {
    seen.add(page.view().querySelector('.column > :not([inert]) .words')!.textContent!)
    swipe('touchstart', 400)
    swipe('touchmove', 100)
    swipe('touchend', 100)
    expect(notice.text).toBe('暂无更多视频')
  })
  expect(seen.size).toBe(all.length)
})
