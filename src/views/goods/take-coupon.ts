// Takes a coupon that is on offer; from then on its row says so. Guests are sent to the login by the mall client.
import { getMyCouponsApi, receiveCouponApi } from '@/api/mall/products'
import type { CouponRecord } from '@/api/mall/shared'
import { exactlyOnce } from '@/infrastructure/request/exactly-once'
import { toast } from '@/platform/ui'

export const receiveCoupon = (id: number) =>
  exactlyOnce(
    () => receiveCouponApi(id),
    async () => (await getMyCouponsApi({ page: 1, limit: 1, statusTag: 1 })).data.count,
  )

export async function takeCoupon(coupon: Pick<CouponRecord, 'coupon_id' | 'issue'>) {
  const reply = await receiveCoupon(coupon.coupon_id)
  coupon.issue = true
  toast(reply?.message ?? '领取成功')
}
