// Somebody writes a reward task and pays for it.
import { test } from 'vitest'
import { control, photo, takePhone } from './app'

const pages = 'packages/save-money/views/pages/mission'

test('a task is written, priced and paid, and published once it has been reviewed', async () => {
  const { page, top, open, tap } = await takePhone({ as: 'merchant' })
  await open(`${pages}/publish-task`)
  await tap(/探店体验/)
  await page.getByPlaceholder('请输入项目名称').fill('尝一口新到的荔枝')

  await tap('添加步骤')
  await tap('图文说明')
  // The wait begins before the tap that opens the chooser, or the event could pass unheard. It is
  // awaited later, since awaiting it here would block that very tap.
  const chooser = page.waitForEvent('filechooser')
  await tap('上传图片')
  await (await chooser).setFiles(photo())
  await top.getByRole('button', { name: '查看第1个' }).waitFor()
  await page.getByPlaceholder('请描述用户注意事项或操作说明').fill('在门口的果篮里，随便拿')
  await tap('确认添加')
  await top.getByText('步骤一：图文说明').waitFor()
  await tap('添加验证')
  await tap('收集信息')
  await page.getByPlaceholder('请输入让用户提供的验证内容:昵称、ID等').fill('甜不甜')
  await tap('确认添加')
  await top.getByText('步骤二：收集信息').waitFor()
  await tap(/谁可以完成任务/)
  await page.getByRole('group', { name: '角色' }).getByText('不限').click()
  await tap('确认')

  // What is written stays, wherever its writer has been.
  await tap('返回')
  // The same kind of task is chosen again and the next step taken without filling in anything. The
  // title checked at the very end was typed before this detour, so it shows that the draft was
  // kept.
  await tap(/探店体验/)
  await tap('下一步')
  await page.getByPlaceholder(/请输入任务数量/).fill('20')
  await page.getByPlaceholder(/请输入任务单价/).fill('3.50')
  // 20 tasks at 3.50 make 70.00; the total asked for is 7.00 higher, a tenth on top.
  await top.getByText('77.00').waitFor()
  await tap('确认发布')
  await tap('确认')
  await tap('支付宝')
  await page.getByText('用支付宝支付').click()
  await top.getByText('提交成功 请等待审核').waitFor()
  // Has to come after the task was handed in and before its details are opened, which are expected
  // to show it as published.
  await control('advance', { ms: 10_000 })
  await tap('查看任务详情')
  await top.getByText('任务发布中').waitFor()
  await top.getByText('探店体验 尝一口新到的荔枝').waitFor()
})
