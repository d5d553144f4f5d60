// The way from an order, a refund or a store's page to whoever sells there.
import type { MallOrder, OrderStore, RefundOrder } from '@/api/mall/orders'
import { forMallUsers } from '@/infrastructure/request/mall'
import { keepMallLogin } from '@/infrastructure/utils/mall-login'
import { callPhone } from '@/infrastructure/utils/phone-actions'
import { usePage, type QueryRecord } from '@/platform/pages'
import { dialog, toast } from '@/platform/ui'
import { useMallAppStore } from '@/store/modules/mall-app'

type Sold = Pick<MallOrder, 'mer_id' | 'welfare_post_id'> &
  Pick<RefundOrder, 'welfarePost'> & { merchant?: Pick<OrderStore, 'services_type' | 'service_phone'> }

export const hasSeller = ({ merchant, welfare_post_id, welfarePost }: Sold) =>
  welfare_post_id > 0 ? !!welfarePost : !!merchant

/** Stores are asked in their chat, or by phone if they have none; post stations by phone. `about` tells the chat what for. */
export function useSellerContact() {
  const page = usePage()
  const mall = useMallAppStore()
  return async ({ mer_id, merchant, welfare_post_id, welfarePost }: Sold, about: QueryRecord) => {
    if (welfare_post_id > 0) {
      if (await dialog({ content: `确定拨打：${welfarePost!.mobile} 吗？` })) await callPhone(welfarePost!.mobile)
      return
    }
    const { services_type, service_phone } = merchant!
    if (services_type === 0) {
      if (!forMallUsers()) return
      await keepMallLogin()
      return page.open('packages/mall/views/pages/chat/customer_list/chat', { mer_id, uid: mall.uid, ...about })
    }
    if (!service_phone) return toast('暂无可用客服')
    if (await dialog({ title: '提示', content: `暂无在线客服，确定拨打客服电话:${service_phone}吗？` }))
      await callPhone(service_phone)
  }
}
