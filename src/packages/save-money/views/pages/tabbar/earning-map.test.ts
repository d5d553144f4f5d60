import { expect, onTestFinished, test, vi } from 'vitest'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { playNext } from '@/platform/device/played'
import { goBack, openRoute, pressBack, switchTab, topPage } from '@/platform/pages'
import { useMyHomeStore } from '@/store/modules/my-home'
import { usePacketStore } from '@/store/modules/packet'
import { showPage, type ShownPage } from '../../../../../../tests/show-page'

const labelled = ({ view }: ShownPage, words: string) => [
  ...view().querySelectorAll<HTMLElement>(`button[aria-label*="${words}"]`),
]
const arrives = (end: string) => vi.waitFor(() => expect(topPage()!.route).toContain(end))

async function showMap(as?: string) {
  const shown = await showPage('packages/save-money/views/pages/tabbar/index', {}, { as })
  await vi.waitFor(() => expect(labelled(shown, '的红包').length).toBeGreaterThan(3))
  return shown
}

test('guests are asked to log in, and who declines is on the start page', async () => {
  await showPage('packages/save-money/views/pages/tabbar/index', {}, { as: 'guest' })
  await arrives('mine/login')
  await goBack()
  await arrives('home/revision-index')
})

test('a link to the second section leads to the task hall, each time', async () => {
  await showPage('packages/pexi/views/pages/home/revision-index')
  for (let visit = 1; visit <= 2; visit++) {
    await openRoute('packages/save-money/views/pages/tabbar/index?tabbar_index=1')
    await arrives('tabbar/mission')
    await switchTab('packages/pexi/views/pages/home/revision-index')
  }
})

test('a packet that was drawn leaves the map, one that was left stays', async () => {
  const shown = await showMap()
  const count = () => labelled(shown, '的红包').length
  const before = count()
  for (const drawn of [false, true]) {
    labelled(shown, '的红包')[0]!.click()
    await vi.waitFor(() => labelled(shown, '领取红包')[0]!.click())
    await arrives('packet/detail')
    usePacketStore().is_Draw_hongbao = drawn ? Number(topPage()!.query.rpk_id) : 1
    await goBack()
    await vi.waitFor(() => expect(count()).toBe(drawn ? before - 1 : before))
  }
})

