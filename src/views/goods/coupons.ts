// What coupons say about themselves, wherever they are listed.
import type { CouponKind, CouponRecord, CouponWorth } from '@/api/mall/shared'
import type { Amount } from '@/api/shared'

type Kinds = Partial<Record<CouponKind, string>>

export const couponLabels: Record<CouponKind, string> = {
  0: '店铺券',
  1: '商品券',
  10: '通用券',
  11: '品类券',
  12: '跨店券',
}

const givers: Record<CouponKind, 'store' | 'platform'> = {
  0: 'store',
  1: 'store',
  10: 'platform',
  11: 'platform',
  12: 'platform',
}
/** Where coupons can be taken or used for the goods of stores: those of the platform go without a label there. */
export const storeCouponLabel = (type: CouponKind) => (givers[type] === 'store' ? couponLabels[type] : '')

const platformScopes: Kinds = {
  1: '适用于平台内指定商品',
  10: '适用于平台内所有商品',
  11: '适用于平台内指定品类下商品',
  12: '适用于参与跨店活动的店铺',
}
const storeScopes: Kinds = {
  0: '适用于店铺内所有商品',
  1: '店铺内指定商品',
  10: '适用于店铺内所有商品',
  11: '店铺内指定品类下商品',
}

/** What a coupon is for; not every kind says it. */
export const couponScope = (type?: CouponKind, storeId?: number) =>
  (type !== undefined && (storeId ? storeScopes : platformScopes)[type]) || ''

/** From which price on a coupon holds. */
export const couponThreshold = (from: Amount) => (Number(from) ? `满${Number(from)}元可用` : '无门槛')
/** The whole coupon in a few letters. */
export const couponTag = ({ use_min_price, coupon_price }: CouponWorth) =>
  `${Number(use_min_price) ? `满${Number(use_min_price)}` : '无门槛'}减${Number(coupon_price)}`

export const dateOf = (time: string) => /\d+-\d+-\d+/.exec(time)?.[0] ?? ''

/** When a coupon on offer can be used. */
export const offerValidity = ({
  coupon_type,
  use_start_time,
  use_end_time,
  coupon_time,
}: Pick<CouponRecord, 'coupon_type' | 'use_start_time' | 'use_end_time' | 'coupon_time'>) =>
  ({ 0: coupon_time && `领取后${coupon_time}天内可用`, 1: `${dateOf(use_start_time)}-${dateOf(use_end_time)}` })[
    coupon_type
  ] || ''
