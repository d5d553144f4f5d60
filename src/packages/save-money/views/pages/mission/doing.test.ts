import { beforeEach, expect, test, vi } from 'vitest'
import type { PageRoute } from '@/app/page-table'
import { playNext } from '@/platform/device/played'
import { openPage, topPage } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { entries, entriesOf, tasks } from '#sandbox/content/earning/tasks/record'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { buyer } from '#sandbox/world/people'
import { showPage, type ShownPage } from '../../../../../../tests/show-page'

const mission = 'packages/save-money/views/pages/mission'
const job = '新款衬衫试穿返图'

let page: ShownPage
const entry = () =>
  entriesOf(
    page.sandbox.world,
    tasks(page.sandbox.world).find(({ name }) => name === job)!,
  ).find(({ doer }) => doer === buyer.user_code)!

beforeEach(async () => {
  page = await showPage(`${mission}/my-reward`)
  await page.waitFor(job)
})

test('proof goes out when it is complete, also without an answer, and stays in the form while the server refuses it', async () => {
  await page.tap(job)
  await page.waitFor('提交赚18.00元')
  const add = async (count: number) => {
    playNext('pickImages', {
      value: Array.from({ length: count }, (_, at) => new File([String(at)], `${at}.png`, { type: 'image/png' })),
    })
    await page.tap('添加图片')
  }
  await add(1)
  await page.waitFor('查看第1个')
  await page.tap('提交赚18.00元')
  await page.waitFor('请认真核对任务流程，再提交验证信息!\n还缺1张图片。')
  await page.tap('知道了')
  await add(1)
  await page.waitFor('查看第2个')
  await add(1)
  expect(notice.text).toBe('该任务只能上传2张图片')

  const send = async () => {
    await vi.waitFor(() => expect(page.view().querySelector('[aria-busy=true]')).toBeNull())
    await page.tap('提交赚18.00元')
    await page.waitFor('确认提交')
    await page.tap('确认提交')
  }
  disturbNext(page.sandbox.world, 'POST reward/auto_audit', { reply: { code: 500, message: '图片不清晰', data: null } })
  await send()
  await vi.waitFor(() => expect(notice.text).toBe('图片不清晰'))
  expect(callLog(page.sandbox.world).some(({ operation }) => operation === 'POST reward/submit')).toBe(false)
  disturbNext(page.sandbox.world, 'POST reward/submit', { lost: true })
  await send()
  await page.waitFor('任务提交成功')
  expect(entry()).toMatchObject({
    state: 2,
    pictures: [expect.stringContaining('http'), expect.stringContaining('http')],
  })
})

test('who lets the time pass is told, and finds the task over in the list', async () => {
  page.sandbox.world.advance(entry().deadline - page.sandbox.world.now() - 2000)
  await page.tap(job)
  await page.waitFor('提交赚18.00元')
  await vi.waitFor(() => expect(topPage()?.route).toBe(`${mission}/my-reward`))
  expect(entry().state).toBe(5)
  await vi.waitFor(() => expect(page.text()).toMatch(new RegExp(`${job}18.00任务结束，提交时间已过期`)))
})

test.each([
  ['task-detail', 1, '提交赚18.00元'],
  ['submit-results', 2, '任务提交成功'],
])('a phone whose clock is put forward takes nobody from %s', async (name, state, words) => {
  const { world } = page.sandbox
  const { id: rid } = entries(world).find((one) => one.doer === buyer.user_code && one.state === state)!
  await openPage(`${mission}/${name}` as PageRoute, { rid })
  await page.waitFor(words)
  await vi.waitFor(() => expect(page.view().querySelector('.time-left')).toBeTruthy())
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.setSystemTime(Date.now() + 172_800_000)
  world.advance(-172_800_000)
  const lastOf = (name: string) => callLog(world).findLastIndex(({ operation }) => operation === name)
  // The server is asked whether the time is over.
  await vi.waitFor(() => {
    const settled = lastOf('POST reward/execute_reward_user')
    expect(settled).toBeGreaterThan(0)
    expect(lastOf('GET reward/userDetail')).toBeGreaterThan(settled)
  })
  await page.waitFor(words)
  expect(notice.text).not.toBe('提交时间已过期')
  vi.useRealTimers()
})

test.each([false, true])(
  'whoever has signed up sees their entry, however often it takes to load (answer lost: %s)',
  async (lost) => {
    const { world } = page.sandbox
    const { id } = tasks(world).find(({ name }) => name.startsWith('探店打卡'))!
    await openPage(`${mission}/task-detail`, { signedUp: 1, rid: id })
    await vi.waitFor(() => expect(page.text()).toContain('报名赚6.50元'))
    if (lost) disturbNext(world, 'POST reward/applet', { lost })
    else disturbNext(world, 'GET reward/userDetail', { status: 500 })
    page.view().querySelector<HTMLElement>('.foot .earn')!.click()
    if (!lost) {
      await page.waitFor('加载失败，点击重试')
      await page.tap('加载失败，点击重试')
    }
    await page.waitFor('提交赚6.50元')
    expect(callLog(world).filter(({ operation }) => operation === 'POST reward/applet')).toMatchObject([
      { data: { reward_id: id } },
    ])
  },
)

test('a refused picture that was deleted stays so, also when the page is opened again', async () => {
  const open = async () => {
    await page.tap('大众点评收藏面馆')
    await page.waitFor('重新提交')
  }
  await open()
  await page.waitFor('查看第1个')
  await page.tap('删除')
  await page.tap('返回')
  await page.waitFor('我的悬赏')
  await open()
  expect(page.view().querySelector('[aria-label="查看第1个"]')).toBeNull()
})

test('an entry whose task is gone stands in the list by what it says itself', async () => {
  const gone = { id: 1, reward_id: 2, status: 5, project_name: '给新店拍照', unit_price: '3.00', rewards: null }
  const data = { items: [gone], pageInfo: { total: 1, totalPage: 1 } }
  disturbNext(page.sandbox.world, 'GET reward/my_applet_list', { reply: { code: 200, data } })
  await page.tap('已结束')
  await vi.waitFor(() => expect(page.text()).toMatch(/给新店拍照3\.00任务结束/))
})
