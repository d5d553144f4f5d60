import { expect, test, vi } from 'vitest'
import { claim, leads, userTasks } from '#sandbox/content/field/tasks'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { buyer } from '#sandbox/world/people'
import { playNext } from '@/platform/device/played'
import { goBack, openPage, topPage } from '@/platform/pages'
import { showPage } from '../../../../../tests/show-page'

const photo = () => playNext('pickImages', { value: [new File(['photo'], 'front.png', { type: 'image/png' })] })

test("who takes a task adds a shop's phone, and is paid when it has passed", async () => {
  const page = await showPage('packages/pexi/views/pages/clap/map-mode', { type: 'mobile' })
  await vi.waitFor(() => expect(page.text()).toContain('领取情报'))
  page.view().querySelector<HTMLElement>('.shop-card .button')!.click()
  await page.waitFor('去补充')
  await page.tap('去补充')
  await page.waitFor('已到店，拍摄门脸照（0/1）')
  await page.tap('添加电话')
  await page.type('请输入手机号', '123')
  await page.tap('提交')
  await page.waitFor('请输入正确的手机号或座机号')
  await page.type('请输入手机号', '138 2600 0000')
  photo()
  page.view().querySelector<HTMLElement>('[aria-label="添加图片"]')!.click()
  await page.waitFor('已到店，拍摄门脸照（1/1）')
  await vi.waitFor(() => expect(page.view().querySelector('[aria-busy=true]')).toBeNull())
  await page.tap('提交')
  await page.waitFor('提交成功！')
  await page.waitFor('恭喜您有机会获得')
  await page.tap('我知道了')

  page.sandbox.world.advance(3_600_000)
  page.view().querySelector<HTMLElement>('[aria-label="返回"]')!.click()
  await vi.waitFor(() => expect(topPage()!.route).toBe('packages/pexi/views/pages/clap/map-mode'))
})

test('who has moved on is shown the tasks of where they are now', async () => {
  const page = await showPage('packages/pexi/views/pages/clap/index')
  const { world } = page.sandbox
  await page.waitFor('领取情报')
  const there = { longitude: 113.88, latitude: 22.55 }
  playNext('locate', { value: there })
  await page.tap('地图模式')
  await vi.waitFor(() =>
    expect(callLog(world).findLast(({ operation }) => operation === 'GET shoot/task/list')?.data).toMatchObject({
      u_long: String(there.longitude),
    }),
  )
})

test('a new shop keeps what was entered until it is handed in, once', async () => {
  const page = await showPage('packages/pexi/views/pages/clap/record')
  await page.type('请输入门店招牌名称', '老街肠粉王')
  await page.tap('下一步')
  await page.waitFor('请上传至少一张门脸照')
  photo()
  page.view().querySelector<HTMLElement>('[aria-label="添加图片"]')!.click()
  await page.waitFor('拍摄门脸照（1/3）')
  await page.tap('获取定位')
  await vi.waitFor(() => expect(page.view().querySelector('textarea')!.value).toContain('深圳'))
  await vi.waitFor(() => expect(page.view().querySelector('.media-tiles [aria-busy=true]')).toBeNull())
  await page.tap('下一步')
  await page.waitFor('行业分类')
  await page.tap('行业分类')
  await page.waitFor('餐饮美食')
  await page.tap('餐饮美食')
  await page.tap('经营品类')
  await page.waitFor('小吃快餐')
  await page.tap('小吃快餐')
  await page.tap('添加电话')
  await page.type('请输入手机号/座机号', '0755-82345678')
  await page.tap('添加营业时间')
  const { world } = page.sandbox
  disturbNext(world, 'POST shoot/task/entering', { lost: true })
  await page.tap('提交')
  await page.waitFor('录入成功')
  expect(userTasks(world).filter(({ type }) => type === 'news')).toHaveLength(1)
})

test('who has found no shop, or has let the time run out, is back where they took the task', async () => {
  const page = await showPage('packages/pexi/views/pages/clap/my-task')
  const { world } = page.sandbox
  const { id } = claim(world, buyer.user_code, leads(world)[0]!)
  await openPage('packages/pexi/views/pages/clap/confirm-task', { task_id: id })
  await page.waitFor('你找到这家门店了吗？')
  const chosen = () => page.view().querySelector('[aria-checked=true]')?.textContent
  expect(chosen()).toContain('找到了')
  await page.tap('没找到')
  expect(chosen()).toContain('没找到')
  await page.tap('提交')
  await vi.waitFor(() => expect(topPage()!.route).toBe('packages/pexi/views/pages/clap/my-task'))

  await openPage('packages/pexi/views/pages/clap/confirm-task', { task_id: 9001 })
  await vi.waitFor(() => expect(topPage()!.route).toBe('packages/pexi/views/pages/clap/task-details'))
  await page.waitFor('删除')
  await page.tap('删除')
  await vi.waitFor(() => expect(topPage()!.route).toBe('packages/pexi/views/pages/clap/my-task'))

  // Another one was handed in on another phone.
  const other = claim(world, buyer.user_code, leads(world)[1]!)
  other.state = 'submitted'
  await openPage('packages/pexi/views/pages/clap/confirm-task', { task_id: other.id })
  await vi.waitFor(() => expect(topPage()!.route).toBe('packages/pexi/views/pages/clap/task-details'))
})

