// Who gives a prize that a player has won: a store, or a person.
import type { WinTreasure } from '@/api/earning/hunt-records'

/** The store that hands it over; persons only give red packets, which nobody has to fetch. */
export const shopOf = ({ type, game, win_treasure_sponsor }: WinTreasure) =>
  type === 'game' ? game?.merchant : win_treasure_sponsor?.merchant
export const activityOf = ({ type, game, win_treasure_sponsor }: WinTreasure) =>
  (type === 'game' ? game : win_treasure_sponsor)?.activity.name

export function giverOf(prize: WinTreasure) {
  const { type, win_treasure_sponsor: sponsor } = prize
  const name = type === 'treasure' && sponsor?.cate === 'personal' ? sponsor.user?.user_name : shopOf(prize)?.mer_name
  return `${type === 'game' ? '【比赛奖品】' : ''}${name ?? ''}提供`
}

export const titleOf = ({ win_treasure_type, treasure }: WinTreasure) =>
  win_treasure_type === 'red_packet' && treasure.unit_price ? `价值${treasure.unit_price}元` : treasure.name

/** The moment that counts in each state. */
export const momentOf = ({ status, write_off_at, failure_at }: WinTreasure) =>
  [`有效时间：${failure_at}`, `领取时间：${write_off_at}`, `核销时间：${write_off_at}`, `失效时间：${failure_at}`][
    status
  ]!
