// What the boards are worth: when a day, week or month closes, its first places win something.
// Red packets and coupons come by themselves a day later; whoever wins a thing tells where it shall be sent.
import type { huntApi } from '@/api/earning/hunt'
import type { BoardKind, RankingAward } from '@/api/earning/hunt-records'
import { answer, operations, paged, refuse, type Call } from '../../core/server'
import { day, slice, timeText, type World } from '../../core/world'
import { pay } from '../../trade/wallets'
import { boardOf, calendarSpan, type Span } from './boards'

/** How long a thing can be claimed. */
const validity = 15 * day

/**
 * Each of these keys the rewards and the titles, and each has its own chain of closings in follow.
 */
type Period = 'day' | 'week' | 'month'
type Reward = Pick<RankingAward, 'award_type' | 'award_count'> & { award_value: number; item: string }

/**
 * No status is stored: it is worked out afresh from won_at, claimed and the clock. won_at is the
 * end of the span that the board covered, not the moment the record was made.
 */
interface Prize extends Reward {
  id: number
  player: string
  title: string
  won_at: number
  claimed?: { at: number; to: Record<string, string> }
}

/**
 * One packet whose worth in yuan stands in award_value; for coupons it is award_count that says
 * how much is paid.
 */
const packet = (award_value: number): Reward => ({
  award_type: 'red_packet',
  award_value,
  award_count: 1,
  item: '红包',
})
const coupons = (award_count: number): Reward => ({ award_type: 'ticket', award_value: 1, award_count, item: '兑换券' })
const thing = (item: string, award_value: number): Reward => ({
  award_type: 'entity',
  award_value,
  award_count: 1,
  item,
})

/**
 * The same object stands in several places of the lists. That is harmless because close spreads it
 * into a new prize, so a claim marks one winner's mug and not the others.
 */
const mug = thing('寻宝纪念保温杯', 68)

/** By place, from the first. */
const rewards: Record<Period, Reward[]> = {
  day: [packet(5), packet(3), packet(1)],
  week: [thing('露营灯', 129), mug, mug, mug, mug, coupons(20), coupons(20), packet(3), packet(3), packet(3)],
  month: [
    thing('折叠自行车', 899),
    thing('户外炉具套装', 268),
    thing('户外炉具套装', 268),
    mug,
    mug,
    coupons(50),
    coupons(50),
    coupons(30),
    coupons(30),
    coupons(30),
  ],
}
/**
 * Joined with the board's name and the place into the title, such as 寻宝榜周榜第1名.
 */
const periods: Record<Period, string> = { day: '日榜', week: '周榜', month: '月榜' }
const boards: Record<BoardKind, string> = { hunt: '寻宝榜', merchant: '赞助商家榜', personal: '赞助个人榜' }

/**
 * The last argument is the week within the month, counted in sevens from the first: the 7th gives
 * 1, the 8th gives 2 and the 29th gives 5.
 */
const spanAt = (period: Period, ms: number) => calendarSpan(period, new Date(ms), Math.ceil(new Date(ms).getDate() / 7))

/** Not for the days of the sponsors: few give something every day. */
const isHeld = (kind: BoardKind, period: Period) => kind === 'hunt' || period !== 'day'

/**
 * Undefined for a thing that nobody has claimed yet; statusOf and issueLater both lean on that to
 * tell it from a prize that is on its way.
 */
const issueTime = ({ award_type, won_at, claimed }: Prize) =>
  award_type === 'entity' ? claimed && claimed.at + day : won_at + day

/**
 * The place on the board is the index into the rewards, so the board has to come sorted from the
 * first. With fewer players than rewards, the last rewards are not given.
 */
function close(world: World, period: Period, span: Span) {
  for (const kind of ['hunt', 'merchant', 'personal'] as const) {
    if (!isHeld(kind, period)) continue
    boardOf(world, kind, span)
      .slice(0, rewards[period].length)
      .forEach(({ person }, place) => {
        // Ids count up from 1. This holds as long as nothing is ever taken out of the list, and
        // the number has to be read before the prize is put in.
        const id = prizes(world).length + 1
        const prize: Prize = {
          ...rewards[period][place]!,
          id,
          player: person,
          title: `${boards[kind]}${periods[period]}第${place + 1}名`,
          won_at: span.to,
        }
        prizes(world).unshift(prize)
        issueLater(world, prize)
      })
  }
}

function issueLater(world: World, prize: Prize) {
  const { id, player, title, award_type, award_value, award_count } = prize
  // A thing has no issue time when the board closes, so it leaves here at once; claiming it later
  // moves no money either.
  const at = issueTime(prize)
  // What the sample world has got before today stands in nobody's ledger.
  if (award_type === 'entity' || !at || at < world.now()) return
  // Coupons are paid by count and packets by value: coupons(20) pays 20 exchange coupons,
  // packet(5) pays 5 yuan.
  const [money, amount] =
    award_type === 'ticket' ? (['exchange coupons', award_count] as const) : (['yuan', award_value] as const)
  world.plan(at, () =>
    pay(world, player, money, amount, { cause: `ranking prize ${id}`, title: '寻宝榜单奖励', note: title }),
  )
}

