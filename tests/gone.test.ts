// What somebody looks at may be deleted elsewhere. They learn it at their next tap, and are led back.
import { expect, test, vi } from 'vitest'
import type { PageRoute } from '@/app/page-table'
import { openPage, topPage } from '@/platform/pages'
import { groups, memberOf } from '#sandbox/content/chats/groups'
import { packets } from '#sandbox/content/earning/packets'
import { originOf } from '#sandbox/content/hunt/prizes'
import { hunt } from '#sandbox/content/hunt/records'
import type { World } from '#sandbox/core/world'
import { storeBy } from '#sandbox/trade/records'
import { accounts, buyer } from '#sandbox/world/people'
import { showPage } from './show-page'

const below = 'packages/pexi/views/pages/mine/pages/about_mine'
const drop = <Item>(all: Item[], one: Item) => all.splice(all.indexOf(one), 1)

/** The page's query, and how what it is about goes. */
type Subject = (world: World) => [query: Record<string, string | number>, go: () => unknown]
const person: Subject = (world) => {
  const one = accounts(world).at(-1)!
  return [{ user_id: one.id }, () => drop(accounts(world), one)]
}
const group: Subject = (world) => {
  const one = groups(world).find((one) => memberOf(one, buyer))!
  return [{ group_id: one.id }, () => drop(groups(world), one)]
}
const packet: Subject = (world) => {
  const one = packets(world).find(({ sender }) => sender !== buyer.user_code)!
  return [{ rpk_id: one.id, my_user: 0 }, () => drop(packets(world), one)]
}
/** A colleague has handed it over. */
const prize: Subject = (world) => {
  const one = hunt(world).finds.find((find) => !find.redeemed && originOf(world, find).store)!
  storeBy(world, originOf(world, one).store).staff.push({ person: buyer.user_code, rights: [] })
  return [{ code: one.code }, () => (one.redeemed = { at: world.now(), by: buyer.user_code })]
}

test.each<[route: PageRoute, subject: Subject, button: string, confirm?: string]>([
  ['packages/pexi/views/pages/mine/user-page', person, '.follow'],
  ['packages/pexi/views/pages/message/chatSetup', person, '[role=switch]'],
  ['packages/pexi/views/pages/group-chat/manage', group, '[role=switch]'],
  ['packages/save-money/views/pages/packet/detail', packet, '.foot [aria-label*=点赞]'],
  ['packages/save-money/views/pages/treasure/scan-melt/index', prize, '.earn', '确认'],
])('%s', async (route, subject, button, confirm) => {
  const { world, tap, view, waitFor } = await showPage(below)
  const [query, go] = subject(world)
  await openPage(route, query)
  const found = await vi.waitUntil(
    () => !view().querySelector('.van-skeleton, .van-switch--disabled') && view().querySelector<HTMLElement>(button),
  )
  go()
  found.click()
  if (confirm) {
    await waitFor(confirm)
    await tap(confirm)
  }
  await vi.waitFor(() => expect(topPage()!.route).toBe(below))
})
