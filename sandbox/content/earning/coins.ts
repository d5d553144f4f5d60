// Gold coins, which open red packets.
import { slice } from '../../core/world'
import { newcomer, personBy } from '../../world/people'

/** By `user_code`. */
export const coins = slice(() => new Map<string, number>([[newcomer.user_code, 6]]))

export const coinsOf = (world: Parameters<typeof coins>[0], user_code: string) =>
  coins(world).get(user_code) ?? 120 + (personBy(world, 'user_code', user_code)?.id ?? 0) * 8