/**
 * The span is fixed when the closing is planned, because at span.to the clock already belongs to
 * the next one. Each closing plans its successor, so one is pending for each period.
 */
function follow(world: World, period: Period) {
  const span = spanAt(period, world.now())
  world.plan(span.to, () => {
    close(world, period, span)
    follow(world, period)
  })
}

/** The newest first. */
const prizes = slice(
  (): Prize[] => [],
  (world) => {
    // For each period this starts the chain for the running span and gathers the spans that are
    // already over.
    const closed = (Object.keys(rewards) as Period[]).flatMap((period) => {
      follow(world, period)
      const spans = []
      // Steps back from the start of the running span, one millisecond before each start lying in
      // the span before it. The start is tested before the step, so the last span can reach beyond
      // 35 days: on 20 March the month's start, 1 March, passes, all of February is added, and 1
      // February ends the loop.
      for (let { from } = spanAt(period, world.now()); from > world.now() - 35 * day;) {
        const span = spanAt(period, from - 1)
        spans.push({ period, span })
        from = span.from
      }
      return spans
    })
    // The oldest closes first, since close puts each prize at the front and numbers it by the
    // length of the list. In any other order neither the list nor the ids would follow time.
    for (const { period, span } of closed.sort((one, other) => one.span.to - other.span.to)) close(world, period, span)
  },
)

/**
 * 0 can be claimed, 1 is on its way, 2 is issued, 3 has lapsed. Only an unclaimed thing gets to
 * the last line, so a claim made on the fourteenth day does not lapse on the fifteenth.
 */
function statusOf(world: World, prize: Prize): RankingAward['status'] {
  const issued = issueTime(prize)
  if (issued) return issued <= world.now() ? 2 : 1
  return prize.won_at + validity > world.now() ? 0 : 3
}

/**
 * Status 0 is the falsy one, so this finds the player's newest thing that still waits for an
 * address, or undefined.
 */
export const prizeToClaim = (world: World, player: string) =>
  prizes(world).find((prize) => prize.player === player && !statusOf(world, prize))

function prizeFor(world: World, prize: Prize): RankingAward {
  const { id, award_type, award_value, award_count, item, title, won_at } = prize
  return {
    id,
    award_type,
    award_value,
    award_count,
    ext: { desc: title, item },
    status: statusOf(world, prize),
    created_at: timeText(won_at),
    issued_at: timeText(issueTime(prize) ?? won_at),
    failure_at: timeText(won_at + validity),
  }
}

/**
 * Id and player are matched together, so somebody else's prize is refused in the same words as one
 * that does not exist.
 */
function ownPrize({ world, me, data }: Call) {
  const prize = prizes(world).find(({ id, player }) => id === Number(data.award_id) && player === me.user_code)
  if (!prize) throw refuse(500, '奖品不存在')
  return prize
}

export default operations({
  'GET hunt/ranking/award/list': answer<typeof huntApi.getAwardListApi>(({ world, me, data }) => {
    const own = prizes(world)
      .filter(({ player }) => player === me.user_code)
      .map((prize) => prizeFor(world, prize))
    // Compared with undefined and the empty text instead of tested for truth, because 0 is a
    // status to filter by.
    return paged(
      own.filter(({ status }) => data.status === undefined || data.status === '' || status === Number(data.status)),
      data,
    )
  }),
  'GET hunt/ranking/award/getAwardDetail': answer<typeof huntApi.getAwardDetailApi>((call) =>
    prizeFor(call.world, ownPrize(call)),
  ),
  'POST hunt/ranking/award/claimEntity': answer<typeof huntApi.submitReceiveAwardApi>((call) => {
    const { world, data } = call
    const prize = ownPrize(call)
    // Claimed things are turned away first, so the check for lapsing below only meets unclaimed
    // ones.
    if (prize.award_type !== 'entity' || prize.claimed) throw refuse(500, '该奖品无需领取')
    if (statusOf(world, prize) === 3) throw refuse(500, '奖品已过有效期')
    const { shipping_name, shipping_phone, shipping_province, shipping_address } = data.shipping_info ?? {}
    if (![shipping_name, shipping_phone, shipping_province, shipping_address].every(Boolean))
      throw refuse(500, '请填写完整的收货信息')
    // This mark is all that a claim needs: issueTime now gives a day from here, and the status
    // goes from 1 to 2 by the clock alone.
    prize.claimed = { at: world.now(), to: data.shipping_info }
    return { id: prize.id }
  }),
})
