// What tells the activities apart whose goods share one page.

export interface ActivityKind {
  /** As cart lines, likes and share commands name it. */
  type: 1 | 2 | 4
  /** Before the chosen values, and while nothing is chosen. */
  labels: [chosen: string, open: string]
  /** What the limit for one buyer holds for, in its message. */
  period?: '拼团' | '秒杀'
  /** Said when somebody wants more than there is. */
  noMore?: string
  /** Sharing copies a link; else the page offers poster and command. */
  sharesLink: boolean
  /** By which name customer service and the checkout are told which activity it is. */
  askedAs?: 'combinationId' | 'presellId'
  boughtAs?: 'seckillId'
}

export const groupBuy: ActivityKind = {
  type: 4,
  labels: ['已选择', '请选择'],
  period: '拼团',
  sharesLink: true,
  askedAs: 'combinationId',
}
export const seckill: ActivityKind = {
  type: 1,
  labels: ['选择', '选择'],
  period: '秒杀',
  sharesLink: true,
  boughtAs: 'seckillId',
}
export const presell: ActivityKind = {
  type: 2,
  labels: ['选择', '选择'],
  noMore: '购买数量不能超过库存',
  sharesLink: false,
  askedAs: 'presellId',
}
