// The mall's ways to pay. One table, from which pages offer what the mall has switched on:
//
//     const methods = computed(() => payMethods(mall.globalData))
//
// What the app does once one is chosen stands in `pay-results.ts`. Another table says what orders call the way in which they were paid.
import type { PayType } from '@/api/mall/orders'
import type { MallGlobalConfig } from '@/api/mall/user'
import type { Amount } from '@/api/shared'
import { hasAlipay } from '@/platform/device/payment'

export type PayIcon = 'wechat' | 'alipay' | 'wallet'

export interface PayMethod {
  /** Sent as the way to pay. */
  value: string
  name: string
  /** Says more, below or behind the name. */
  title: string
  icon: PayIcon
  /** 1, as number or text, offers it. */
  payStatus: Amount | undefined
  /** The balance, behind its title. */
  number?: Amount
}

type Row = readonly [value: string, name: string, title: string, icon: PayIcon, payStatus: keyof MallGlobalConfig]

const table = [
  ['weixin', '微信支付', '微信快捷支付', 'wechat', 'wxpay_open'],
  ['alipay', '支付宝支付', '支付宝支付', 'alipay', 'alipay_open'],
  ['balance', '余额支付', '可用余额:', 'wallet', 'yue_pay_status'],
  ['adapayAlipay', '支付宝', 'ADA支付', 'alipay', 'adapay_alipay_status'],
  ['adapayWechat', '微信支付', 'ADA支付', 'wechat', 'adapay_weixin_status'],
  ['yiAlipay', '易支付', '支付宝支付', 'alipay', 'yipay_alipay_status'],
  ['sand', '杉德收银台', '收银台', 'wallet', 'sandpay_status'],
  ['shengAlipay', '盛付通', '支付宝支付', 'wallet', 'shengpay_alipay_status'],
  ['shengWxLite', '微信支付', '微信快捷支付', 'wechat', 'shengpay_wxlite_status'],
  ['hfWxLite', '汇付微信', '微信支付', 'wechat', 'huifu_weixin_status'],
  ['joinpayWxLite', '汇聚微信', '微信支付', 'wechat', 'joinpay_wxlite_status'],
  ['hfAlipay', '汇付支付宝', '支付宝支付', 'alipay', 'huifu_alipay_status'],
  ['joinpayAlipay', '汇聚支付宝', '支付宝支付', 'alipay', 'joinpay_alipay_status'],
] as const satisfies readonly Row[]

export type PayMethodName = (typeof table)[number][0]

interface Choice {
  /** Only some of them. */
  only?: readonly PayMethodName[]
  /** These also where the mall has switched them off. */
  always?: readonly PayMethodName[]
  /** The buyer's money, which stands behind the balance. */
  balance?: Amount
}

export const payMethods = (config: MallGlobalConfig, { only, always = [], balance }: Choice = {}): PayMethod[] =>
  table
    .filter(
      ([value, , , , payStatus]) =>
        always.includes(value) ||
        (Number(config[payStatus]) === 1 && (!only || only.includes(value)) && (value !== 'alipay' || hasAlipay())),
    )
    .map(([value, name, title, icon, payStatus]) => ({
      value,
      name,
      title,
      icon,
      payStatus: config[payStatus],
      ...(value === 'balance' && { number: balance }),
    }))

/** The one that is chosen before the buyer says anything: a favourite that is on, else the first. */
export const likelyMethod = (methods: readonly PayMethod[], favourites: readonly PayMethodName[] = ['joinpayWxLite']) =>
  favourites.find((favourite) => methods.some(({ value }) => value === favourite)) ?? methods[0]?.value ?? 'balance'

const payments: Record<string, readonly PayType[]> = {
  余额支付: [0],
  微信支付: [1, 2, 3, 13, 14],
  支付宝支付: [4, 5, 9, 11, 15],
  盛付通: [12],
  线下支付: ['offline'],
}

/** How an order was paid, by its `pay_type`. */
export const paymentName = (type: PayType) =>
  Object.keys(payments).find((name) => payments[name]!.some((known) => String(known) === String(type))) ?? '--'
