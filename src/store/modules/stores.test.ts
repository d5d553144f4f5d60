// What the shared stores do beyond calling an operation and keeping its data.
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { appConfig } from '@/app/settings'
import { storage } from '@/platform/storage'
import { useGroupStore } from './group'
import { useHomeStore } from './home'
import { useMyHomeStore } from './my-home'

/**
 * Runs the real stores and their request code against a stubbed `fetch`. A test puts its answers
 * into `data` by path, calls a store, then looks at the store's state or at the requests gathered
 * in `sent`. Before each test the stores and `sent` start afresh, but `data` and the storage
 * don't, so a test sets its own answers before it calls anything.
 */
let data: Record<string, unknown>
let sent: { path: string; body: unknown }[]

beforeEach(() => {
  setActivePinia(createPinia())
  sent = []
  vi.stubGlobal('fetch', async (url: string, { body }: RequestInit) => {
    // The key is the path after "api/" without its query, so an answer in `data` serves any
    // parameters.
    const path = url.replace(`${appConfig.baseURL}api/`, '').split('?')[0]!
    sent.push({ path, body: body && JSON.parse(body as string) })
    // `in` asks for the key, not the value: an answer of null, as for 'v1/group/edit', still
    // counts as one.
    if (!(path in data)) throw new Error('no network')
    return new Response(JSON.stringify({ code: 200, data: data[path] }))
  })
})

const page = (items: unknown[], total = 99) => ({ items, pageInfo: { total } })

test('what a member may do follows the rules of the group', async () => {
  const group = useGroupStore()
  group.current_group_id = 5
  const load = (auth_invite_user: number) => {
    data = { 'v1/group/detail': { group: { manage: { auth_invite_user, auth_at_all: 2 } }, user: { role: 1 } } }
    return group.getGroupDetail(5)
  }
  // One row per role from 1 to 3, each a pair of view and operate. The role is passed in, so the
  // `role: 1` of the loaded user doesn't matter here.
  const rights = (key: string) =>
    [1, 2, 3].map((role) => [group.canViewGroupItem, group.canOperateGroupItem].map((can) => can(role as 1, key)))
  const [all, seen, no] = [
    [true, true],
    [true, false],
    [false, false],
  ]
  await load(1)
  expect(rights('add-member')).toEqual([no, all, all])
  expect(rights('group-notice')).toEqual([seen, all, all])
  expect(rights('join-examine')).toEqual([no, all, all])
  expect(rights('identity-transfer')).toEqual([no, no, all])
  expect(rights('group-qrcode')).toEqual([all, all, all])
  // Only `auth_invite_user` differs from the first load, and with 2 the lowest role gains both
  // rights to 'add-member'.
  await load(2)
  expect(rights('add-member')).toEqual([all, all, all])
})

test('a group is changed and loaded again, unless the page shows the change itself', async () => {
  data = { 'v1/group/edit': null, 'v1/group/detail': {}, 'v1/apply/joinGroup': { status: 1 } }
  const group = useGroupStore()
  group.current_group_id = 5
  await group.editGroupInfo({ name: '骑行' })
  // The second argument stops the reload, which is why `sent` has one request for the detail after
  // two edits.
  await group.editGroupInfo({ is_top: 1 }, true)
  // Joining names its own group, 7, and the current one, 5, is neither sent nor loaded again.
  await group.JoinApply({ group_id: 7, remark: '' })
  expect(sent).toEqual([
    { path: 'v1/group/edit', body: { group_id: 5, name: '骑行' } },
    { path: 'v1/group/detail', body: undefined },
    { path: 'v1/group/edit', body: { group_id: 5, is_top: 1 } },
    { path: 'v1/apply/joinGroup', body: { group_id: 7, remark: '' } },
  ])
})

test('videos of followed people are marked, for users only', async () => {
  // The author's id is a text in one list and a number in the other; they have to match all the
  // same.
  data = { 'home/video': [{ user_id: '7' }, { user_id: 8 }], 'user/myAttention': page([{ user_id: 7 }]) }
  const home = useHomeStore()
  await home.home_video(10)
  expect(home.videoList.some((video) => video.isAttention)).toBe(false)
  storage.set('isLogin', true)
  await home.home_video(10)
  // Author 8 isn't followed, so the mark stays undefined rather than false.
  expect(home.videoList.map((video) => video.isAttention)).toEqual([true, undefined])
})

test('a page of coins brings the balance on the map up to date', async () => {
  const home = useMyHomeStore()
  // The balance is written only where a user is already present, so one with 0 coins is put in
  // first.
  home.homepage_info = { user: { gold: 0, star: 1 } }
  data = { 'gold/list': { ...page([]), gold_num: 50, gold_text: {} } }
  await home.getGoldList({ page: 1, pageSize: 15 })
  expect(home.homepage_info.user!.gold).toBe(50)
})
