// What the buttons of those who sell do. Pages add what only they can do.
import type { Ref } from 'vue'
import { orderOfflinePayApi, type MerchantOrder, type MerchantRefund } from '@/api/mall/merchant-orders'
import { usePage } from '@/platform/pages'
import { dialog, toast, whileLoading } from '@/platform/ui'
import { isUnderWay, refundState } from '@/views/orders/refunds'
import { isPickup } from '@/views/orders/states'
import { useAction } from '@/views/page/timing'
import type PriceChange from './price-change.vue'
import type RemarkSheet from './remark-sheet.vue'
import type { Seller } from './seller'
import type { AskedAct, SoldAct } from './states'

type Ways = Partial<Record<SoldAct, (order: MerchantOrder) => unknown>>

interface SoldPage {
  price: Ref<InstanceType<typeof PriceChange> | null>
  remark: Ref<InstanceType<typeof RemarkSheet> | null>
  /** An order has changed: shows how it stands. */
  done: () => Promise<void>
}

export function useSoldActions(seller: Seller, { price, remark, done }: SoldPage, own?: Ways) {
  const page = usePage()
  /** As it stands by now: its buyer may have asked for a refund since the page was read. */
  const readAgain = async ({ order_id }: MerchantOrder) => (await whileLoading('', () => seller.order(order_id))).data
  /** Orders don't name their refunds, so it is looked for among the newest. */
  async function openAsked({ order_id, user_phone }: MerchantOrder) {
    const { data } = await seller.refunds({ words: user_phone, page: 1, limit: 30 })
    const asked = data.list.find((refund) => refund.order_id === order_id && isUnderWay(refund))
    if (asked) {
      // On its own page it can only be followed.
      const { refund, review } = seller.pages
      const way = refundState(asked).stage === 'under review' ? review : refund
      return page.open(...way(asked.refund_order_id))
    }
    toast(`请在“${seller.isStation ? '售后' : '退款'}”列表查看买家的申请`)
  }
  const ways: Ways = {
    price: (order) => price.value?.open(order),
    remark: ({ order_id }) =>
      remark.value?.open(
        order_id,
        async () => (await seller.order(order_id)).data.remark,
        (text) => seller.remark(order_id, text),
      ),
    async 'give back'(shown) {
      const order = await readAgain(shown)
      const { order_id, refunding, orderProduct } = order
      const hasOthers = isPickup(order) || orderProduct.some(({ refund_num }) => refund_num > 0)
      // What the buyer asks for isn't given back here, but other pieces are: whoever means the request would pay twice.
      const wantsAsked =
        refunding === 1 &&
        (!hasOthers ||
          (await page.ask({
            title: '买家正在申请退款',
            content: '这里只能退申请以外的商品，确定要另外退款吗？',
            cancelText: '另外退款',
            confirmText: '查看申请',
          })))
      if (wantsAsked) return openAsked(order)
      if (wantsAsked === false) return page.open(...seller.pages.giveBack(order_id))
    },
    'hand over': ({ verify_code }) => page.open(...seller.pages.handOver(verify_code)),
    async ship(shown) {
      const { order_id, refunding } = await readAgain(shown)
      if (refunding && !(await page.ask({ title: '提示', content: '该订单有售后申请，请确认已处理！' }))) return
      await page.open(...seller.pages.ship(order_id))
    },
    async 'confirm payment'({ mer_id, order_id }) {
      toast((await orderOfflinePayApi(mer_id, { order_id })).message)
      await done()
    },
    ...own,
  }
  return useAction(async (act: SoldAct, order: MerchantOrder) => ways[act]?.(order)).run
}

export function useRefundActions(seller: Seller, { remark, done }: Omit<SoldPage, 'price'>) {
  const page = usePage()
  return useAction(async (act: AskedAct, { refund_order_id: id }: MerchantRefund) => {
    switch (act) {
      case 'remark':
        return remark.value?.open(
          id,
          async () => (await seller.refund(id)).data.mer_mark,
          (text) => seller.remarkRefund(id, text),
        )
      case 'review':
        return page.open(...seller.pages.review(id))
      case 'track':
        return page.open(...seller.pages.track(id))
      case 'take back': {
        if (!(await dialog({ title: '确认收货', content: '为保障权益，请收到货确认无误后，再确认收货' }))) return
        await seller.takeBack(id)
        toast('操作成功')
        await done()
      }
    }
  }).run
}
