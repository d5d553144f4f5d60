import { h, nextTick, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { baseInfo, groups, memberOf } from '#sandbox/content/chats/groups'
import { disturbNext } from '#sandbox/core/controls'
import { accounts } from '#sandbox/world/people'
import { topPage } from '@/platform/pages'
import type { GroupBaseInfo } from '@/api/content/group-chat'
import { showPart } from '../../../tests/show-part'
import ApplyChat from './apply-chat.vue'

async function ask(name: string, joinGroup: boolean) {
  const popup = ref<InstanceType<typeof ApplyChat>>()
  const info = ref<GroupBaseInfo>()
  const updateList = vi.fn()
  const shown = await showPart(() => h(ApplyChat, { ref: popup, group_info: info.value, onUpdateList: updateList }))
  const { world } = shown.sandbox
  const group = groups(world).find((one) => one.name === name)!
  const me = accounts(world)[0]!
  info.value = { ...baseInfo(world, group, me), joinGroup }
  popup.value!.popup.open()
  await shown.waitFor(name)
  // The sheet's title has the words of its button.
  const send = () => shown.view().querySelector<HTMLElement>('footer button')!.click()
  const close = () => popup.value!.popup.close()
  const openFor = (other: string) => {
    info.value = baseInfo(
      world,
      groups(world).find((one) => one.name === other)!,
      me,
    )
    popup.value!.popup.open()
  }
  return { ...shown, send, group, me, updateList, close, openFor }
}

test('a private group opens its chat to whoever knows the password', async () => {
  const { type, send, waitFor, group, me, updateList } = await ask('梧桐山木工房', true)
  await type('请输入申请密码', '12345')
  await waitFor('密码必须为6位数')
  await type('请输入申请密码', '123456')
  send()
  await waitFor('群密码错误')
  expect(updateList).not.toHaveBeenCalled()

  await type('请输入申请密码', group.password)
  send()
  await vi.waitFor(() => expect(updateList).toHaveBeenCalledWith(group.id))
  expect(topPage()).toMatchObject({
    route: 'packages/pexi/views/pages/group-chat/group-chat',
    query: { group_id: String(group.id) },
  })
  expect(memberOf(group, me)).toBeTruthy()
})

test('a group that reviews its applications gets one with a remark', async () => {
  const { type, send, waitFor, group, me, updateList } = await ask('城中村摄影散步', false)
  send()
  await waitFor('请输入申请备注')
  await type('请输入申请备注(2-15字)', '我')
  await waitFor('申请备注必须在2-15个字之间')
  await type('请输入申请备注(2-15字)', '我会洗照片')
  send()
  await waitFor('申请已提交')
  expect(updateList).toHaveBeenCalledWith(group.id)
  expect(group.applications).toMatchObject([{ user_code: me.user_code, remark: '我会洗照片' }])
  expect(memberOf(group, me)).toBeUndefined()
})

test('a late answer about one group leaves the sheet of the next one alone', async () => {
  const { type, send, waitFor, sandbox, close, openFor, view } = await ask('城中村摄影散步', false)
  await type('请输入申请备注(2-15字)', '我会洗照片')
  disturbNext(sandbox.world, 'POST v1/apply/joinGroup', { late: 100 })
  send()
  close()
  await nextTick()
  openFor('梧桐山木工房')
  await waitFor('梧桐山木工房')
  await type('请输入申请密码', '123')
  await waitFor('加入“城中村摄影散步”的申请已提交')
  expect(view().querySelector<HTMLInputElement>('[placeholder=请输入申请密码]')!.value).toBe('123')
})
