import { expect, test, vi } from 'vitest'
import { say, talkOf } from '#sandbox/content/chats/group-messages'
import { groups, memberOf } from '#sandbox/content/chats/groups'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { accounts } from '#sandbox/world/people'
import { groupChatApi } from '@/api/content/group-chat'
import { loginAs } from '@/app/dev-tools'
import { playNext } from '@/platform/device/played'
import { goBack, openPage, topPage } from '@/platform/pages'
import { useMineStore } from '@/store/modules/mine'
import { showPage } from '../../../../../tests/show-page'

/** The chat of a group, and the connections that the app makes for it. */
async function showChat() {
  const shown = await showPage('packages/pexi/views/pages/publish/agreement')
  const lines: WebSocket[] = []
  const Line = WebSocket
  vi.stubGlobal(
    'WebSocket',
    class extends Line {
      constructor(address: string) {
        super(address)
        lines.push(this)
      }
    },
  )
  await openPage('packages/pexi/views/pages/group-chat/group-chat', { group_id: 2 })
  await shown.waitFor('我六点开完箱就来，给每人带一枝花')
  await vi.waitFor(() => expect(lines[0]!.readyState).toBe(1))
  const { world } = shown.sandbox
  const group = groups(world).find(({ id }) => id === 2)!
  const { messages } = talkOf(world, group)
  return { ...shown, lines, world, group, messages, field: () => shown.view().querySelector('textarea')!.value }
}

test('after a broken connection nothing typed and nothing said is missing', async () => {
  const { lines, view, type, tap, waitFor, world, group, field } = await showChat()
  lines[0]!.close()
  await type('请输入消息..', '带伞吗')
  await tap('发送')
  expect(field()).toBe('带伞吗')
  say(
    world,
    group,
    accounts(world).find(({ nickname }) => nickname === '阿南')!,
    { msg_type: 'text', content: '今天不下雨' },
  )

  await waitFor('今天不下雨')
  await tap('发送')
  await vi.waitFor(() => expect([...view().querySelectorAll('.mine .text')].at(-1)!.textContent).toBe('带伞吗'))
  expect(field()).toBe('')
})

test('what a dead connection has swallowed is said once more, what only its echo lacks is not', async () => {
  const { lines, type, tap, waitFor, messages } = await showChat()
  const sendAll = async (...texts: string[]) => {
    for (const text of texts) {
      await type('请输入消息..', text)
      await tap('发送')
    }
  }
  const before = messages.length
  // What the server tells one user alone may have no number.
  const frame = { event: 'event_talk', data: { msg_type: 'mute_member', content: '请勿刷屏', receiver_id: 2 } }
  lines[0]!.onmessage!(new MessageEvent('message', { data: JSON.stringify(frame) }))
  lines[0]!.onmessage = null
  await sendAll('到了')
  lines[0]!.send = () => {}
  await sendAll('在东门', '你们呢')
  dispatchEvent(new Event('online'))
  await waitFor('你们呢')
  expect(messages.slice(before).map(({ content }) => content)).toEqual(['到了', '在东门', '你们呢'])
})

test('what a dead connection has swallowed before its writer left is in their field when they are back', async () => {
  const { lines, type, tap, field } = await showChat()
  lines[0]!.send = () => {}
  await type('请输入消息..', '在东门')
  await tap('发送')
  expect(field()).toBe('')
  useMineStore().closeSession()
  await loginAs('merchant')
  useMineStore().closeSession()
  await loginAs('buyer')
  await openPage('packages/pexi/views/pages/group-chat/group-chat', { group_id: 2 })
  await vi.waitFor(() => expect(field()).toBe('在东门'))
})

test('what is taken back leaves a line in its place, which speaks of its reader', async () => {
  const { view, world, messages, waitFor } = await showChat()
  const { user_code } = accounts(world)[0]!
  const own = messages.findLast(({ from }) => from === user_code)!
  await groupChatApi.MessageRevokeApi({ msg_id: own.msg_id })
  await waitFor('你撤回了一条消息')
  const shown = () => [...view().querySelectorAll('[data-row]')].map(({ textContent }) => textContent)
  const at = shown().findIndex((text) => text!.includes('你撤回了一条消息'))
  expect(shown()[at + 1]).toContain('给每人带一枝花')
})

test('whoever has a group open that is dissolved reads so, and is led back', async () => {
  const { lines, world, group, waitFor } = await showChat()
  groups(world).splice(groups(world).indexOf(group), 1)
  lines[0]!.close()
  await waitFor('群聊不存在或已解散')
  await vi.waitFor(() => expect(topPage()!.route).toBe('packages/pexi/views/pages/publish/agreement'))
})

test.each([
  ['once it has', { late: 300 }],
  ["also when it can't", { status: 500 }],
])('what is said before the chat has loaded goes out %s', async (_, disturbance) => {
  const { sandbox, type, tap, view } = await showPage('packages/pexi/views/pages/publish/agreement')
  disturbNext(sandbox.world, 'GET v1/message/list', disturbance)
  await openPage('packages/pexi/views/pages/group-chat/group-chat', { group_id: 2 })
  await type('请输入消息..', '我也去')
  await tap('发送')
  await vi.waitFor(() => expect([...view().querySelectorAll('.mine .text')].at(-1)?.textContent).toBe('我也去'))
})

