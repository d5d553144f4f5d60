// How a prize reaches its player, and how the store that gives it redeems it.
import type { WinTreasure } from '@/api/earning/hunt-records'
import { refuse } from '../../core/server'
import type { World } from '../../core/world'
import { storeBy } from '../../trade/records'
import { serves } from '../../trade/rights'
import { pay } from '../../trade/wallets'
import type { Person } from '../../world/people'
import { hunt, huntId, placementBy, treasureBy, type Find } from './records'
import { codeFor, validity } from './samples'

/** Gives one piece to a player. Whoever calls takes it off the stock first. */
export function award(world: World, player: string, treasure: number, source: Find['source'], at = world.now()): Find {
  const { type, name, price } = treasureBy(world, treasure)
  const id = huntId(world)
  const find: Find = { id, player, treasure, source, found_at: at, until: at + validity, code: codeFor(id) }
  if (type === 'red_packet') {
    pay(world, player, 'yuan', price, { cause: `treasure ${id}`, title: '寻宝红包', note: name })
    find.redeemed = { at, by: player }
  }
  const { finds } = hunt(world)
  const place = finds.findIndex(({ found_at }) => found_at <= at)
  finds.splice(place < 0 ? finds.length : place, 0, find)
  return find
}

/** The store that gives the prize, or 0 for a person, and the activity that it was won in. */
export function originOf(world: World, { source }: Find) {
  return 'placement' in source ? placementBy(world, source.placement) : source
}

export function statusOf(world: World, find: Find): WinTreasure['status'] {
  if (find.redeemed) return treasureBy(world, find.treasure).type === 'red_packet' ? 1 : 2
  return find.until > world.now() ? 0 : 3
}

/** The prize behind a code, for the store that gives it: its staff, or whom the sponsor has named to check it. */
export function prizeToRedeem(world: World, me: Person, code: unknown) {
  const find = hunt(world).finds.find((one) => one.code === String(code))
  if (!find) throw refuse(500, '核销码无效')
  const origin = originOf(world, find)
  const isNamed = 'tasks' in origin && origin.tasks.some(({ verify_user_mobile }) => verify_user_mobile === me.mobile)
  if (!isNamed && !(origin.store && serves(storeBy(world, origin.store), me.user_code)))
    throw refuse(500, '这份宝藏不是您店铺的，无法核销')
  const status = statusOf(world, find)
  if (status) throw refuse(500, status === 3 ? '这份宝藏已过期' : '这份宝藏已经核销过了')
  return find
}

export function redeem(world: World, me: Person, code: unknown) {
  prizeToRedeem(world, me, code).redeemed = { at: world.now(), by: me.user_code }
}