test('a packet that was drawn leaves the map, also when its page was left before the answer came', async () => {
  const shown = await showMap()
  const before = labelled(shown, '的红包').length
  vi.useFakeTimers({ shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  labelled(shown, '的红包')[0]!.click()
  await vi.waitFor(() => labelled(shown, '领取红包')[0]!.click())
  await shown.waitFor('倒计时5s')
  disturbNext(shown.sandbox.world, 'POST hongbao/draw', { delay: 1000 })
  await vi.advanceTimersByTimeAsync(5000)
  await pressBack()
  await arrives('tabbar/index')
  expect(labelled(shown, '的红包')).toHaveLength(before)
  await vi.waitFor(() => expect(labelled(shown, '的红包')).toHaveLength(before - 1))
})

/** The map with the names of members' packets on it. */
async function showPins() {
  // Without a size the map draws none.
  for (const side of ['clientWidth', 'clientHeight'] as const)
    vi.spyOn(HTMLElement.prototype, side, 'get').mockReturnValue(700)
  const shown = await showMap()
  const pins = () => [...shown.view().querySelectorAll<HTMLElement>('.map-pin')].map((pin) => pin.ariaLabel)
  await vi.waitFor(() => expect(pins().length).toBeGreaterThan(1))
  return { shown, pins }
}

test('who comes back from another part of the town has the packets around them there', async () => {
  const { shown, pins } = await showPins()
  await switchTab('packages/pexi/views/pages/home/revision-index')
  playNext('locate', { value: { longitude: 114.03, latitude: 22.62 } })
  await switchTab('packages/save-money/views/pages/tabbar/index')
  await shown.waitFor('龙华区')
  await vi.waitFor(() => expect(pins().length).toBeGreaterThan(1))
})

test("a member's packet that was drawn isn't there either when the packets are shown again", async () => {
  const { shown, pins } = await showPins()
  const [drawn, ...others] = pins()
  shown.view().querySelector<HTMLElement>('.map-pin')!.click()
  await vi.waitFor(() => labelled(shown, '领取红包')[0]!.click())
  await arrives('packet/detail')
  usePacketStore().is_Draw_hongbao = Number(topPage()!.query.rpk_id)
  await goBack()
  await vi.waitFor(() => expect(pins()).toEqual(others))
  await shown.tap('赚钱')
  await vi.waitFor(() => expect(pins()).toEqual([]))
  await shown.tap('红包')
  await vi.waitFor(() => expect(pins().length).toBeGreaterThan(0))
  expect(pins()).not.toContain(drawn)
})

test('packets that a search could not get come without another one', async () => {
  const shown = await showMap()
  disturbNext(shown.sandbox.world, 'GET money/homepage', { reply: { code: 500, message: '系统繁忙' } })
  await shown.tap('刷新')
  await shown.waitFor('系统繁忙')
  await vi.waitFor(() => expect(labelled(shown, '的红包').length).toBeGreaterThan(3))
})

test('people around who could not be loaded come by themselves', async () => {
  const { shown } = await showPins()
  disturbNext(shown.sandbox.world, 'GET money/nearbyUserLocation', { reply: { code: 500, message: '系统繁忙' } })
  await shown.tap('交朋友')
  await shown.waitFor('系统繁忙')
  const people = () => [...shown.view().querySelectorAll('.map-picture')].map(({ ariaLabel }) => ariaLabel)
  await vi.waitFor(() => expect(people()).toContain('附近的人'))
})

test('who has too few coins is told where they come from', async () => {
  const shown = await showMap('newcomer')
  labelled(shown, '的红包')[0]!.click()
  await shown.waitFor('账户金币不足10个，无法领取此红包')
  await shown.tap('看视频领金币')
  await arrives('tabbar/shopping')
})

test('the tapped task stands first, is only for those it names, and goes once it is taken', async () => {
  const shown = await showMap('newcomer')
  await shown.tap('赚钱')
  const names = () => [...shown.view().querySelectorAll('.strip .task b')].map(({ textContent }) => textContent)
  const tapIcon = (publisher: string) => labelled(shown, publisher)[0]!.click()
  tapIcon('驿站取件体验反馈')
  await vi.waitFor(() => expect(names()[0]).toBe('许嘉禾'))
  await shown.tap('许嘉禾')
  await shown.waitFor('你还不是会员，请先成为会员！')
  await shown.tap('取消')

  tapIcon('书店问卷')
  await vi.waitFor(() => expect(names()[0]).toBe('阿青'))
  await shown.tap('阿青')
  await arrives('mission/task-detail')
  useMyHomeStore().task_id = Number(topPage()!.query.rid)
  await goBack()
  await vi.waitFor(() => expect(names()).not.toContain('阿青'))
})

test('three searches run, further ones have to wait', async () => {
  const shown = await showMap()
  const searches = () =>
    callLog(shown.sandbox.world).filter(({ operation }) => operation === 'GET money/homepage').length
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const before = searches()
  for (let search = 1; search <= 3; search++) {
    await shown.tap('刷新')
    await shown.tap('刷新')
    await vi.waitFor(() => expect(shown.text()).toContain('全力搜索中'))
    await vi.advanceTimersByTimeAsync(5000)
  }
  await vi.waitFor(() => expect(searches()).toBe(before + 3))
  await shown.tap('刷新')
  await shown.waitFor('搜索太频繁啦，请稍后再试!')
  await vi.advanceTimersByTimeAsync(180_000)
  await shown.tap('刷新')
  await vi.waitFor(() => expect(searches()).toBe(before + 4))
  vi.useRealTimers()
})
