import { expect, test, vi } from 'vitest'
import { disturbNext } from '#sandbox/core/controls'
import { privacyOf } from '#sandbox/content/privacy'
import type { World } from '#sandbox/core/world'
import { release } from '#sandbox/content/upgrades'
import { openPage, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { wait } from '@/platform/wait'
import { showPage } from '../../../../../../tests/show-page'

test('a privacy switch stands as the server has it, also when a change was refused or its answer got lost, and holds up no other', async () => {
  const { world, view, waitFor } = await showPage('packages/pexi/views/pages/mine/pages/privacy_set')
  const row = () => view().querySelector<HTMLElement>('[role=switch][aria-label="允许私信我"]')!
  await vi.waitFor(() => expect(storage.get('_auth')).toBeTruthy())

  disturbNext(world, 'POST user/privacySet', { reply: { code: 500, message: '系统繁忙' } })
  row().click()
  await waitFor('系统繁忙')
  expect(row().getAttribute('aria-checked')).toBe('true')

  disturbNext(world, 'POST user/privacySet', { lost: true })
  row().click()
  await vi.waitFor(() => expect(row().getAttribute('aria-checked')).toBe('false'))
  expect(privacyOf(world, 'A10001')).toMatchObject({ chat_me: 2, view_fans: 1 })

  disturbNext(world, 'POST user/privacySet', { delay: 300 })
  row().click()
  view().querySelector<HTMLElement>('[role=switch][aria-label="允许查看我的粉丝列表"]')!.click()
  await vi.waitFor(() => expect(privacyOf(world, 'A10001')).toMatchObject({ chat_me: 1, view_fans: 2 }))
})

test.each([
  ['nothing newer', [], '当前已是最新版'],
  ['a newer app', [{ type: 1, version: '9.0.1' }], '发现新版本'],
  [
    'newer resources hide a newer app',
    [
      { type: 1, version: '9.0.1' },
      { type: 2, version: '9.0.2' },
    ],
    '当前已是最新版',
  ],
] as const)('the about page with %s', async (_, releases, state) => {
  const { sandbox, tap, waitFor } = await showPage('packages/pexi/views/pages/mine/logout')
  for (const one of releases) release(sandbox.world, one)
  await tap('关于我们')
  await waitFor(state)
  await tap('版本更新')
  if (state === '发现新版本') await waitFor('v9.0.1版本:')
})

test.each<[string, (world: World) => unknown]>([
  ['has no hand-over token', () => storage.remove('middle_token')],
  ['gets no answer', (world) => disturbNext(world, 'POST login/logout', { lost: true })],
])('whoever %s can log out all the same', async (_, disturb) => {
  const { sandbox, tap, waitFor } = await showPage('packages/pexi/views/pages/mine/logout')
  disturb(sandbox.world)
  await tap('退出登录')
  await tap('确定')
  await waitFor('退出成功')
  expect(storage.get('token')).toBeUndefined()
  await vi.waitFor(() => expect(topPage()?.route).toBe('packages/pexi/views/pages/home/revision-index'))
})

test('account security stays open when the mall is out of reach', async () => {
  const hub = 'packages/pexi/views/pages/mine/pages/account_securec'
  const { sandbox, waitFor } = await showPage('packages/pexi/views/pages/mine/logout')
  // The login's own mall session comes a moment later, and would take the fault.
  await vi.waitFor(() => expect(storage.get('LOGIN_STATUS_TOKEN')).toBeDefined())
  storage.remove('LOGIN_STATUS_TOKEN')
  disturbNext(sandbox.world, 'POST auth/middle/login', { status: 502 })
  await openPage(hub)
  await waitFor('实名待认证')
  await wait(50)
  expect(topPage()?.route).toBe(hub)
})
