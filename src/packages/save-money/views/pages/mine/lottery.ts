// How the coin lottery writes exchange coupons, and when one of its rounds takes nobody more.
import dayjs from 'dayjs'
import type { LotteryRound } from '@/api/earning/task-center'
import { serverNow } from '@/infrastructure/utils/time'

const wan = 10_000

/** 500.00, 10000.00, 2.00w. */
export const formatTickets = (value: number | string) =>
  Number(value) > wan ? `${(Number(value) / wan).toFixed(2)}w` : Number(value).toFixed(2)

/** Its deadline counts only once enough people have joined. */
export const isFull = ({ bet_num = 0, part_num = 0 }: Partial<LotteryRound>) => bet_num >= part_num
/** Without a time that can be read it goes on. */
export const isClosed = (round: Partial<LotteryRound>, now = serverNow()) =>
  isFull(round) && Number(dayjs(round.end_time || '')) <= Number(now)
