import { expect, test, vi } from 'vitest'
import { bills, payBill } from '#sandbox/core/bills'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { review } from '#sandbox/content/earning/tasks/life'
import { entriesOf, tasks } from '#sandbox/content/earning/tasks/record'
import { playNext } from '@/platform/device/played'
import { goBack, openPage, topPage } from '@/platform/pages'
import { dialogs, holdsTaps } from '@/platform/ui'
import { useMineStore } from '@/store/modules/mine'
import { forgetPlace, showPage, type ShownPage } from '../../../../../../tests/show-page'

const pages = 'packages/save-money/views/pages/mission'
const arrives = (end: string) => vi.waitFor(() => expect(topPage()!.route).toContain(end))

const open = (unique_tag: string, default_title: string, id: number) =>
  showPage(`${pages}/publish-task-details`, { params: JSON.stringify({ unique_tag, default_title, id }) })

async function payBy(shown: ShownPage, way: string) {
  await shown.waitFor(way)
  await shown.tap(way)
}

test('a task is written, priced and paid; nothing typed goes when the server refuses or fails', async () => {
  const shown = await open('other', '其他任务', 7)
  await shown.waitFor('添加步骤')
  await shown.tap('下一步')
  await shown.waitFor('请添加任务步骤')

  await shown.type('请输入任务名称', '帮忙浇花')
  await shown.tap('添加步骤')
  await shown.tap('邀请码')
  await shown.type('请输入邀请码', 'FLOWER')
  await shown.type('请描述用户注意事项或操作说明', '不能刷单')
  await shown.tap('确认添加')
  await shown.waitFor('内容含有违规信息“刷单”，请修改后重试')
  await shown.type('请描述用户注意事项或操作说明', '到店报暗号')
  await shown.tap('确认添加')
  await shown.waitFor('步骤一：邀请码')

  await shown.tap('添加验证')
  await shown.tap('收集信息')
  await shown.type('请输入让用户提供的验证内容:昵称、ID等', '浇了几盆')
  // The sheet for steps lies closed before the one for proofs.
  ;[...shown.view().querySelectorAll('button')].findLast(({ textContent }) => textContent === '确认添加')!.click()
  await shown.waitFor('步骤二：收集信息')
  await shown.tap('下移')
  await shown.waitFor('当前步骤不可下移')

  await shown.tap('谁可以完成任务未设置')
  await shown.tap('会员')
  await shown.tap('确认')
  await shown.waitFor('已设置')
  await shown.tap('下一步')
  await shown.type('请输入任务数量，至少5个', '4')
  await shown.type('请输入任务单价，至少0.50元', '1.01')
  await shown.tap('确认发布')
  await shown.waitFor('任务数量不能低于5个')
  await shown.type('请输入任务数量，至少5个', '5')
  await shown.waitFor('5.55')

  for (const [disturbance, outcome] of [
    [{ reply: { code: 500, message: '服务器开小差了' } }, '服务器开小差了'],
    // An order that was made all the same isn't paid.
    [{ lost: true }, '请求失败'],
    [undefined, '用支付宝支付'],
  ] as const) {
    if (disturbance) disturbNext(shown.sandbox.world, 'POST reward/add', disturbance)
    await shown.tap('确认发布')
    await shown.tap('确认')
    await payBy(shown, '支付宝')
    await shown.waitFor(outcome)
  }
  await payBy(shown, '用支付宝支付')
  await arrives('mission/task-result')
  const [task] = tasks(shown.sandbox.world)
  expect(task).toMatchObject({
    name: '帮忙浇花',
    places: 5,
    price: 1.01,
    paid: 5.55,
    once: true,
    state: 3,
    audience: { role: [1] },
  })
  expect(task!.procedure).toMatchObject([{ link: 'FLOWER', text: '到店报暗号' }])
})

