// The lottery that is paid with coins and won in exchange coupons. A round ends by the clock once enough people are in; then the next begins.
import type { taskCenterApi } from '@/api/earning/task-center'
import { answer, operations, paged, refuse } from '../../core/server'
import { chance, minute, shuffled, slice, timeText, type World } from '../../core/world'
import { pay } from '../../trade/wallets'
import { buyer, passersBy, personOrGone, type Person } from '../../world/people'
import { picture } from '../../world/pictures'
import { coinsOf, giveCoins } from './coins'

/**
 * Joining lasts 120 minutes and the draw follows 5 minutes later. The number of people is how many
 * different persons a round needs, the price is in coins for one code, and mostCodes limits one
 * person in one round.
 */
const length = 120 * minute
const drawnAfter = 5 * minute
const people = 20
const price = 10
const mostCodes = 50

/**
 * The quantity goes to each winner, not to the group: 1 × 8888 + 2 × 888 + 5 × 88 makes the pool
 * of 11104 that init reports. The order matters, as draw serves the prizes from the top.
 */
const prizes = [
  { award_name: '一等奖', name: '八千八百八十八张', quantity: 8888, icon: 'trophy', winners: 1 },
  { award_name: '二等奖', name: '八百八十八张', quantity: 888, icon: 'gem-stone', winners: 2 },
  { award_name: '三等奖', name: '八十八张', quantity: 88, icon: 'wrapped-gift', winners: 5 },
]

interface Code {
  code: string
  user_code: string
}
interface Win extends Code {
  prize: (typeof prizes)[number]
}
interface Round {
  id: number
  /** Last moment to join; later when too few have come. */
  end: number
  codes: Code[]
  drawn?: { at: number; wins: Win[] }
}

/**
 * Counts persons, not codes: somebody with 50 codes is still one of the 20 needed.
 */
const members = ({ codes }: Round) => new Set(codes.map(({ user_code }) => user_code)).size
/**
 * The time alone does not close a round. Past its end with 19 people it still takes codes, and it
 * closes the moment the 20th joins.
 */
const isClosed = (world: World, round: Round) => world.now() >= round.end && members(round) >= people

/**
 * A code is the round's id and a running number of five digits, so the first of round 803 is
 * 80300001. Codes are only added, which keeps the numbers unique. Limits and payment are the
 * caller's business.
 */
function join(round: Round, user_code: string, count: number) {
  for (let n = 0; n < count; n++)
    round.codes.push({ user_code, code: `${round.id}${String(round.codes.length + 1).padStart(5, '0')}` })
}

function draw(world: World, round: Round) {
  // The shuffle is keyed by code and round end. Winners are then cut from the front: the first
  // code, the next two, the next five. A code can win once, but a person with several codes can
  // win more than once. The cutting shortens this array, so it must not be the round's own list.
  const left = shuffled(round.codes, ({ code }) => `${code} ${round.end}`)
  const wins = prizes.flatMap((prize) => left.splice(0, prize.winners).map((code): Win => ({ ...code, prize })))
  round.drawn = { at: world.now(), wins }
  for (const { user_code, prize, code } of wins) {
    pay(world, user_code, 'exchange coupons', prize.quantity, {
      cause: `lottery code ${code}`,
      title: `幸运大抽奖${prize.award_name}`,
    })
  }
}

/** The newest is the one that is open. Those of the sample past are played at the first look, whoever looks. */
const rounds = slice(
  (): Round[] => [],
  (world) => {
    // The first round is dated 240 minutes back, so it ended 120 minutes ago and its draw was due
    // 115 minutes ago; catchUp then runs what is due. begin calls rounds itself, so slice must
    // already hold the empty list at this point.
    begin(world, world.now() - 2 * length)
    world.catchUp()
  },
)

function begin(world: World, at: number) {
  // The id is taken before the push: with no rounds it is 801, with one 802.
  const round: Round = { id: 801 + rounds(world).length, end: at + length, codes: [] }
  rounds(world).push(round)
  // People of the sample world come by little by little.
  passersBy(world)
    .slice(0, people + 2)
    .forEach(({ user_code }, n) => {
      // One person every 5 minutes: the 20th comes after 95 minutes and the 22nd after 105, both
      // before the end. Each takes one to three codes; a chance of 0.5 gives 1 + 1 = 2.
      world.plan(at + n * 5 * minute, () => {
        if (!round.drawn) join(round, user_code, 1 + Math.floor(chance(`${user_code} codes`) * 3))
      })
    })
  // The buyer has tried it before.
  if (round.id < 803) world.plan(at + minute, () => join(round, buyer.user_code, 3))
  // Too few people prolong the same round, which keeps its id and codes. Ended at minute 120 and
  // checked at 125, it gets a new end at 240 and the next check at 245.
  const close = () => {
    if (members(round) >= people) {
      // Draw first, then begin: the new round becomes the current one as soon as it is pushed.
      // Starting it only here, and not at the old end, keeps a single round open at a time.
      draw(world, round)
      begin(world, world.now())
    } else {
      round.end += length
      world.plan(round.end + drawnAfter, close)
    }
  }
  world.plan(round.end + drawnAfter, close)
}

/**
 * There is at least one round, because the list is seeded when it is first read, and new ones are
 * pushed at the end.
 */
