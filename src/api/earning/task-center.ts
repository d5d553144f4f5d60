// Coin tasks, daily sign-in, lotteries, help pages, and paying for what the earning area sells.
import { EarnHttp } from '@/infrastructure/request/content'
import type { Amount, Flag, Id, PagedList, PageQuery, TaskReward } from '../shared'
import type { MyIndexInfo } from '../content/user'

const { get, ask, post } = EarnHttp

export interface CoinTask {
  unique_sign: string
  task_tag: string
  icon: string
  title: string
  desc: string
  /** Coins. */
  gold?: number
  /** How often it has to be done, and was. */
  num?: number
  finish_num: number
  is_finish: boolean
  is_invite_money: boolean
  jump_url: string
}

export interface SignInInfo {
  /** Today, in the form of the days' `date`. */
  day_date: string
  /** The week, by days 1 to 7. */
  sign_in_data: {
    day: number
    date: string
    /** 3 not signed. */
    sign_in_type: number
  }[]
  continuous_day_num: number
  gold_num: number
  /** Cards that make up for a missed day. */
  usable_fill_num: number
}

// The wheel

export interface WheelPrize {
  id: number
  name: string
  /** Several prizes may share one kind. */
  type: string
  icon: string
}

/** Which wheel: the one of the sign-in week, or one of a medal. */
interface Wheel {
  classify: string
}
interface Draw {
  type: string
  is_win_prize: boolean
}

// The lottery that is paid with coins

export interface LotteryRound {
  /** Last moment to join. */
  end_time: string
  draw_time: string
  /** People who have joined, and who are needed. */
  bet_num: number
  part_num: number
  /** In exchange coupons. */
  prize_pool: number
  my_gold: number
  /** Coins for one code. */
  bet_gold: number
  max_purchase_code: number
  is_show_announce: boolean
  lottery_prize_list: { user_avatar: string; prize: string }[]
}

export interface LotteryAnnouncement {
  draw_date: string
  items: { user_avatar: string; user_id: number; prize: string; quantity?: number }[]
}

export interface LotteryPrizeConfig {
  name: string
  icon: string
  /** In exchange coupons. */
  quantity?: number
  award_name: string
}

export interface BetRecord {
  /** The round. */
  id: number
  title: string
  is_end: Flag
  bet_code_num: number
  award_list: { title: string; award: string; gift: string }[]
}

/** Those of the user's codes that have won. */
export interface WinningCodes {
  draw_date: string
  prize_list: { prize: string; code: string }[]
}

export interface TicketRecord {
  type_name: string
  ticket_num: Amount
  created_at: string
}

// Help

export interface HelpManualEntry {
  question: string
  /** Rich text. */
  answer: string
}

export interface HelpMaterial {
  url: string
  title: string
}

export interface HelpGuide {
  exist_guide_user: boolean
  guide_user: { user_id: number; avatar: string; nickname: string }
  /** Picture with the contact code of the customer service. */
  platform_kf: string
}

// Payment

/** One of both: for the Alipay app, or the page of a cashier. */
export interface OrderPayInfo {
  payInfo?: string
  cashierUrl?: string
}

export interface OrderPayStatus {
  paid: boolean
  /** The order, once it is paid. */
  data?: { title?: string; start_time?: string; expire_time?: string }
}

interface PaymentRequest {
  order_id: string
  pay_type: string
  return_url: '/'
  platform: 'App' | 'H5'
}

interface OfRound extends PageQuery {
  luckyLotteryId: Id
}

const getlotteryConfigsApi = get<LotteryPrizeConfig[]>('luckyLottery/config')

export const taskCenterApi = {
  getTaskListApi: get<CoinTask[]>('task/center/list'),
  getSignInInfoApi: get<SignInInfo>('task/center/getSignInInfo'),
  signInApi: post<{ status: boolean; gold_num: number }, { date: string; isCompensated: boolean }>(
    'task/center/signIn',
  ),
  completeTaskApi: post<TaskReward, { task_tag: string; link_id?: Id }>('task/center/completeTask'),
  getUserMyInfoApi: get<MyIndexInfo>('my/index'),

  getLotteryConfigApi: get<WheelPrize[]>('lottery/config'),
  getLotteryNumApi: get<{ num: number }>('lottery/getLotteryNum'),
  getLotteryResultApi: get<Draw>('lottery/result'),
  getLotteryResultV1Api: post<Draw, Wheel>('lottery/lottery'),
  checkDrawLotteryApi: get<{ is_draw_lottery: boolean }>('task/center/checkDrawLottery'),
  checkDrawLotteryV1Api: ask<{ is_draw_lottery: boolean }, Wheel>('lottery/checkLottery'),

  getlotteryInitApi: get<LotteryRound>('luckyLottery/init', { inPassing: true }),
  getlotteryConfigApi: getlotteryConfigsApi,
  getlotteryConfigsApi,
  getlotteryResultAnnounceApi: get<LotteryAnnouncement>('luckyLottery/lotteryResultAnnounce', { inPassing: true }),
  postlotteryUserBetApi: post<{ is_bet_success: boolean }, { codeNum: number }>('luckyLottery/userBet'),
  getuserBetRecordListApi: get<PagedList<BetRecord>, PageQuery & { type: 'bet' | 'draw' }>(
    'luckyLottery/userBetRecordList',
  ),
  getuserBetCodeListApi: get<{ items: { code: string }[] }, OfRound>('luckyLottery/userBetCodeList', {
    fixed: { type: 'bet_code' },
  }),
  getuserAwardCodesApi: get<{ items: WinningCodes }, OfRound>('luckyLottery/userBetCodeList', {
    fixed: { type: 'award_code' },
  }),
  ticketDetailApi: get<PagedList<TicketRecord>, PageQuery>('ticket/detail'),

  getHelpManualApi: get<PagedList<HelpManualEntry>, PageQuery>('help/manual'),
  /** `type`: 1 pictures, 2 videos, 3 texts. */
  getHelpMaterialApi: get<PagedList<HelpMaterial>, PageQuery & { type: 1 | 2 | 3 }>('help/material'),
  getHelpGuideApi: get<HelpGuide>('help/guide'),

  payGenerateOrderPaymentApi: post<OrderPayInfo, PaymentRequest>('pay/generateOrderPayment'),
  payCheckOrderPayStatusApi: get<OrderPayStatus, { order_id: Id }>('pay/checkOrderPayStatus', { inPassing: true }),
  orderCancelApi: post<null, { order_id: Id }>('order/cancel'),
}
