// Somebody writes a reward task and pays for it.
import { expect, test } from 'vitest'
import { openPhone } from '../scripts/phone.mjs'
import { url } from './app'

const pages = 'packages/save-money/views/pages/mission'

test('a task is written, priced and paid, and published once it has been reviewed', async () => {
  const publisher = await openPhone(url, { as: 'merchant' })
  const { page, tap } = publisher
  const onTop = page.locator('.page.on-top')
  await publisher.open(`${pages}/publish-task`)
  await tap(/探店体验/)
  await page.getByPlaceholder('请输入项目名称').fill('尝一口新到的荔枝')

  await tap('添加步骤')
  await tap('图文说明')
  const chooser = page.waitForEvent('filechooser')
  await tap('上传图片')
  await (
    await chooser
  ).setFiles({
    name: 'litchi.svg',
    mimeType: 'image/svg+xml',
    buffer: Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="60" height="80"/>'),
  })
  await onTop.getByRole('button', { name: '查看第1个' }).waitFor()
  await page.getByPlaceholder('请描述用户注意事项或操作说明').fill('在门口的果篮里，随便拿')
  await tap('确认添加')
  await onTop.getByText('步骤一：图文说明').waitFor()
  await tap('添加验证')
  await tap('收集信息')
  await page.getByPlaceholder('请输入让用户提供的验证内容:昵称、ID等').fill('甜不甜')
  await tap('确认添加')
  await onTop.getByText('步骤二：收集信息').waitFor()
  await tap(/谁可以完成任务/)
  await page.getByRole('group', { name: '角色' }).getByText('不限').click()
  await tap('确认')

  // What is written stays, wherever its writer has been.
  await tap('返回')
  await tap(/探店体验/)
  await tap('下一步')
  await page.getByPlaceholder(/请输入任务数量/).fill('20')
  await page.getByPlaceholder(/请输入任务单价/).fill('3.50')
  await onTop.getByText('77.00').waitFor()
  await tap('确认发布')
  await tap('确认')
  await tap('支付宝')
  await page.getByText('用支付宝支付').click()
  await onTop.getByText('提交成功 请等待审核').waitFor()
  await page.request.post(`${url}/sandbox/control/advance`, { data: { ms: 10_000 } })
  await tap('查看任务详情')
  await onTop.getByText('任务发布中').waitFor()
  await onTop.getByText('探店体验 尝一口新到的荔枝').waitFor()
  expect(publisher.problems).toEqual([])
  await publisher.close()
})
