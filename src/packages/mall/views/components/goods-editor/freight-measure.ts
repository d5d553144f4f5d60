// Some freight templates count by weight or volume. Goods without one go for the first price, however heavy they are.
import { computed } from 'vue'
import { getFreightTemplateApi } from '@/api/mall/merchant-goods'
import { onShow } from '@/platform/pages'
import { useRecordOf } from '@/views/lists/record'
import type { GoodsForm } from './goods-form'

export type Measure = keyof typeof measureNames
export const measureNames = { weight: '重量', volume: '体积' }

/** What the chosen template counts by. Sellers may do without, so nothing waits for the answer, nor hangs on it. */
export function useFreightMeasure(merId: string, form: GoodsForm) {
  const type = useRecordOf(
    () => (merId && form.delivery_way.includes('2') && !form.delivery_free && form.temp_id) || 0,
    async (id) => {
      const template = id ? await getFreightTemplateApi(merId, id).catch(() => undefined) : undefined
      return template?.data.type ?? 0
    },
  )
  onShow(type.refresh)
  return computed(() => ([undefined, 'weight', 'volume'] as const)[type.data ?? 0])
}
