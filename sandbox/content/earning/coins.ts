// Gold coins: they open red packets, and people thank each other with them. Every change is an entry, so every balance can be explained.
import type { GoldRow, moneyHomeApi } from '@/api/earning/home'
import { answer, operations, paged, refuse } from '../../core/server'
import { chance, dateText, day, pick, slice, timeText, type World } from '../../core/world'
import { buyer, regulars, type Person } from '../../world/people'

interface Entry {
  /** `user_code`. */
  person: string
  /** Below 0: they went out. */
  amount: number
  remark: string
  at: number
}

/** What opening a red packet costs. */
export const openingCoins = 10
/** What an invitation is worth to both, once the invited one has proved their name. */
export const invitationCoins = 20

const usual: [remark: string, amount: number][] = [
  ['看视频30秒', openingCoins],
  ['点赞一条动态', 2],
  ['评论一条动态', 5],
  ['领取红包', -openingCoins],
  ['邀请好友', invitationCoins],
]

/** Most of it pays once a day. */
const what = ({ remark, at }: Entry) => `${dateText(at)} ${remark}`

/**
 * The days of their sign-in week that people of the sample world have behind them, at this time of the day. The buyer has reached the
 * last one. On the third day everybody forgot it.
 */
export function sampleWeek({ user_code }: Person, now: number) {
  const past = user_code === buyer.user_code ? 6 : Math.floor(chance(`${user_code} week`) * 6)
  const days = Array.from({ length: past }, (_, at) => now - (past - at) * day)
  return { since: now - past * day, signed: days.filter((_, at) => at !== 2) }
}

/** What somebody of the sample world has done lately, and all before it in one. The oldest first. */
function sampleEntries(person: Person, now: number): Entry[] {
  const { id, user_code } = person
  const done = Array.from({ length: 24 }, (_, at) => {
    const [remark, amount] = pick(usual, `${user_code} coins ${at}`)
    return { person: user_code, amount, remark, at: now - (24 - at - chance(`${user_code} coin ${at}`)) * 0.6 * day }
  }).filter((one, place, all) => all.findIndex((other) => what(other) === what(one)) === place)
  const signIns = sampleWeek(person, now).signed.map((at) => ({ person: user_code, amount: 5, remark: '每日签到', at }))
  const lately = [...done, ...signIns].sort((one, other) => one.at - other.at)
  const rest = 120 + id * 8 - lately.reduce((sum, { amount }) => sum + amount, 0)
  return [{ person: user_code, amount: rest, remark: '历史任务奖励', at: now - 16 * day }, ...lately]
}

/** The oldest first. */
const ledger = slice((world): Entry[] => regulars(world).flatMap((person) => sampleEntries(person, world.now())))
const entriesOf = (world: World, user_code: string) => ledger(world).filter(({ person }) => person === user_code)

export const coinsOf = (world: World, user_code: string) =>
  entriesOf(world, user_code).reduce((sum, { amount }) => sum + amount, 0)

/** Gives, or takes with an amount below 0. What isn't there can't be taken. */
export function giveCoins(world: World, user_code: string, amount: number, remark: string) {
  if (!amount) return
  if (amount < 0 && coinsOf(world, user_code) + amount < 0) throw refuse(500, '账户金币不足')
  ledger(world).push({ person: user_code, amount, remark, at: world.now() })
}

export default operations({
  'GET gold/list': answer<typeof moneyHomeApi.goldListApi>(({ world, me, data }) => ({
    ...paged(
      entriesOf(world, me.user_code)
        .filter(({ at }) => at > world.now() - 7 * day)
        .reverse()
        .map(({ amount, remark, at }): GoldRow => ({
          type: amount > 0 ? 1 : 2,
          remark,
          num: Math.abs(amount),
          created_at: timeText(at),
        })),
      data,
    ),
    gold_num: coinsOf(world, me.user_code),
    gold_text: { title: '金币有什么用', content: '打开红包、打赏和抽奖都用金币。每天签到、看视频、完成任务就能得到。' },
  })),
})
