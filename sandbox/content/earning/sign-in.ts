// The daily sign-in: a week of seven days for everybody, whose last day is worth a turn at the lucky wheel. And the tasks that earn coins.
import type { CoinTask, taskCenterApi } from '@/api/earning/task-center'
import { answer, operations, refuse } from '../../core/server'
import { dateText, day, slice, type World } from '../../core/world'
import { pay } from '../../trade/wallets'
import { regulars, type Person } from '../../world/people'
import { picture } from '../../world/pictures'
import { finishedTasks, tasks, type Task } from '../posts/rewards'
import { coinsOf, giveCoins, invitationCoins, sampleWeek } from './coins'
import { turnOf, turns } from './wheel'

/**
 * Weeks are personal: they run from since, not from a fixed weekday. The dates are kept as text,
 * in the form that dateText gives, because they are compared with its results.
 */
interface Calendar {
  /** When the first of its weeks began. */
  since: number
  /** Dates. */
  signed: Set<string>
  /** Cards that make up for a missed day. */
  cards: number
}

/** By `user_code`. Whoever has missed a day has cards that make up for it. */
const calendars = slice(
  (world) =>
    new Map(
      regulars(world).map((person): [string, Calendar] => {
        const { since, signed } = sampleWeek(person, world.now())
        // Two cards for whoever has signed in at all, none for the others.
        return [person.user_code, { since, signed: new Set(signed.map(dateText)), cards: signed.length ? 2 : 0 }]
      }),
    ),
)
/**
 * Makes a calendar for somebody who has none. Even a mere look does that, so their first week
 * begins on the day when anything first asks for it.
 */
function calendarOf(world: World, { user_code }: Person) {
  const all = calendars(world)
  if (!all.has(user_code)) all.set(user_code, { since: world.now(), signed: new Set(), cards: 0 })
  return all.get(user_code)!
}

/**
 * Looks at today alone; an unbroken row up to yesterday doesn't count.
 */
export const hasSignedIn = (world: World, person: Person) => calendarOf(world, person).signed.has(dateText(world.now()))
/** Worth a medal on their page. */
export const signsInOften = (world: World, person: Person) => calendarOf(world, person).signed.size >= 3

/** The dates of the week that today belongs to. */
function weekOf({ since }: Calendar, now: number) {
  // Whole days between two dates, not two times. From 23:00 to 08:00 the next morning is 1 day,
  // though only nine hours have passed.
  const gone = Math.round((Date.parse(dateText(now)) - Date.parse(dateText(since))) / day)
  // Goes back to the start of the current seven. After 10 days, 10 - 3 gives 7, so the second week
  // is shown and today is its fourth date.
  const start = since + (gone - (gone % 7)) * day
  return Array.from({ length: 7 }, (_, at) => dateText(start + at * day))
}

/**
 * Counts backwards until the first gap, across the borders of weeks. A day not yet signed doesn't
 * break the row: after three signed days it says 3 in the morning, and 4 once today is signed.
 * Days made up for with a card count too.
 */
function inARow({ signed }: Calendar, now: number) {
  let count = 0
  for (let at = signed.has(dateText(now)) ? now : now - day; signed.has(dateText(at)); at -= day) count += 1
  return count
}

const plaza = '/packages/pexi/views/pages/home/teaching-plaza'
/**
 * Has to have an entry for every task, which its type enforces; the list below looks them up by
 * tag.
 */
const signs: Record<keyof typeof tasks, [sign: string, title: string, url: string]> = {
  like: ['thumbs-up', '点赞动态', plaza],
  comment: ['memo', '评论动态', plaza],
  publish: ['writing-hand-light', '发布动态', '/packages/pexi/views/pages/publish/index'],
  // Only there does half a minute count.
  task_browse_video: ['clapper-board', '看视频', '/packages/save-money/views/pages/tabbar/shopping'],
  task_browse_territory_content: ['triangular-flag', '逛逛领地', '/packages/save-money/views/pages/territory/index'],
}

/** It never ends: every friend counts. */
const invitation: CoinTask = {
  unique_sign: 'rights_invite_user',
  task_tag: 'rights_invite_user',
  icon: picture('tiles/people-hugging.svg'),
  title: '邀请好友',
  desc: '好友注册并实名后到账，双方都有',
  gold: invitationCoins,
  finish_num: 0,
  is_finish: false,
  is_invite_money: true,
  jump_url: '/packages/save-money/views/pages/mine/share',
}

export default operations({
  'GET task/center/getSignInInfo': answer<typeof taskCenterApi.getSignInInfoApi>(({ world, me }) => {
    const calendar = calendarOf(world, me)
    return {
      day_date: dateText(world.now()),
      continuous_day_num: inARow(calendar, world.now()),
      gold_num: coinsOf(world, me.user_code),
      usable_fill_num: calendar.cards,
      sign_in_data: weekOf(calendar, world.now()).map((date, at) => ({
        day: at + 1,
        date,
        sign_in_type: calendar.signed.has(date) ? 1 : 3,
      })),
    }
  }),
  'POST task/center/signIn': answer<typeof taskCenterApi.signInApi>(({ world, me, data }) => {
    const calendar = calendarOf(world, me)
    const week = weekOf(calendar, world.now())
    const today = dateText(world.now())
    const late = data.date !== today
    // Only days of the current week up to today. The comparison is one of texts, so it relies on
    // dates that sort in the order of time.
    if (!week.includes(data.date) || data.date > today) throw refuse(500, '不能签到这一天')
    if (calendar.signed.has(data.date)) throw refuse(500, '这一天已经签过了')
    // Having no card isn't refused but answered with a false status, and nothing has been changed
    // by then.
    if (late && !calendar.cards) return { status: false, gold_num: 0 }
    // Spent only after all checks, so a refused date costs no card.
    if (late) calendar.cards -= 1
    calendar.signed.add(data.date)
    // Making up for a day brings fewer coins than signing in on time. The points below are the
    // same for both.
    const gold_num = late ? 2 : 5
    giveCoins(world, me.user_code, gold_num, late ? '补签' : '每日签到')
    pay(world, me.user_code, 'points', 5, { cause: `sign-in ${data.date}`, title: '每日签到' })
    // The turn hangs on the date, not on a full week: missing some of the other six days doesn't
    // matter. This day can't be made up for later, since the day after it belongs to the next
    // week.
    if (data.date === week[6]) turns(world).add(turnOf(me.user_code, 'sign_in'))
    return { status: true, gold_num }
  }),
  'GET lottery/getLotteryNum': answer<typeof taskCenterApi.getLotteryNumApi>(({ world, me }) => ({
    num: turns(world).has(turnOf(me.user_code, 'sign_in')) ? 1 : 0,
  })),

  'GET task/center/list': answer<typeof taskCenterApi.getTaskListApi>(({ world, me }) => [
    ...Object.entries<Task>(tasks).map(([tag, [desc, gold, num = 1]]): CoinTask => {
      const [sign, title, jump_url] = signs[tag as keyof typeof tasks]
      // The date is part of the key, so the count starts again at 0 each day.
      const finish_num = finishedTasks(world).get(`${me.user_code} ${dateText(world.now())} ${tag}`) ?? 0
      return {
        unique_sign: tag,
        task_tag: tag,
        icon: picture(`tiles/${sign}.svg`),
        title,
        desc,
        gold,
        num,
        finish_num,
        is_finish: finish_num >= num,
        is_invite_money: false,
        jump_url,
      }
    }),
    invitation,
  ]),
})
