import { createApp, defineComponent, h, nextTick, onUnmounted, ref, type App } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { PageRoute } from '@/app/page-table'
import PageStack from '@/app/frame/page-stack'
import { onBackPress, onHide, onShow } from './life'
import { openRoute, parseRoute, toRouteText } from './links'
import { usePage, type Page } from './page'
import { pressBack } from './back-key'
import { wait } from '../wait'
import {
  goBack,
  isPageComing,
  openPage,
  openPages,
  pagesSettled,
  relaunch,
  replacePage,
  startPages,
  switchTab,
} from './stack'

const home: PageRoute = 'packages/pexi/views/pages/home/revision-index'
const mine: PageRoute = 'packages/pexi/views/pages/mine/personal-center'
const login: PageRoute = 'packages/pexi/views/pages/mine/login'
const article: PageRoute = 'packages/pexi/views/pages/home/article'

/** What happened to whom, by the last word of the route. */
const log: string[] = []
const handles = new Map<string, Page>()
const name = (route: string) => route.split('/').at(-1)!

/** A page whose part in a component below it hears of its life too. */
const stub = (route: string) => {
  const Part = defineComponent(() => {
    onShow(() => log.push(`part of ${name(route)} shows`))
    return () => h('i')
  })
  return defineComponent(() => {
    handles.set(name(route), usePage())
    onShow(() => log.push(`${name(route)} shows`))
    onHide(() => log.push(`${name(route)} hides`))
    onUnmounted(() => log.push(`${name(route)} goes`))
    return () => h(Part)
  })
}
const taken = () => log.splice(0)

let app: App
let root: HTMLElement
afterEach(() => app.unmount())

beforeEach(async () => {
  startPages({ beforeEach: ({ route }) => log.push(`to ${name(route)}`), load: async (route) => stub(route) })
  app = createApp(PageStack)
  root = document.createElement('div')
  app.mount(root)
  await switchTab(home)
  taken()
})

test('a page is hidden and gone before the one below shows', async () => {
  await openPage(login, { path: '/a?b=1&c=中', missing: undefined, count: 2 })
  expect(handles.get('login')!.query).toEqual({ path: '/a?b=1&c=中', count: '2' })
  expect(taken()).toEqual(['to login', 'revision-index hides', 'part of login shows', 'login shows'])
  await goBack()
  expect(taken()).toEqual([
    'to revision-index',
    'login hides',
    'login goes',
    'part of revision-index shows',
    'revision-index shows',
  ])
})

test('a video stops with its page, and none begins behind another page', async () => {
  const video = document.createElement('video')
  root.querySelector('.page')!.append(video)
  await video.play()
  await openPage(login)
  expect(video.paused).toBe(true)
  await video.play()
  expect(video.paused).toBe(true)
})

test('tab pages live on, other pages end when a tab is chosen', async () => {
  await openPage(login)
  await switchTab(mine)
  await switchTab(home)
  expect(taken().filter((line) => line.endsWith('goes'))).toEqual(['login goes'])
  await replacePage(login)
  expect(openPages().map(({ route }) => route)).toEqual([home, login])
  await relaunch(article)
  expect(openPages().map(({ route }) => route)).toEqual([article])
  await goBack()
  expect(openPages()).toHaveLength(1)
})

test.each([
  ['an unknown route', () => openPage('nowhere' as PageRoute)],
  ['a tab page opened like another', () => openPage(mine)],
  ['another page as a tab', () => switchTab(login)],
  ['a link to nowhere', () => openRoute('/packages/none?x=1')],
])('%s is refused and changes nothing', async (_, change) => {
  await expect(change()).rejects.toThrow()
  expect(openPages().map(({ route }) => route)).toEqual([home])
})

test('an impatient second tap opens one page, one route may lie on the stack twice', async () => {
  await Promise.all([openPage(article, { id: 1 }), openPage(article, { id: 1 })])
  await openPage(article, { id: 1 })
  expect(openPages()).toHaveLength(3)
})

test.each(['load', 'gate'])(
  'who goes back while a page is on its way (%s) stays, and waits for it no longer',
  async (slow) => {
    let bring: () => void
    const files = new Promise<void>((resolve) => {
      bring = resolve
    })
    const reach = async (step: string, route: string) => {
      if (step === slow && route === article) await files
    }
    startPages({
      beforeEach() {},
      load: (route) => reach('load', route).then(() => stub(route)),
      gate: ({ route }) => reach('gate', route).then(() => undefined),
    })
    await switchTab(home)
    const opened = openPage(article)
    await vi.waitFor(() => expect(isPageComing()).toBe(true))
    expect(pressBack()).toBe(true)
    await opened
    await openPage(login)
    bring!()
    await files
    await pagesSettled()
    expect(openPages().map(({ route }) => route)).toEqual([home, login])
  },
)

