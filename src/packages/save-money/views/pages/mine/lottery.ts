// How the coin lottery writes exchange coupons, and when one of its rounds takes nobody more.
import dayjs from 'dayjs'
import type { LotteryRound } from '@/api/earning/task-center'

const wan = 10_000

/** 500.00, 10000.00, 2.00w. */
export const formatTickets = (value: number | string) =>
  Number(value) > wan ? `${(Number(value) / wan).toFixed(2)}w` : Number(value).toFixed(2)

/** Its deadline counts only once enough people have joined. */
export const isFull = ({ bet_num = 0, part_num = 0 }: Partial<LotteryRound>) => bet_num >= part_num
export const isClosed = (round: Partial<LotteryRound>, now = dayjs()) =>
  isFull(round) && Boolean(round.end_time) && !now.isBefore(dayjs(round.end_time))
