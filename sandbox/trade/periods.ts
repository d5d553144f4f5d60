// Stretches of time by which lists are filtered.
import type { Fields } from '../core/server'
import { dateText, day, type World } from '../core/world'
import { deny } from './records'

interface Dated {
  at: number
}

/** As the app names them: "today", "lately7", or two days as "2024/05/01-2024/05/31". Empty for all time. */
export function within(world: World, period: unknown) {
  const text = String(period ?? '')
  const ago = (days: number) => dateText(world.now() - days * day)
  const named: Record<string, [first: string, last: string]> = {
    '': ['', '9'],
    today: [ago(0), ago(0)],
    yesterday: [ago(1), ago(1)],
    lately7: [ago(6), ago(0)],
    lately30: [ago(29), ago(0)],
    year: [ago(0).slice(0, 4), ago(0)],
  }
  const days = /^(\d{4}\/\d\d\/\d\d)-(\d{4}\/\d\d\/\d\d)$/
    .exec(text)
    ?.slice(1)
    .map((one) => one.replaceAll('/', '-')) as [string, string] | undefined
  const range = days ?? named[text]
  if (!range) throw deny('时间格式不正确')
  return ({ at }: Dated) => dateText(at) >= range[0] && dateText(at) <= range[1]
}

/** From one second until another, both within it; 0 and nothing are no limit. */
export function betweenSeconds({ start, stop }: Fields) {
  const [from, until] = [Number(start) || 0, Number(stop) || Infinity]
  return ({ at }: Dated) => at >= from * 1000 && at < (until + 1) * 1000
}
