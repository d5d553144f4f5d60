// The rest of the people who hold exchange coupons. They are known by what they hold and trade, and nowhere else.
import { between, chance, hour, pick, slice, type World } from '../core/world'
import { picture } from '../world/pictures'
import { newId } from './records'

export interface Holder {
  uid: number
  nickname: string
  avatar: string
  coupons: number
}

const names = [
  '小满',
  '阿月',
  '大林',
  '青柠',
  '果果',
  '老赵',
  '一诺',
  '安安',
  '南瓜',
  '阿豪',
  '芒果',
  '乐乐',
  '山山',
  '小鱼',
  '米多',
  '阿珍',
]
const faces = [
  'lion',
  'fox',
  'koala',
  'rabbit-face',
  'cat-face',
  'dog-face',
  'penguin',
  'owl',
  'bear',
  'monkey-face',
  'hatching-chick',
  'tiger-face',
]

export const crowd = slice((): Holder[] =>
  Array.from({ length: 320 }, (_, at) => {
    // Names and faces advance by steps of 7 and 5, which share no factor with their 16 and 12
    // entries, so each list is used up before it repeats. Coupons fall off steeply: about 9000 for
    // the first holder, about 700 for the hundredth.
    const seed = `holder ${at}`
    return {
      uid: 61_000 + at * 7,
      nickname: `${names[(at * 7) % names.length]}${Math.floor(between(10, 99, `${seed} number`))}`,
      avatar: picture(`faces/${faces[(at * 5) % faces.length]}.svg`),
      coupons: Math.floor(9000 / (1 + at * 0.12) + between(0, 9, seed)),
    }
  }),
)

export interface CrowdTrade {
  id: number
  uid: number
  kind: 'gift' | 'exchange'
  coupons: number
  at: number
}

function tradeOf(world: World, at: number, count: number): CrowdTrade {
  const seed = `coupon trade ${count}`
  // About 3 trades in 100 may reach 12000 coupons, another 17 may reach 800, and the rest stay
  // within 60.
  const size = chance(seed) > 0.97 ? 12_000 : chance(seed) > 0.8 ? 800 : 60
  return {
    id: newId(world),
    uid: pick(crowd(world), seed).uid,
    kind: chance(`${seed} gift`) < 0.6 ? 'gift' : 'exchange',
    coupons: Math.ceil(between(1, size, `${seed} size`)),
    at,
  }
}

/** The newest last. */
export const crowdTrades = slice((world) => {
  // Fills in the last five hours, a trade every 20 to 260 seconds. The length of the list seeds
  // each trade, so it must grow by one at a time.
  const trades: CrowdTrade[] = []
  let at = world.now() - 5 * hour
  while (at < world.now() - 4000) {
    trades.push(tradeOf(world, at, trades.length))
    at += between(20, 260, String(trades.length)) * 1000
  }
  return trades
})

const coming = slice(() => ({ planned: false }))

/** The market moves on by itself for as long as somebody watches it. */
export function watchMarket(world: World) {
  const next = coming(world)
  // However many are watching, one trade is on its way at a time. It doesn't plan its successor:
  // the next call does.
  if (next.planned) return
  next.planned = true
  world.plan(world.now() + between(3, 9, String(crowdTrades(world).length)) * 1000, () => {
    next.planned = false
    crowdTrades(world).push(tradeOf(world, world.now(), crowdTrades(world).length))
  })
}