const current = (world: World) => rounds(world).at(-1)!
const last = (world: World) => rounds(world).findLast(({ drawn }) => drawn)
const ownCodes = (round: Round, { user_code }: Person) => round.codes.filter((code) => code.user_code === user_code)

export default operations({
  'GET luckyLottery/init': answer<typeof taskCenterApi.getlotteryInitApi>(({ world, me }) => {
    const round = current(world)
    // The coins also limit how many codes can be bought: 73 coins pay for 7, but with 46 codes
    // already held only 4 more are allowed, and the smaller number counts.
    const coins = coinsOf(world, me.user_code)
    const wins = last(world)?.drawn?.wins ?? []
    return {
      end_time: timeText(round.end),
      draw_time: timeText(round.end + drawnAfter),
      bet_num: members(round),
      part_num: people,
      prize_pool: prizes.reduce((sum, { quantity, winners }) => sum + quantity * winners, 0),
      my_gold: coins,
      bet_gold: price,
      max_purchase_code: Math.min(Math.floor(coins / price), mostCodes - ownCodes(round, me).length),
      is_show_announce: wins.length > 0,
      lottery_prize_list: wins.map(({ user_code, prize }) => {
        const { avatar, nickname } = personOrGone(world, user_code)
        return { user_avatar: avatar, prize: `${nickname} 抽中${prize.award_name} ${prize.quantity}张` }
      }),
    }
  }),
  'GET luckyLottery/config': answer<typeof taskCenterApi.getlotteryConfigApi>(() =>
    prizes.map(({ icon, winners: _winners, ...prize }) => ({
      ...prize,
      name: '兑换券',
      icon: picture(`things/${icon}.svg`),
    })),
  ),
  'GET luckyLottery/lotteryResultAnnounce': answer<typeof taskCenterApi.getlotteryResultAnnounceApi>(({ world }) => {
    // Before the first draw there is no such round, so the date has nothing to show and the items
    // are empty. The user id is the person's code without its first character.
    const { drawn } = last(world) ?? {}
    return {
      draw_date: timeText(drawn?.at),
      items: (drawn?.wins ?? []).map(({ user_code, prize }) => ({
        user_avatar: personOrGone(world, user_code).avatar,
        user_id: Number(user_code.slice(1)),
        prize: prize.award_name,
        quantity: prize.quantity,
      })),
    }
  }),
  'POST luckyLottery/userBet': answer<typeof taskCenterApi.postlotteryUserBetApi>(({ world, me, data }) => {
    const round = current(world)
    const count = Number(data.codeNum)
    if (!me.member_level) throw refuse(500, '请先成为会员')
    if (isClosed(world, round)) throw refuse(500, '本轮押注时间已截止，请等待开奖！')
    // With 48 codes in this round 2 more are accepted and 3 refused. The first test also catches
    // NaN from a missing number.
    if (!Number.isInteger(count) || count < 1 || ownCodes(round, me).length + count > mostCodes)
      throw refuse(500, `每轮最多购买${mostCodes}个兑换码`)
    // Charged before joining, so that a charge that throws leaves no unpaid codes in the round.
    giveCoins(world, me.user_code, -count * price, '幸运大抽奖')
    join(round, me.user_code, count)
    return { is_bet_success: true }
  }),
  'GET luckyLottery/userBetRecordList': answer<typeof taskCenterApi.getuserBetRecordListApi>(({ world, me, data }) => {
    // toReversed makes a copy; reversing in place would break current, which relies on the newest
    // round being last.
    const rows = rounds(world)
      .toReversed()
      .flatMap((round) => {
        const codes = ownCodes(round, me)
        const wins = (round.drawn?.wins ?? []).filter(({ user_code }) => user_code === me.user_code)
        // For 'draw' only rounds that this person won in remain, otherwise every round they hold a
        // code in.
        if (!(data.type === 'draw' ? wins : codes).length) return []
        return {
          id: round.id,
          title: `第${round.id}期幸运大抽奖`,
          is_end: round.drawn ? (1 as const) : (0 as const),
          bet_code_num: codes.length,
          award_list: wins.map(({ code, prize }) => ({
            title: `兑换码 ${code}`,
            award: prize.award_name,
            gift: `兑换券 ${prize.quantity}张`,
          })),
        }
      })
    return paged(rows, data)
  }),
  'GET luckyLottery/userBetCodeList': answer<
    typeof taskCenterApi.getuserBetCodeListApi | typeof taskCenterApi.getuserAwardCodesApi
  >(({ world, me, data }) => {
    const round = rounds(world).find(({ id }) => id === Number(data.luckyLotteryId))
    if (!round) throw refuse(500, '这一轮不存在')
    // One's own codes can be seen at any time. The other type lists the winning codes of everybody
    // and so has to wait for the draw.
    if (data.type === 'bet_code') return { items: ownCodes(round, me).map(({ code }) => ({ code })) }
    if (!round.drawn) throw refuse(500, '这一轮还没有开奖')
    const { at, wins } = round.drawn
    return {
      items: {
        draw_date: timeText(at),
        prize_list: wins.map(({ prize, code }) => ({ prize: prize.award_name, code })),
      },
    }
  }),
})