test('a change that is still being checked goes to its own step, whatever is written by then', async () => {
  const shown = await open('other', '其他任务', 7)
  await shown.waitFor('添加步骤')
  const note = '请描述用户注意事项或操作说明'
  for (const [kind, text] of [
    ['链接', '先浇花'],
    ['邀请码', '再拍照'],
  ] as const) {
    await shown.tap('添加步骤')
    await shown.tap(kind)
    await shown.type(`请输入${kind}`, 'https://flower.example')
    await shown.type(note, text)
    await shown.tap('确认添加')
    await shown.waitFor(text)
  }
  const edit = (at: number) =>
    [...shown.view().querySelectorAll<HTMLElement>('button')]
      .filter(({ textContent }) => textContent?.trim() === '编辑')
      [at]!.click()
  edit(0)
  await shown.type(note, '先松土')
  disturbNext(shown.sandbox.world, 'POST reward/auto_audit', { delay: 500 })
  await shown.tap('确认修改')
  await shown.tap('关闭')
  edit(1)
  await shown.waitFor('先松土')
  await shown.waitFor('再拍照')
  await shown.waitFor('编辑步骤')
})

test('another project brings its own proofs, and keeps what was written if that is wished', async () => {
  const shown = await open('download', '下载注册', 3)
  await shown.waitFor('应用首页截图')
  await shown.tap('注册小程序')
  await shown.tap('保存')
  await vi.waitFor(() => expect(shown.view().querySelector('[aria-pressed=true]')!.textContent).toContain('注册小程序'))
  expect(shown.text()).toContain('应用首页截图')
  await shown.tap('注册账号')
  await shown.tap('清除')
  await shown.waitFor('个人中心截图')
})

test('proofs that nobody can change go with their project, whatever is kept', async () => {
  const shown = await open('video_channel_like', '视频号互动', 2)
  await shown.waitFor('点赞后的视频截图')
  // Nothing is written yet, so nothing is asked.
  await shown.tap('点赞并关注')
  await shown.waitFor('关注后的主页截图')
  await shown.type('请输入视频号ID', 'sphQuvaro')
  await shown.tap('点赞')
  await shown.tap('保存')
  await vi.waitFor(() => expect(shown.text()).not.toContain('关注后的主页截图'))
  expect(shown.view().querySelector<HTMLInputElement>('[placeholder=请输入视频号ID]')!.value).toBe('sphQuvaro')
})

test('a copy of a task whose project is gone asks for what another project does', async () => {
  const shown = await showPage(`${pages}/mission-center`)
  const task = tasks(shown.sandbox.world).find(({ name }) => name === '点赞并关注')!
  task.category = 2
  await copy(shown, task)
  await shown.waitFor('点赞后的视频截图')
  expect(shown.text()).not.toContain('关注后的主页截图')
})

test('a proof that was deleted stays so when another one is refused', async () => {
  const shown = await open('download', '下载注册', 3)
  await shown.waitFor('应用首页截图')
  await shown.tap('删除')
  await shown.tap('确定')
  await vi.waitFor(() => expect(shown.text()).not.toContain('应用首页截图'))
  await shown.tap('添加验证')
  await shown.tap('收集信息')
  await shown.type('请输入让用户提供的验证内容:昵称、ID等', '刷单号')
  const categories = () =>
    callLog(shown.sandbox.world).filter(({ operation }) => operation === 'GET reward/category').length
  const before = categories()
  await shown.tap('确认添加')
  await shown.waitFor('内容含有违规信息“刷单”，请修改后重试')
  await vi.waitFor(() => expect(categories()).toBe(before + 2))
  await shown.tap('关闭')
  expect(shown.text()).not.toContain('应用首页截图')
})

/** The page of a task of one's own. */
async function openTask(name: string) {
  const shown = await showPage(`${pages}/mission-center`)
  const task = tasks(shown.sandbox.world).find((one) => one.name === name)!
  await openPage(`${pages}/task-publish`, { rid: task.id })
  return { shown, task }
}

/** Copies a task, up to the choice of how to pay. */
async function copy(shown: ShownPage, { id }: { id: number }) {
  await openPage(`${pages}/task-detail`, { signedUp: 1, rid: id })
  await shown.waitFor('更多')
  await vi.waitFor(async () => {
    await shown.tap('更多')
    await shown.tap('发布相同任务')
  })
  await arrives('publish-task-details')
}
async function order(shown: ShownPage) {
  await shown.waitFor('下一步')
  await shown.tap('下一步')
  await shown.tap('确认发布')
  await shown.tap('确认')
  await payBy(shown, '微信支付')
}

