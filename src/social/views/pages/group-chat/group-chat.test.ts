import { expect, test, vi } from 'vitest'
import { say } from '#sandbox/content/chats/group-messages'
import { groups, memberOf } from '#sandbox/content/chats/groups'
import { accounts } from '#sandbox/world/people'
import { goBack, openPage } from '@/platform/pages'
import { showPage } from '../../../../../tests/show-page'

test('after a broken connection nothing typed and nothing said is missing', async () => {
  const shown = await showPage('packages/pexi/views/pages/publish/agreement')
  const lines: WebSocket[] = []
  const Line = WebSocket
  vi.stubGlobal('WebSocket', class extends Line {
    constructor(address: string) {
      super(address)
      lines.push(this)
    }
  })
  await openPage('packages/pexi/views/pages/group-chat/group-chat', { group_id: 2 })
  const { view, type, tap, waitFor, sandbox: { world } } = shown
  await waitFor('我六点开完箱就来，给每人带一枝花')
  await vi.waitFor(() => expect(lines[0]!.readyState).toBe(1))

  lines[0]!.close()
  await type('请输入消息..', '带伞吗')
  await tap('发送')
  expect(view().querySelector('textarea')!.value).toBe('带伞吗')
  const group = groups(world).find(({ id }) => id === 2)!
  say(world, group, accounts(world).find(({ nickname }) => nickname === '阿南')!, { msg_type: 'text', content: '今天不下雨' })

  await waitFor('今天不下雨')
  await tap('发送')
  await vi.waitFor(() => expect([...view().querySelectorAll('.mine .text')].at(-1)!.textContent).toBe('带伞吗'))
  expect(view().querySelector('textarea')!.value).toBe('')
})

test('settings are still those of their own group after a visit to another one', async () => {
  const manage = 'packages/pexi/views/pages/group-chat/manage'
  const { tap, waitFor, sandbox: { world } } = await showPage(manage, { group_id: 2 })
  await waitFor('周末去爬山吧')
  await openPage(manage, { group_id: 8 })
  await waitFor('楼顶晒太阳小组')
  await goBack()
  await tap('删除并退出')
  await waitFor('确认退出"周末去爬山吧"群聊吗?')
  await tap('确定')
  await waitFor('退出成功')
  const belongs = (id: number) => Boolean(memberOf(groups(world).find((group) => group.id === id)!, accounts(world)[0]))
  expect([2, 8].map(belongs)).toEqual([false, true])
})