test('whose time runs out while they write about the shop is shown that, and then back where they took the task', async () => {
  const page = await showPage('packages/pexi/views/pages/clap/my-task')
  const { world } = page.sandbox
  const { id } = claim(world, buyer.user_code, leads(world)[0]!)
  await openPage('packages/pexi/views/pages/clap/confirm-task', { task_id: id })
  await openPage('packages/pexi/views/pages/clap/confirm-task-base', { task_id: id })
  world.advance(3 * 3_600_000)
  await openPage('packages/pexi/views/pages/clap/confirm-task-other', { task_id: id })
  await page.waitFor('任务已取消')
  page.view().querySelector<HTMLElement>('[aria-label="返回"]')!.click()
  await vi.waitFor(() => expect(topPage()!.route).toBe('packages/pexi/views/pages/clap/my-task'))
})

test("a phone whose clock is ahead ends nothing: the task's server says whether it runs", async () => {
  const page = await showPage('packages/pexi/views/pages/clap/my-task')
  const { world } = page.sandbox
  const task = claim(
    world,
    buyer.user_code,
    leads(world).find(({ type }) => type === 'mobile')!,
  )
  task.deadline = world.now() - 600_000
  const asked = () => callLog(world).filter(({ operation }) => operation === 'GET shoot/task/getTaskDetails').length
  await openPage('packages/pexi/views/pages/clap/supplement-task', { task_id: task.id })
  await vi.waitFor(() => expect(asked()).toBe(2))
  await page.tap('添加电话')
  await page.type('请输入手机号', '138 2600 0000')
  await page.tap('提交')
  await page.waitFor('请上传门脸照！')
  await goBack()
  await page.waitFor('去补充')
  await page.tap('去补充')
  const number = () => page.view().querySelector<HTMLInputElement>('[placeholder=请输入手机号]')?.value
  await vi.waitFor(() => expect(number()).toBe('138 2600 0000'))
  await goBack()
  await page.waitFor('去补充')
  task.state = 'ended'
  await page.tap('去补充')
  await page.waitFor('任务已取消')
})

test('a finished task that leaves the list keeps its reward, and its shop is not paid for again', async () => {
  const page = await showPage('packages/pexi/views/pages/clap/my-task')
  await page.waitFor('一间干洗店（莲花山公园店）')
  await openPage('packages/pexi/views/pages/clap/task-details', { task_id: 9002 })
  await page.waitFor('已完成！')
  await page.tap('删除')
  await vi.waitFor(() => expect(topPage()!.route).toBe('packages/pexi/views/pages/clap/my-task'))
  await vi.waitFor(() => expect(page.text()).not.toContain('一间干洗店（莲花山公园店）'))
  expect(page.text()).toMatch(/1\s*审核通过数量\s*5\s*获得奖励/)
  await openPage('packages/pexi/views/pages/clap/map-mode', { type: 'mobile' })
  await page.waitFor('领取情报')
  expect(page.text()).not.toContain('一间干洗店（莲花山公园店）')
})

test('the guide opens at the example asked for, also after its chapters could not be loaded at first', async () => {
  const page = await showPage('packages/pexi/views/pages/clap/record')
  disturbNext(page.sandbox.world, 'GET shoot/task/getShootArticleCategory', { status: 500 })
  await page.tap('查看示例')
  await page.waitFor('加载失败，点击重试')
  await page.tap('加载失败，点击重试')
  await page.waitFor('正对门脸，招牌文字完整清晰。有门牌号时，另外拍一张特写。')
})

test('what is known of a shop that was found stands there to be confirmed', async () => {
  const page = await showPage('packages/pexi/views/pages/clap/my-task')
  const { world } = page.sandbox
  const [lead] = leads(world)
  const { id } = claim(world, buyer.user_code, lead!)
  await openPage('packages/pexi/views/pages/clap/confirm-task-base', { task_id: id })
  await page.waitFor('以下信息是否正确？')
  const name = () => page.view().querySelector<HTMLInputElement>('input[maxlength="50"]')!.value
  const address = () => page.view().querySelector('textarea')!.value
  await vi.waitFor(() => expect([name(), address()]).toEqual([lead!.name, lead!.address]))
  await page.tap('获取定位')
  await vi.waitFor(() => expect(page.view().querySelector('.map')).toBeTruthy())
  expect(address()).toBe(lead!.address)
})