test('a copy that was paid for after its page had gone is not paid for again', async () => {
  const { shown, task } = await openTask('周末徒步路线问卷')
  const { world } = shown.sandbox
  await copy(shown, task)
  await order(shown)
  const bill = await vi.waitFor(() => {
    const [name] = [...bills(world)].find(([, { title, state }]) => title.includes(task.name) && state === 'open')!
    return name
  })
  await vi.waitFor(() =>
    expect(callLog(world).map(({ operation }) => operation)).toContain('POST pay/getOrderPayChannel'),
  )
  await goBack()
  payBill(world, bill)
  await copy(shown, task)
  await arrives('mission/task-result')
  expect(tasks(world).filter(({ name }) => name === task.name)).toHaveLength(2)
})

test('a task for those near its publisher is not ordered while nobody knows where that is', async () => {
  const { shown, task } = await openTask('周末徒步路线问卷')
  Object.assign(task.audience, { range_type: 3, range_value: '1' })
  await copy(shown, task)
  await forgetPlace()
  playNext('locate', { value: null })
  await order(shown)
  await shown.waitFor('获取位置失败')
  dialogs[0]!.answer(false)
  await vi.waitFor(() => expect(holdsTaps(topPage()!)).toBe(false))
  expect(callLog(shown.sandbox.world).map(({ operation }) => operation)).not.toContain('POST reward/add')
})

test('what has been reviewed elsewhere waits no longer', async () => {
  const { shown, task } = await openTask('莲花山日落机位打卡')
  const waiting = () => [...shown.view().querySelectorAll<HTMLElement>('.reviews .button')]
  await vi.waitFor(() => expect(waiting()).toHaveLength(3))
  waiting()[0]!.click()
  await shown.waitFor('审核结果')
  for (const entry of entriesOf(shown.sandbox.world, task))
    if (entry.state === 2) review(shown.sandbox.world, entry, true)
  await shown.tap('确认')
  await shown.waitFor('这条提交已经处理过了')
  await shown.waitFor('暂无任务审核')
  await vi.waitFor(() => expect(shown.view().querySelector('[aria-label="审核结果"]')).toBeNull())
})

test('a paused task gets a higher price and other steps', async () => {
  const { shown, task } = await openTask('周末徒步路线问卷')
  await shown.waitFor('任务已暂停')
  await shown.tap('加价')
  await shown.type('请输入提升单价', '1.5')
  await shown.tap('确认提升')
  await shown.waitFor('提升单价要高于任务单价')
  await shown.type('请输入提升单价', '2')
  await shown.waitFor('12.65')
  // Somebody passes meanwhile.
  task.crowd += 1
  await shown.tap('确认提升')
  await payBy(shown, '支付宝')
  await shown.waitFor('金额有变化，请核对后重新确认')
  await shown.tap('加价')
  await shown.waitFor('12.10')
  await shown.tap('确认提升')
  await payBy(shown, '支付宝')
  await payBy(shown, '用支付宝支付')
  await shown.waitFor('温馨提示')
  await shown.tap('确认')
  await shown.waitFor('2.00元')

  await shown.tap('修改')
  await arrives('publish-task-details')
  await shown.waitFor('项目名称')
  await shown.type('请输入项目名称', '徒步问卷')
  await shown.tap('保存')
  await shown.tap('确认')
  await payBy(shown, '支付宝')
  await arrives('mission/task-publish')
  await shown.waitFor('问卷反馈 徒步问卷')
  expect(task).toMatchObject({ price: 2, places: 40, state: 2 })
})

test('a fee that was another one when its page opened is right at the next try', async () => {
  const { shown } = await openTask('周末徒步路线问卷')
  await shown.waitFor('任务已暂停')
  useMineStore().configDefaults.reward_service_charge = 5
  await shown.tap('加量')
  await shown.type('请输入增加数量', '10')
  await shown.waitFor('15.75')
  await shown.tap('确认增加')
  await payBy(shown, '支付宝')
  await shown.waitFor('金额有变化，请核对后重新确认')
  await shown.tap('加量')
  await shown.waitFor('16.50')
})

test('a task that was deleted without an answer is gone, and its page with it', async () => {
  const { shown } = await openTask('给徒步照片投票')
  await shown.waitFor('任务已结束')
  disturbNext(shown.sandbox.world, 'DELETE reward/delete', { lost: true })
  await shown.tap('删除')
  await shown.tap('确定')
  await shown.waitFor('删除成功')
  await arrives('mission/mission-center')
})
