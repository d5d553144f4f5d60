// Takes a coupon that is on offer; from then on its row says so. Guests are sent to the login by the mall client.
import { receiveCouponApi } from '@/api/mall/products'
import type { CouponRecord } from '@/api/mall/shared'
import { toast } from '@/platform/ui'

export async function takeCoupon(coupon: Pick<CouponRecord, 'coupon_id' | 'issue'>) {
  const { message } = await receiveCouponApi(coupon.coupon_id)
  coupon.issue = true
  toast(message)
}
