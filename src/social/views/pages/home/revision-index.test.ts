import { appConfig } from '@/app/settings'
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { release } from '#sandbox/content/upgrades'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { play, playNext } from '@/platform/device/played'
import { goBack, openPage, pagesSettled, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { wait } from '@/platform/wait'
import { showPage } from '../../../../../tests/show-page'

const home = 'packages/pexi/views/pages/home/revision-index'

async function comeBack() {
  await openPage('packages/pexi/views/pages/mine/follow-list')
  await goBack()
}

test('what greets people depends on how they answered the last time', async () => {
  const { tap, waitFor, text } = await showPage(home)
  await comeBack()
  await waitFor('每日签到')
  await tap('关闭')
  await waitFor('邀请你加入群聊')
  await tap('立即加入')
  await waitFor('+20金币')
  await vi.waitFor(() => expect(topPage()?.query).toEqual({ group_id: '1' }))

  await goBack()
  await waitFor('新春年货节开始啦')
  await tap('去逛逛')
  await vi.waitFor(() => expect(topPage()?.route).toBe('packages/pexi/views/pages/mall-home/index'))
  expect(text()).not.toContain('每日签到')
})

test('whoever has gone on while they were joining a group is not fetched to its chat', async () => {
  const { sandbox, tap, waitFor } = await showPage(home)
  await comeBack()
  await waitFor('每日签到')
  await tap('关闭')
  await waitFor('邀请你加入群聊')
  disturbNext(sandbox.world, 'POST activity/joinGroupChat', { delay: 300 })
  await tap('立即加入')
  await openPage('packages/pexi/views/pages/mine/follow-list')
  await wait(500)
  await pagesSettled()
  expect(topPage()?.route).toBe('packages/pexi/views/pages/mine/follow-list')
})

test('a greeting can be left while the server is gone', async () => {
  const { sandbox, tap, waitFor } = await showPage(home)
  await comeBack()
  await waitFor('每日签到')
  disturbNext(sandbox.world, 'POST task/center/isClosePopup', { status: 502 })
  await tap('关闭')
  await waitFor('邀请你加入群聊')
})

test('a mandatory update stays alone until it is installed', async () => {
  const { sandbox, waitFor, text } = await showPage(home)
  release(sandbox.world, { version: '9.0.0', forced_update: 1 })
  play('network', 'wifi')
  await waitFor('发现新版本')
  expect(text()).not.toContain('暂不更新')
  await comeBack()
  await wait(500)
  expect(text()).not.toContain('每日签到')
})

test('a new version can be put off where it is offered, also when the home page offers it meanwhile', async () => {
  const { sandbox, tap, waitFor, view } = await showPage(home)
  release(sandbox.world, { version: '9.0.0' })
  disturbNext(sandbox.world, 'GET upgrade/list', { delay: 500 })
  play('network', 'wifi')
  await openPage('packages/pexi/views/pages/mine/pages/about_mine')
  await waitFor('发现新版本')
  await tap('版本更新')
  await vi.waitFor(() => expect(document.querySelectorAll('.update')).toHaveLength(2))
  await tap('暂不更新')
  await vi.waitFor(() => expect(view().querySelector<HTMLElement>('.sub-window')!.style.display).toBe('none'))
})

test('a parcel that was told of last time stands there from the start, so that no shortcut moves under a finger', async () => {
  const { sandbox, waitFor } = await showPage(home)
  await waitFor('新快递信息')
  disturbNext(sandbox.world, 'GET home/orderLogistics', { status: 502 })
  const { text } = await showPage(home, {}, { sandbox })
  expect(text()).toContain('新快递信息')
})

test('shortcuts stay while the server fails, and a tap asks for them again', async () => {
  const { sandbox, tap, waitFor, text } = await showPage(home)
  await waitFor('宣发素材')
  disturbNext(sandbox.world, 'GET user/entries/list', { status: 502 })
  play('network', 'wifi')
  await waitFor('网络连接不上，点击重试')
  expect(text()).toContain('宣发素材')
  await tap('网络连接不上，点击重试')
  await vi.waitFor(() => expect(text()).not.toContain('网络连接不上'))
})

test('a long outage is no reason to ask without a pause', async () => {
  const { sandbox, tap, waitFor } = await showPage(home)
  await waitFor('宣发素材')
  const asked = () => callLog(sandbox.world).filter(({ operation }) => operation === 'GET user/entries/list').length
  for (let n = 0; n < 40; n += 1) disturbNext(sandbox.world, 'GET user/entries/list', { status: 502 })
  play('network', 'wifi')
  for (let n = 0; n < 24; n += 1) {
    await waitFor('网络连接不上，点击重试')
    await tap('网络连接不上，点击重试')
  }
  await waitFor('网络连接不上，点击重试')
  const before = asked()
  await wait(200)
  expect(asked()).toBe(before)
})

test('what an older version has left in storage does no harm', async () => {
  storage.set('user_entries', { is_login: false, list: [null, { title: '旧入口' }] } as never)
  const failed = vi.spyOn(console, 'error')
  const { waitFor } = await showPage(home, {}, { as: 'guest' })
  await waitFor('骑行地图')
  expect(failed).not.toHaveBeenCalled()
  failed.mockRestore()
})

test('during a review the page hides itself behind fixed shortcuts and greets nobody', async () => {
  const { sandbox, text } = await showPage(home)
  storage.set('defaultConfig', { new_version: '0.0.1', filter_phone: '' } as never)
  await comeBack()
  await vi.waitFor(() => expect(document.querySelector('[aria-label="AI助手"]')).toBeNull())
  expect(text()).toContain('新手教学')
  expect(callLog(sandbox.world).map(({ operation }) => operation)).not.toContain('POST task/center/shouldShowPopup')
})

const detail = 'packages/mall/views/pages/goods_details/index'
test.each([
  ['a treasure to be charged off', { value: 'https://q.cn/bzhx:7788' }, 'scan-melt/index {"code":"7788"}'],
  ['a group that the user is in', { value: 'QG1002' }, 'group-chat/group-chat {"group_id":"2"}'],
  ['another group', { value: 'QG1001' }, '申请入群'],
  [
    'the poster of a store',
    { value: `${appConfig.brelo_Url}/pages/store/home/index?spread=2&id=1` },
    'store/home/index {"spid":"2","id":"1"}',
  ],
  [
    'a page of the mall',
    { value: `${appConfig.h5Domain}/#/views/pages/h5/index?path=%2F${detail}%3Fid%3D3%26spid%3D2` },
    'goods_details/index {"id":"3","spid":"2"}',
  ],
  ['a code of another app', { value: 'weixin://shop/1' }, '无法识别的二维码'],
  ['a change of mind', 'cancelled' as const, '已取消扫一扫'],
])('scanned: %s', async (_, outcome, result) => {
  const { tap, waitFor } = await showPage(home)
  playNext('scan', outcome)
  await tap('更多')
  await waitFor('扫一扫')
  await tap('扫一扫')
  await vi.waitFor(() => {
    const page = topPage()!
    expect(`${page.route} ${JSON.stringify(page.query)} ${document.body.textContent}`).toContain(result)
  })
})

test('a slow tap on a shortcut opens it', async () => {
  const { waitFor, view } = await showPage(home)
  await waitFor('新手教学')
  const row = [...view().querySelectorAll('li')].find(({ textContent }) => textContent!.includes('新手教学'))!
  row.querySelector('.title')!.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, isPrimary: true }))
  await vi.waitFor(() => expect(row.classList).toContain('lifted'))
  dispatchEvent(new PointerEvent('pointerup'))
  await vi.waitFor(() => expect(topPage()?.route).toBe('packages/pexi/views/pages/home/teaching'))
})