test('a page that makes room for one that lies below leads back to it, and to another tab of it', async () => {
  const names = () => openPages().map(({ route, query }) => [name(route), ...Object.values(query)].join(' '))
  await openPage(article, { id: 1 })
  await openPage(login)
  await replacePage(article, { id: 2 })
  expect(names()).toEqual(['revision-index', 'article 1', 'article 2'])
  taken()
  await replacePage(article, { id: 1 })
  expect(names()).toEqual(['revision-index', 'article 1'])
  expect(taken()).toContain('article shows')

  const orders: PageRoute = 'packages/mall/views/pages/users/order_list/index'
  await openPage(orders, { status: 0 })
  await openPage(login)
  await replacePage(orders, { status: 1 })
  expect(names()).toEqual(['revision-index', 'article 1', 'index 1'])
})

test('a page moves on only while it is on top', async () => {
  vi.useFakeTimers()
  await openPage(login)
  const page = handles.get('login')!
  page.later(1500, page.back)
  await openPage(article)
  await vi.advanceTimersByTimeAsync(2000)
  expect(openPages()).toHaveLength(3)
  vi.useRealTimers()

  // Not even when the other page was still on its way.
  await goBack()
  await Promise.all([openPage(article), page.back(), page.replace(login)])
  expect(openPages().map(({ route }) => route)).toEqual([home, login, article])
})

test('the back key goes to the page first, and leaves the app from a single page', async () => {
  expect(pressBack()).toBe(false)
  let holds = true
  startPages({
    beforeEach: () => {},
    load: async (route) =>
      route === login ? defineComponent(() => (onBackPress(() => holds), () => h('p'))) : stub(route),
  })
  await switchTab(home)
  await openPage(login)
  expect(pressBack()).toBe(true)
  expect(openPages()).toHaveLength(2)
  holds = false
  pressBack()
  await vi.waitFor(() => expect(openPages()).toHaveLength(1))
})

test('who goes back from a page whose work is done is asked nothing, and gets where it leads', async () => {
  const asked = vi.fn(() => true)
  startPages({
    beforeEach: () => {},
    load: async (route) =>
      route === login
        ? defineComponent(() => {
            handles.set('login', usePage())
            onBackPress(asked)
            return () => h('p')
          })
        : stub(route),
  })
  await switchTab(home)
  await openPage(article)
  await openPage(login)
  const page = handles.get('login')!
  const left = page.leave(60_000, () => page.back(2))
  expect(pressBack()).toBe(true)
  await left
  expect(openPages()).toHaveLength(1)
  expect(asked).not.toHaveBeenCalled()
})

test('a page whose work is done takes no tap until it is left, also by who has gone on meanwhile', async () => {
  await openPage(login)
  const page = handles.get('login')!
  const left = page.leave(10, page.back)
  await nextTick()
  expect(root.querySelector('[data-route$=login] .hold')).not.toBeNull()
  await openPage(article)
  await wait(20)
  expect(openPages()).toHaveLength(3)
  await goBack()
  await left
  expect(openPages()).toHaveLength(1)
})

test('a page that can no longer be drawn says so and can be tried again', async () => {
  const reply = ref<{ name: string } | null>({ name: '茶' })
  startPages({ beforeEach() {}, load: async () => defineComponent(() => () => h('h1', reply.value!.name)) })
  await openPage(article)
  const log = vi.spyOn(console, 'error').mockReturnValue()
  reply.value = null
  await vi.waitFor(() => expect(root.textContent).toContain('页面出了点问题'))
  expect(log).toHaveBeenCalled()
  log.mockRestore()
  reply.value = { name: '咖啡' }
  root.querySelector<HTMLElement>('.page-failed button')!.click()
  await vi.waitFor(() => expect(root.textContent).toContain('咖啡'))
})

test('a route text gives back what was put in', () => {
  const query = { shop: '50% & 店 #1+?=', url: 'https://a.b/c?d=e&f', empty: '' }
  expect(parseRoute(toRouteText(article, query))).toEqual({ path: article, query })
  expect(parseRoute(toRouteText(article, { name: '小熊🐻'.slice(0, 3) })).query.name).toBe('小熊\uFFFD')
  expect(parseRoute('/a/b?path=/x?y=z&100%&flag')).toEqual({
    path: 'a/b',
    query: { path: '/x?y=z', '100%': '', flag: '' },
  })
})
