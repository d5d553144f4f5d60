// Two people in two windows: a group is founded, talked in, led and left.
import { expect, test } from 'vitest'
import { photo, takePhone, type Phone } from './app'

const pages = 'packages/pexi/views/pages'

const reads = (phone: Phone, text: string | RegExp) => phone.top.getByText(text).last().waitFor()
const confirm = ({ page }: Phone) => page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
const on = (phone: Phone, name: string) => phone.isAt(`group-chat/${name}`)

async function chooseMember(phone: Phone, name: string, save: string) {
  await phone.top.getByRole('checkbox', { name }).click()
  await phone.tap(save)
}

test('a group from its first day to the day its founder leaves', async () => {
  const founder = await takePhone({ as: 'buyer' })
  const friend = await takePhone({ as: 'merchant' })

  await founder.open(`${pages}/group-chat/my-chat-list`)
  await founder.tap('创建群聊')
  await founder.page.getByPlaceholder('请输入名称，2-10字').fill('周五电影夜')
  await founder.page.getByPlaceholder('请输入群简介，2-50字').fill('每周五晚上八点，一起看老片')
  await founder.tap(/请选择群分类/)
  await founder.tap('同城交友')
  await founder.tap('群头像')
  await founder.pick('更换图片', photo())
  await founder.tap('上传')
  await on(founder, 'create-chat')
  await founder.tap('创建')
  await on(founder, 'group-chat')

  await founder.tap('群设置')
  await founder.tap('添加')
  await chooseMember(founder, '许嘉禾', '保存')
  await on(founder, 'manage')
  await founder.tap('返回')
  await reads(founder, '林一舟 邀请 许嘉禾 加入了群聊')

  await friend.open(`${pages}/home/messagev2`)
  await friend.tap('群聊')
  await friend.tap(/周五电影夜/)
  await on(friend, 'group-chat')

  // A text that calls somebody, a voice, a picture
  const field = founder.top.getByPlaceholder('请输入消息..')
  await field.pressSequentially('这周看什么@')
  await founder.top.locator('.letter-list').getByText('许嘉禾').click()
  await founder.tap('发送')
  await friend.tap('有人@你')
  await founder.page.evaluate(() => {
    const sound = new Blob(['la'], { type: 'audio/mpeg' })
    window.quvaro!.playNext('askPermission', { value: 1 })
    window.quvaro!.playNext('startRecording', { value: () => Promise.resolve(sound) })
    window.quvaro!.playNext('pickImages', {
      value: [new File(['<svg xmlns="http://www.w3.org/2000/svg"/>'], 'a.svg', { type: 'image/svg+xml' })],
    })
  })
  await founder.tap('语音')
  await founder.top.getByText('按住说话').hover()
  await founder.page.mouse.down()
  await founder.top.getByText('松开发送').first().waitFor()
  // Less than a second counts as a slip.
  await founder.page.waitForTimeout(1100)
  await founder.page.mouse.up()
  await friend.top.getByRole('button', { name: '语音消息' }).waitFor()
  await founder.tap('输入文字')
  await founder.tap('更多')
  await founder.page.getByRole('button', { name: '图片', exact: true }).click()
  await friend.top.getByRole('button', { name: '查看图片' }).waitFor()

  // Taken back for both
  const text = founder.top.getByText('这周看什么')
  await text.hover()
  await founder.page.mouse.down()
  const recall = founder.top.getByRole('menuitem', { name: '撤回' })
  await recall.waitFor()
  await founder.page.mouse.up()
  await recall.click()
  await reads(friend, '林一舟撤回了一条消息')
  await expect.poll(() => friend.top.getByText('这周看什么').count()).toBe(0)

  // Silence is kept by the server, not only by the page
  for (const step of ['群设置', '群管理', /^禁言/, '新增']) await founder.tap(step)
  await chooseMember(founder, '许嘉禾', '确认')
  await founder.top.getByRole('dialog').getByRole('button', { name: '确认' }).click()
  await confirm(founder)
  await reads(friend, '许嘉禾已被禁言')
  await friend.top.getByPlaceholder('请输入消息..').fill('我推荐一部')
  await friend.tap('发送')
  await reads(friend, '你已被禁言，消息没有发出')
  const silenced = friend.top.getByRole('textbox', { name: /禁言中/ })
  await expect.poll(() => silenced.inputValue()).toBe('我推荐一部')

  await on(founder, 'mute-manage')
  await founder.top.getByRole('checkbox', { name: /许嘉禾/ }).click()
  await founder.tap('解禁')
  await confirm(founder)
  await reads(friend, '许嘉禾已解除禁言')
  await founder.tap('返回')

  await founder.tap('群主身份转让')
  await chooseMember(founder, '许嘉禾', '保存')
  await on(founder, 'manage')
  await founder.tap('删除并退出')
  await confirm(founder)
  await reads(friend, '林一舟退出了群聊')
  await on(founder, 'my-chat-list')
  await expect.poll(() => founder.top.getByText('周五电影夜').count()).toBe(0)
})
