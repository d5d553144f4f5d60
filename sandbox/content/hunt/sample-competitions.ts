// The competitions that the sample world's shops have started: some over, some running, some still waiting for players.
import { day, hour, minute, shuffled, type World } from '../../core/world'
import { buyer, codeById, regulars } from '../../world/people'
import { sampleShops } from '../../world/shops'
import type { Competition, Group } from './competitions'
import { hunt, huntId } from './records'

/** The prizes from the first place on, how many players there are, and whether the buyer's account is among them. */
type GroupRow = [
  size: number,
  least: number,
  ranked_by: Group['ranked_by'],
  from: number,
  prizes: string[],
  players: number,
  withBuyer?: true,
]
/**
 * `ago` is how many days before now the competition was made, 0.1 being 2.4 hours; `days` is how
 * long it runs once it has begun.
 */
type Row = [shop: string, activity: number, name: string, ago: number, days: number, groups: GroupRow[]]

/**
 * These names have to match the sample treasures to the letter, as take finds them by name.
 */
const candle = '柑橘香薰蜡烛一支'
const voucher = '日用 30 元抵扣券'
const seafood = '海鲜 50 元抵扣券'
const porridge = '粥铺开锅红包'
const sticks = '登山杖租借一天'

/**
 * The newest stand first. Whether one has begun is not written here but follows from the players
 * and the least of its groups.
 */
const rows: Row[] = [
  ['山行者户外', 3, '日出登顶寻宝赛', 0.1, 5, [[50, 20, 'value', 20, ['钛杯一只', sticks, sticks], 11]]],
  [
    '朵朵花店',
    2,
    '向日葵寻宝赛',
    0.3,
    6,
    [
      [0, 0, 'number', 1, ['向日葵一支', '向日葵一支', '向日葵一支'], 13],
      [5, 3, 'value', 10, ['向日葵一支'], 5],
    ],
  ],
  [
    '阿强砂锅粥',
    1,
    '深夜砂锅粥寻宝赛',
    0.5,
    7,
    [
      [2, 2, 'number', 2, [porridge], 1],
      [10, 8, 'value', 20, [porridge, porridge, porridge], 5, true],
    ],
  ],
  [
    '山行者户外',
    3,
    '梧桐山轻装寻宝赛',
    0.8,
    7,
    [
      [0, 0, 'number', 1, ['钛杯一只', sticks, sticks], 15],
      [10, 5, 'value', 10, [sticks], 7],
    ],
  ],
  [
    '禾木生活馆',
    2,
    '景田街坊寻宝赛',
    3,
    7,
    [
      [0, 0, 'number', 1, [candle, voucher, voucher], 14],
      [5, 4, 'value', 20, [candle], 2, true],
    ],
  ],
  [
    '渔港大鱼海鲜',
    1,
    '蛇口渔港鲜味挑战赛',
    6,
    10,
    [
      [0, 0, 'value', 10, [seafood, seafood, seafood], 18, true],
      [10, 6, 'number', 2, [seafood], 10],
    ],
  ],
  [
    '禾木生活馆',
    1,
    '禾木杯美食寻宝赛',
    13,
    7,
    [
      [0, 0, 'number', 1, [candle, voucher, voucher], 16, true],
      [5, 3, 'value', 10, [candle], 5],
    ],
  ],
]

export function sampleCompetitions(world: World): Competition[] {
  const { treasures } = hunt(world)
  // Either way one more piece counts as given away. The voucher is kept back with 50 in stock, and
  // four prizes leave 46; the candle is all laid out with stock 0, so its four prizes raise the
  // amount from 40 to 44.
  const take = (name: string) => {
    const treasure = treasures.find((one) => one.name === name)!
    // Where none were left the shop has brought another one.
    if (treasure.stock) treasure.stock -= 1
    else treasure.amount += 1
    return treasure.id
  }
  return rows.map(([shop, activity, name, ago, days, groups]) => {
    const { mer_id: store, owner } = sampleShops.find((one) => one.name === shop)!
    const made_at = world.now() - ago * day
    // The shop's owner does not play in it, and the buyer is left out here to be added only where
    // a row says so. The key holds the competition's name, so each one gets its own order of
    // people.
    const people = shuffled(
      regulars(world)
        .map(({ user_code }) => user_code)
        .filter((code) => ![codeById(owner), buyer.user_code].includes(code)),
      (code) => `${code} joins ${name}`,
    )
    // splice takes people off the shared list, so nobody plays in two groups of one competition.
    // The buyer counts among the players: 5 with the buyer takes 4 others. They join a minute
    // apart, so even the last of 18 is in after 17 minutes, before the hour at which it begins.
    const made = groups.map(([size, least, ranked_by, from, prizes, players, withBuyer]): Group => ({
      size,
      least,
      ranked_by,
      from,
      prizes: prizes.map(take),
      players: [...(withBuyer ? [buyer.user_code] : []), ...people.splice(0, withBuyer ? players - 1 : players)].map(
        (code, at) => ({ code, at: made_at + at * minute }),
      ),
    }))
    // One group with enough players is enough, and a least of 0 still asks for one player. 11
    // players where 20 are needed leave this undefined, and then the competition gets neither a
    // beginning nor an end.
    const begins = made.some(({ players, least }) => players.length >= Math.max(1, least)) ? made_at + hour : undefined
    return {
      id: huntId(world),
      owner: codeById(owner),
      store,
      activity,
      name,
      days,
      groups: made,
      made_at,
      ...(begins && { begins, ends: begins + days * day }),
      hidden: false,
      cancelled: false,
    }
  })
}
