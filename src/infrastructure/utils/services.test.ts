// What the services of this folder do, before a fresh sandbox and with empty pages.
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, describe, expect, test, vi } from 'vitest'
import { homeApi } from '@/api/content/home'
import { loginAs } from '@/app/dev-tools'
import { entryPage } from '@/app/page-table'
import { appConfig } from '@/app/settings'
import { play } from '@/platform/device/played'
import type { PushMessage } from '@/platform/device/push'
import { openPage, openPages, pagesSettled, startPages, switchTab, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { dialogs } from '@/platform/ui'
import { unseal } from '#sandbox/content/partner-links'
import { release } from '#sandbox/content/upgrades'
import { disturbNext } from '#sandbox/core/controls'
import { createSandbox } from '#sandbox/index'
import { connect } from '../../../tests/connect'
import { installUpdatePackage } from './app-update'
import { handleLaunchLink } from './launch-link'
import { dispatchLink, encryptWebviewLink, openPartnerPage, openUserLink } from './links'
import { openPaymentMiniProgram } from './mini-programs'
import { registerPushListener } from './push'
import { isReviewMode } from './review-mode'
import { newestPackage } from './versions'

async function start(as = 'buyer') {
  const sandbox = createSandbox()
  connect(sandbox)
  setActivePinia(createPinia())
  startPages({ load: async () => ({}), beforeEach: () => {} })
  await switchTab(entryPage)
  if (as !== 'guest') await loginAs(as)
  return sandbox
}

afterEach(() => {
  dialogs.length = 0
})

describe('links', () => {
  const link = 'https://localhost/sandbox/site/partner/rides?uid=USER_CODE&back=a%3Fb%3D1#top'

  test('tell a partner who the user is, once, and nobody else', async () => {
    const sandbox = await start()
    await openPartnerPage(link, '骑行')
    expect(topPage()).toMatchObject({ route: 'packages/pexi/views/pages/home/navWebView', query: { title: '骑行' } })
    const [, sealed] = /\?sealed=([\w-]+)#top$/.exec(await encryptWebviewLink())!
    expect(unseal(sealed!)).toEqual({ uid: 'A10001', back: 'a?b=1' })
    expect(await encryptWebviewLink()).toBe('')

    await openPartnerPage(link)
    disturbNext(sandbox.world, 'POST common/thirdApp/encryption', { status: 500 })
    expect(await encryptWebviewLink()).toBe(link)

    const open = vi.spyOn(window, 'open').mockReturnValue({} as Window)
    const page = topPage()
    await openUserLink(link)
    expect(open).toHaveBeenCalledExactlyOnceWith(link, '_blank')
    expect(topPage()).toBe(page)
    await expect(openUserLink('javascript:alert(1)')).rejects.toBe('无法打开此链接')
    open.mockRestore()
  })

  test.each([
    [
      { target: 'internal', url: '/packages/pexi/views/pages/mine/personal-center' },
      'packages/pexi/views/pages/mine/personal-center',
      undefined,
    ],
    [
      { target: 'internal', url: '/packages/mall/views/pages/goods_details/index?id=3' },
      'packages/mall/views/pages/goods_details/index',
      undefined,
    ],
    [{ target: 'keyword', url: 'NewZone' }, 'packages/pexi/views/pages/mall-home/index', 'NewZone'],
    [{ target: 'keyword', url: 'OldZone' }, entryPage, undefined],
  ] as const)('%o opens %s', async (entry, route, zone) => {
    await start()
    await dispatchLink(entry)
    expect([topPage()!.route, storage.get('mall-key')]).toEqual([route, zone])
  })
})

test('each payment channel has its mini program, which knows the user', async () => {
  await start()
  const open = vi.spyOn(window, 'open').mockReturnValue({} as Window)
  await openPaymentMiniProgram({ mini_appid: appConfig.secondCashierAppId }, 'index', 7)
  await openPaymentMiniProgram(undefined, 'save_money', 8)
  const [second, first] = open.mock.calls.map(([address]) => new URL(String(address)).searchParams)
  expect([second!.get('id'), first!.get('id')]).toEqual([
    appConfig.breloExpertTaskAppletId,
    appConfig.expertTaskAppletId,
  ])
  expect(first!.get('path')).toBe(
    `pages/users/order_details/save_money?middle_token=${storage.get('middle_token')}&order_id=8`,
  )
  open.mockRestore()
})

describe('a pushed message', () => {
  const message = (type: PushMessage['type'], payload: object): PushMessage => ({
    type,
    title: '群聊',
    content: '新消息',
    payload: { app_env: 'dev', msg_type: 'group_chat', group_id: 12, ...payload },
  })

  test.each([
    ['for everybody', 'buyer', { send_type: 'all' }, true],
    ['for this user', 'buyer', { mobile: ['13800000001'] }, true],
    ['for somebody else', 'buyer', { mobile: '13800000002' }, false],
    ['for nobody known', 'guest', { mobile: '13800000002' }, false],
    ['of the real server', 'buyer', { send_type: 'all', app_env: 'prod' }, false],
  ])('%s: as %s, %o shows: %s', async (_, as, payload, shows) => {
    await start(as)
    await registerPushListener()
    play('push', message('receive', payload))
    await Promise.resolve()
    expect(dialogs.map(({ content }) => content)).toEqual(shows ? ['新消息'] : [])
  })

  test('opens its page at a tap, unless it is about the mall', async () => {
    await start()
    play('push', message('click', { channel: 'brelo' }))
    expect(storage.get('is_push_message')).toBeUndefined()
    play('push', message('click', {}))
    await vi.waitFor(() =>
      expect(topPage()).toMatchObject({
        route: 'packages/pexi/views/pages/group-chat/group-chat',
        query: { group_id: '12' },
      }),
    )
    expect(storage.get('is_push_message')).toBe(true)
  })

  test('opens no second page for a chat that is open', async () => {
    await start()
    await openPage('packages/pexi/views/pages/message/chat', { user_id: 7, user_avatar: '/a.png', user_name: '老周' })
    play(
      'push',
      message('click', {
        msg_type: 'private_chat',
        chat_jump_url: { chat_id: 3, user_id: 7, user_name: '老周', user_avatar: '/a.png' },
      }),
    )
    await pagesSettled()
    expect(openPages()).toHaveLength(2)
  })
})

test.each([
  ['buyer', 'packages/pexi/views/pages/mine/vermicelli-list', { id: '3' }],
  ['guest', 'packages/pexi/views/pages/mine/login', { path: '/packages/pexi/views/pages/mine/vermicelli-list?id=3' }],
])('a link from outside leads the %s to %s', async (as, route, query) => {
  await start(as)
  play('launch', `pexi://${encodeURIComponent('/packages/pexi/views/pages/mine/vermicelli-list?id=3')}`)
  await handleLaunchLink()
  await vi.waitFor(() => expect(topPage()).toMatchObject({ route, query }))
})

test('an update says how it went', async () => {
  const sandbox = await start()
  release(sandbox.world, { version: '1.2.0' })
  const update = newestPackage((await homeApi.upgrade_list()).data.items)!
  const progress = vi.fn()

  const refused = installUpdatePackage({ ...update, digest: '00' }, progress)
  await vi.waitFor(() => expect(dialogs[0]).toMatchObject({ title: '更新失败', content: '安装包已损坏，请重新下载' }))
  expect(progress).toHaveBeenLastCalledWith(0)
  dialogs[0]!.answer(true)
  await refused

  const installed = installUpdatePackage(update, progress)
  await vi.waitFor(() => expect(dialogs[0]).toMatchObject({ title: '安装成功是否重启？' }))
  expect(storage.get('played_phone')).toMatchObject({ app: '1.2.0' })
  dialogs[0]!.answer(false)
  await installed
})

test.each([
  ['the version under review', { new_version: '1.0.0', filter_phone: '' }, true],
  ['an older version', { new_version: '1.2.1', filter_phone: '138000000012' }, false],
  ['a reviewer', { new_version: '9.0.0', filter_phone: '13900000000,13800000001' }, true],
  ['a configuration with holes', {}, false],
  ['no configuration', undefined, false],
])('%s is in review mode: %o → %s', async (_, config, expected) => {
  if (config) storage.set('defaultConfig', config as never)
  storage.set('isLogin', true)
  storage.set('userInfo', { mobile: '13800000001' } as never)
  expect(await isReviewMode()).toBe(expected)
})
