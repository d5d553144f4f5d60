// Stretches of time as the app names them: "today", "lately7", or two days as "2024/05/01-2024/05/31". Empty for all time.
import { day, timeText, type World } from '../core/world'
import { deny } from './records'

const dayText = (ms: number) => timeText(ms).slice(0, 10)

/** Tells whether a moment lies within it. */
export function within(world: World, period: unknown) {
  const text = String(period ?? '')
  const today = dayText(world.now())
  const named: Record<string, [first: string, last: string]> = {
    '': ['', '9'],
    today: [today, today],
    yesterday: [dayText(world.now() - day), dayText(world.now() - day)],
    lately7: [dayText(world.now() - 6 * day), today],
    lately30: [dayText(world.now() - 29 * day), today],
    year: [today.slice(0, 4), today],
  }
  const days = /^(\d{4}\/\d\d\/\d\d)-(\d{4}\/\d\d\/\d\d)$/
    .exec(text)
    ?.slice(1)
    .map((one) => one.replaceAll('/', '-')) as [string, string] | undefined
  const range = days ?? named[text]
  if (!range) throw deny('时间格式不正确')
  return (at: number) => dayText(at) >= range[0] && dayText(at) <= range[1]
}
