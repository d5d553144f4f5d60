import { expect, test } from 'vitest'
import { toRouteText, topPage, type Query } from '@/platform/pages'
import { showPage } from '../../../../../tests/show-page'
import { redirectAfterLogin, roadAfterLogin, type Road } from './after-login'

const pexi = 'packages/pexi/views/pages'
const home: Road = ['tab', `${pexi}/home/revision-index`]
const named = toRouteText(`${pexi}/message/chat`, { user_name: '小明&小红', next: '/a?b=1' })

test.each<[string, Query, Road]>([
  ['nothing', {}, home],
  ['an empty path', { path: '' }, home],
  ['the text "undefined"', { path: 'undefined' }, home],
  ['isHome, whatever its value', { isHome: 'false', path: `${pexi}/home/essay` }, home],
  ['isExplore', { isExplore: 'true' }, home],
  ['isPublish', { isPublish: 'true' }, ['replace', `${pexi}/publish/index`]],
  ['a page with its query', { path: named }, ['replace', named.slice(1)]],
  ['a query encoded once more', { path: `${pexi}/home/essay?querys=id%3D12` }, ['replace', `${pexi}/home/essay?id=12`]],
  [
    'the same, decoded on the way',
    { path: `${pexi}/home/essay?querys=id=12` },
    ['replace', `${pexi}/home/essay?id=12`],
  ],
  ['a link encoded as a whole', { path: encodeURIComponent(named) }, ['replace', named.slice(1)]],
  ['a tab', { path: `/${pexi}/home/teaching-plaza` }, ['tab', `${pexi}/home/teaching-plaza`]],
  [
    'a tab with a query, which is none',
    { path: `${pexi}/mine/personal-center?x=1` },
    ['replace', `${pexi}/mine/personal-center?x=1`],
  ],
  [
    'the mall',
    { path: 'packages/mall/views/pages/goods_details/index?id=5' },
    ['mall', 'packages/mall/views/pages/goods_details/index?id=5'],
  ],
  ['the login page itself', { path: `/${pexi}/mine/login` }, home],
  ['a group chat', { path: `${pexi}/group-chat/group-chat?group_id=3` }, home],
])('a login asked for by %s', (_, query, road) => {
  expect(roadAfterLogin(query)).toEqual(road)
})

test('the road is taken with its query, and one that leads nowhere ends on the home tab', async () => {
  await showPage(`${pexi}/mine/login`)
  await redirectAfterLogin({ path: named })
  expect(topPage()).toMatchObject({ route: `${pexi}/message/chat`, query: { user_name: '小明&小红', next: '/a?b=1' } })
  for (const path of [`${pexi}/mine/personal-center?x=1`, 'javascript:alert(1)', 'packages/mall/no/such/page']) {
    await redirectAfterLogin({ path })
    expect(topPage()?.route).toBe(home[1])
  }
})