test('a picture arrives although its sender has left the chat during the upload', async () => {
  const { tap, world, messages, waitFor } = await showChat()
  disturbNext(world, 'POST v1/upload/image', { delay: 200 })
  playNext('pickImages', { value: [new File(['1'], '1.png', { type: 'image/png' })] })
  await tap('更多')
  await waitFor('图片')
  await tap('图片')
  await goBack()
  await vi.waitFor(() => expect(messages.at(-1)!.msg_type).toBe('image'))
})

test('settings are still those of their own group after a visit to another one', async () => {
  const manage = 'packages/pexi/views/pages/group-chat/manage'
  const { tap, waitFor, world } = await showPage(manage, { group_id: 2 })
  await waitFor('周末去爬山吧')
  await openPage(manage, { group_id: 8 })
  await waitFor('楼顶晒太阳小组')
  await goBack()
  await tap('删除并退出')
  await waitFor('确认退出"周末去爬山吧"群聊吗?')
  await tap('确定')
  await waitFor('退出成功')
  const belongs = (id: number) =>
    Boolean(
      memberOf(
        groups(world).find((group) => group.id === id)!,
        accounts(world)[0],
      ),
    )
  expect([2, 8].map(belongs)).toEqual([false, true])
})

test('what is written and who is chosen stays with its group while another one is looked at', async () => {
  const manage = 'packages/pexi/views/pages/group-chat/manage'
  const { tap, type, waitFor, text, sandbox } = await showPage(manage, { group_id: 8 })
  const [mountain, roof] = [2, 8].map((id) => groups(sandbox.world).find((group) => group.id === id)!)
  const { notice, members } = structuredClone(mountain!)
  async function lookAtOther() {
    await openPage(manage, { group_id: 2 })
    await waitFor('周末去爬山吧')
    await goBack()
  }

  await waitFor('楼顶晒太阳小组')
  await tap('群公告')
  await waitFor('保存')
  await type('请输入群公告信息', '周六晒被子')
  await lookAtOther()
  await tap('保存')
  await vi.waitFor(() => expect(roof!.notice).toBe('周六晒被子'))

  await waitFor('删除并退出')
  await tap('删除')
  await waitFor('小舒')
  await lookAtOther()
  // The list has been asked for again.
  await vi.waitFor(() => expect(text()).toContain('小舒'))
  await tap('小舒')
  await tap('保存')
  await tap('确定')
  await waitFor('移除成功')
  expect(roof!.members).toHaveLength(9)
  expect(mountain).toMatchObject({ notice, members })
})

test("a change that was saved is not told as a failure when the group can't be read again", async () => {
  const { tap, type, waitFor, world } = await showPage('packages/pexi/views/pages/group-chat/manage', { group_id: 2 })
  await waitFor('周末去爬山吧')
  await openPage('packages/pexi/views/pages/group-chat/submit-info', { type: 'group-notes' })
  await waitFor('保存')
  await type('请输入群备注', '爬山的人')
  disturbNext(world, 'GET v1/group/detail', { status: 500 })
  await tap('保存')
  await waitFor('修改成功')
})

test('whoever belongs to no group reads that there is none', async () => {
  const { sandbox, waitFor } = await showPage('packages/pexi/views/pages/home/revision-index')
  disturbNext(sandbox.world, 'GET v1/group/list', { reply: { code: 200, data: [] } })
  await openPage('packages/pexi/views/pages/group-chat/my-chat-list')
  await waitFor('暂无数据')
})

test('a card goes to a friend and a group that have the same number', async () => {
  const { sandbox, view, waitFor, tap } = await showPage('packages/pexi/views/pages/group-chat/choose-chat', {
    group_id: 8,
  })
  const { items } = (await groupChatApi.getFollowJoinListApi({ keyword: '', page: 1, pageSize: 99 })).data
  const group = items.find((one) => items.some(({ id, type }) => id === one.id && type !== one.type))!
  const alike = items.filter(({ id }) => id === group.id)
  await waitFor(items[0]!.name)
  await tap('多选')
  for (const { name } of alike) {
    const field = view().querySelector('input')!
    field.value = name
    field.dispatchEvent(new Event('input'))
    field.form!.dispatchEvent(new Event('submit'))
    await vi.waitFor(() => expect(view().querySelector('.card')?.textContent).toBe(name))
    await tap(name)
  }
  await tap('分享')
  await tap('确定')
  await waitFor('分享成功')
  const sent = callLog(sandbox.world).find(({ operation }) => operation === 'POST v1/user/pushShareGroup')!
  expect(sent.data).toMatchObject({ receiver: alike.map(({ type, id }) => ({ type, id })) })
})

test('a group can be founded also when its categories don’t come at once', async () => {
  const { sandbox, waitFor, tap } = await showPage('packages/pexi/views/pages/group-chat/my-chat-list')
  disturbNext(sandbox.world, 'GET v1/category/list', { status: 500 })
  await tap('创建群聊')
  await waitFor('加载失败，点击重试')
  await tap('加载失败，点击重试')
  await waitFor('请选择群分类')
})
