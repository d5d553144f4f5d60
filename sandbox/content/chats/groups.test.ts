import { expect, test } from 'vitest'
import { createSandbox } from '../../index'
import { createToken } from '../../core/tokens'
import { accounts } from '../../world/people'
import { groups, memberOf } from './groups'

function open() {
  const { app, world } = createSandbox()
  const person = (nickname: string) => accounts(world).find((one) => one.nickname === nickname)!
  const group = groups(world).find(({ name }) => name === '楼顶晒太阳小组')!
  const call = async (who: string, operation: string, data: object) => {
    const [method, path] = operation.split(' ')
    const { token } = createToken(world, person(who).user_code, 'content')
    const reply = await app.request(`/sandbox/content/api/${path}`, {
      method, headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' }, body: JSON.stringify({ group_id: group.id, ...data }),
    })
    return (await reply.json()).message as string
  }
  return { group, person, call }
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
  const before = structuredClone(group)
  expect(await call(who, operation, { user_code: [person(whom).user_code], day: 1 })).toBe(reason)
  expect(group).toEqual(before)
})

test('who is banned is out, and stays out until it is lifted', async () => {
  const { group, person, call } = open()
  group.auth_join_audit = 2
  await call('何以安', 'POST v1/ban/add', { user_code: [person('向阳').user_code] })
  expect(memberOf(group, person('向阳'))).toBeUndefined()
  expect(await call('向阳', 'POST v1/apply/joinGroup', {})).toBe('你已被禁止加入该群聊')
  await call('林一舟', 'DELETE v1/ban/remove', { type: 'all', ids: group.banned.map(({ id }) => id) })
  await call('向阳', 'POST v1/apply/joinGroup', {})
  expect(memberOf(group, person('向阳'))).toBeTruthy()
})
