// Whether a store may take payments by a code at its counter. What stands in the way is explained, with the way on.
import { createHuijuOrderApi, verifyOfflinePayApi } from '@/api/mall/merchant-payments'
import { usePage } from '@/platform/pages'
import { whileLoading } from '@/platform/ui'
import { useMallAppStore } from '@/store/modules/mall-app'

interface Obstacle {
  text: string
  confirmText: string
  goOn: () => unknown
}

/**
 * The function it returns resolves to true if the server agrees, and to false once an obstacle was
 * explained, even if the merchant went on to remove it. The caller has to ask again afterwards.
 */
export function useOpening(mer_id: string) {
  const page = usePage()
  const mall = useMallAppStore()
  const showRecords = () =>
    page.open('packages/mall/views/pages/product/commercial_tenant/pay-contract-record', { mer_id })

  // By the status of the refusal.
  const obstacles: Record<number, Obstacle> = {
    201001: {
      text: '请先完善分账信息',
      confirmText: '去完善',
      // The key is set before going back, so it is already there when the page below comes up.
      goOn() {
        mall.update_account_key = 3
        return page.back()
      },
    },
    201002: {
      text: '开通线下收款码功能，需要先授权申请“汇聚支付”分账功能',
      confirmText: '去申请',
      // The order is created before the records open, so that they can show it.
      async goOn() {
        await whileLoading('', () => createHuijuOrderApi({ mer_id }))
        await showRecords()
      },
    },
    201003: { text: '“汇聚支付”分账功能未开通，请耐心等待！', confirmText: '查看进度', goOn: showRecords },
  }

  return async () => {
    try {
      await verifyOfflinePayApi({ mer_id })
      return true
    } catch (refusal) {
      // A failure without a status counts as 0, which is no obstacle, so it is thrown on to the
      // caller like any other unknown one.
      const { status = 0, message } = refusal as { status?: number; message?: string }
      const obstacle = obstacles[status]
      if (!obstacle) throw refusal
      const content = message || obstacle.text
      if (await page.ask({ title: '温馨提示', content, confirmText: obstacle.confirmText })) await obstacle.goOn()
      return false
    }
  }
}
