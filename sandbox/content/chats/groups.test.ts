/*
 * Tries out the rules of group chats: who may act on whom, how bans and mutes end, what counts as
 * unread, and how older messages are found. Every test builds its own sandbox, so it can change
 * groups without touching the others. Most go through `open`, whose `call` sends an operation as
 * somebody with a given nickname and returns only the message of the answer, which is the reason
 * when it is refused. The last two use a group of `buyer` instead, and the one about the video
 * calls the chat functions directly.
 */
import { expect, test } from 'vitest'
import type { GroupChatMessage } from '@/api/content/group-chat'
import { createSandbox } from '../../index'
import { hour } from '../../core/world'
import { accounts, buyer } from '../../world/people'
import { askContent } from '../../../tests/ask-content'
import { completeVideo, markRead, say, talkOf, unreadOf } from './group-messages'
import { groups, memberOf } from './groups'

function open() {
  const sandbox = createSandbox()
  const { world } = sandbox
  const person = (nickname: string) => accounts(world).find((one) => one.nickname === nickname)!
  const group = groups(world).find(({ name }) => name === '楼顶晒太阳小组')!
  const ask = askContent(sandbox)
  const call = async (who: string, operation: string, data: object) =>
    (await ask(person(who), operation, { group_id: group.id, ...data })).message
  return { world, group, person, call }
}

/** 林一舟 founded the group, 何以安 helps, 向阳 is a member, 江晚 is not. */
test.each([
  ['向阳', 'POST v1/group/removeMember', '米粒', '只有群主和管理员可以操作'],
  ['何以安', 'POST v1/group/removeMember', '林一舟', '没有权限操作该成员'],
  ['何以安', 'POST v1/group/addAdmin', '米粒', '只有群主可以操作'],
  ['何以安', 'POST v1/mute/add', '林一舟', '没有权限操作该成员'],
  ['江晚', 'POST v1/ban/add', '米粒', '你已被移除该群聊'],
])('%s is refused %s on %s', async (who, operation, whom, reason) => {
  const { group, person, call } = open()
  // The operations change the group in place, so a plain reference would be compared with itself
  // and always match.
  const before = structuredClone(group)
  expect(await call(who, operation, { user_code: [person(whom).user_code], day: 1 })).toBe(reason)
  expect(group).toEqual(before)
})

test('who is banned is out, and stays out until it is lifted', async () => {
  const { group, person, call } = open()
  // With 2, joining needs no approval, so the last `joinGroup` makes a member at once.
  group.auth_join_audit = 2
  await call('何以安', 'POST v1/ban/add', { user_code: [person('向阳').user_code] })
  expect(memberOf(group, person('向阳'))).toBeUndefined()
  expect(await call('向阳', 'POST v1/apply/joinGroup', {})).toBe('你已被禁止加入该群聊')
  await call('林一舟', 'DELETE v1/ban/remove', { type: 'all', ids: group.banned.map(({ id }) => id) })
  await call('向阳', 'POST v1/apply/joinGroup', {})
  expect(memberOf(group, person('向阳'))).toBeTruthy()
})

test.each([
  ['their time is over', ({ world }) => Promise.resolve(world.advance(hour))],
  ['they are let off', ({ group, call }) => call('何以安', 'DELETE v1/mute/remove', { ids: [group.muted[0]!.id] })],
] satisfies [string, (opened: ReturnType<typeof open>) => Promise<unknown>][])(
  'everybody reads who may speak again, once %s',
  async (_, lift) => {
    const opened = open()
    const { world, group, person, call } = opened
    // 1 / 24 of a day is one hour, the time by which the first case advances the world.
    await call('何以安', 'POST v1/mute/add', { user_code: [person('向阳').user_code], day: 1 / 24 })
    await lift(opened)
    await call('向阳', 'POST v1/mute/check', {})
    expect(talkOf(world, group).messages.at(-1)!.content).toBe('向阳已解除禁言')
  },
)

test('a video is new when it arrives, and what was said while it was on its way stays read', () => {
  const { world } = createSandbox()
  const group = groups(world).find((one) => memberOf(one, buyer))!
  const reader = group.members.find(({ user_code }) => user_code !== buyer.user_code)!
  say(world, group, buyer, { msg_type: 'video_cover_image', content: '1', attachments: ['cover.png'] })
  say(world, group, buyer, { msg_type: 'text', content: '等一下，视频马上来' })
  // The cover waits in `coming` and the text is already in `messages`, so the text counts as read.
  // The video is then added behind it, as the one unread message. Played answers take at least 1.8
  // seconds and cannot disturb the count.
  markRead(world, group, reader)
  completeVideo(world, buyer, talkOf(world, group).coming[0]!.msg_id, 'video.mp4')
  expect(unreadOf(world, group, reader)).toBe(1)
  markRead(world, group, reader)
  expect(unreadOf(world, group, reader)).toBe(0)
})

test('older messages are found before one that was revoked meanwhile', async () => {
  const sandbox = createSandbox()
  const ask = askContent(sandbox)
  const group = groups(sandbox.world).find((one) => memberOf(one, buyer)?.role === 3)!
  const older = async (last_msg_id: number) =>
    (
      await ask<{ list: GroupChatMessage[] }>(buyer, 'GET v1/message/list', { group_id: group.id, last_msg_id })
    ).data.list.map(({ msg_id }) => msg_id)
  const { msg_id } = talkOf(sandbox.world, group).messages[2]!
  const before = await older(msg_id)
  expect((await ask(buyer, 'POST v1/message/revoke', { msg_id })).code).toBe(200)
  // The note about the revoked message takes its place in the list and keeps the old id only in
  // `revokes`. Asking with that id still has to find the same place.
  expect(await older(msg_id)).toEqual(before)
})