test('a shortcut that the server keeps is back', async () => {
  const { sandbox, waitFor, view } = await showPage(home)
  await waitFor('宣发素材')
  const row = () => [...view().querySelectorAll('li')].find(({ textContent }) => textContent!.includes('宣发素材'))
  disturbNext(sandbox.world, 'POST user/entries/delete', { status: 500 })
  row()!.querySelector<HTMLElement>('.remove')!.click()
  await nextTick()
  expect(row()).toBeUndefined()
  await vi.waitFor(() => expect(row()).toBeDefined())
})

test('a shortcut that was pinned stays where it is, also when the server is asked before it has sorted them', async () => {
  const { sandbox, waitFor, view } = await showPage(home)
  await waitFor('宣发素材')
  disturbNext(sandbox.world, 'GET user/entries/list', { late: 500 })
  play('network', 'wifi')
  const loads = () => callLog(sandbox.world).filter(({ operation }) => operation === 'GET user/entries/list').length
  const before = loads()
  await vi.waitFor(() => expect(loads()).toBe(before + 1))
  const first = () => view().querySelector('li')!.textContent
  const pin = (title: string) =>
    [...view().querySelectorAll('li')]
      .find(({ textContent }) => textContent!.includes(title))!
      .querySelector<HTMLElement>('.pin')!
      .click()
  pin('宣发素材')
  await vi.waitFor(() => expect(loads()).toBe(before + 2))
  await wait(100)
  expect(first()).toContain('宣发素材')

  disturbNext(sandbox.world, 'POST user/entries/sort', { delay: 500 })
  pin('新手教学')
  await vi.waitFor(() => expect(first()).toContain('新手教学'))
  play('network', 'wifi')
  await vi.waitFor(() => expect(loads()).toBe(before + 3))
  await wait(100)
  expect(first()).toContain('新手教学')
})

test.each([
  ['after', 0],
  ['before', 800],
])(
  'a shortcut that was added stands on the page, though its sheet was closed %s the server had it',
  async (_, delay) => {
    const { world, tap, waitFor, view } = await showPage(home)
    await tap('更多')
    await waitFor('自定义入口')
    await tap('自定义入口')
    await waitFor('添加寻宝')
    disturbNext(world, 'POST user/entries/add', { delay })
    await tap('添加寻宝')
    if (!delay) await waitFor('添加成功')
    view().querySelector<HTMLElement>('[aria-label=自定义入口] [aria-label=关闭]')!.click()
    await vi.waitFor(() => expect(view().querySelector('.entries')!.textContent).toContain('寻宝'))
  },
)
