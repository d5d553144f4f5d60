// The times between messages and beside conversations.
import dayjs from 'dayjs'
import { serverNow } from '@/infrastructure/utils/time'

/** Today's time, "昨天" with the time, or the date. */
export function formatChatTime(time: string) {
  if (!time) return ''
  const at = dayjs(time)
  if (at.isSame(serverNow(), 'day')) return at.format('HH:mm')
  return at.isSame(serverNow().subtract(1, 'day'), 'day') ? at.format('昨天 HH:mm') : at.format('YYYY-MM-DD')
}

/** What stands above a message, given the one before it. Empty when they belong together. */
export type TimeLabel = (at: string, before: string | undefined) => string

const labelAfter =
  (gapMs: number, write: (time: string) => string): TimeLabel =>
  (at, before) =>
    before && dayjs(at).diff(before) <= gapMs ? '' : write(at)

export const privateTimeLabel = labelAfter(3_600_000, formatChatTime)

export const groupTimeLabel = labelAfter(300_000, (time) =>
  dayjs(time).format(serverNow().diff(time) <= 86_400_000 ? 'HH:mm' : 'YYYY-MM-DD'),
)
