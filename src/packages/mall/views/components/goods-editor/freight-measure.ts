// Some freight templates count by weight or volume. Goods without one go for the first price, however heavy they are.
import { getFreightTemplateApi } from '@/api/mall/merchant-goods'
import type { GoodsForm } from './goods-form'
import type { SkuRow } from './sku-rows'

/** What the chosen template counts by and some of the SKUs lack. Sellers may mean it, so nothing hangs on the answer. */
export async function missingMeasure(
  merId: string,
  { delivery_way, delivery_free, temp_id }: Pick<GoodsForm, 'delivery_way' | 'delivery_free' | 'temp_id'>,
  rows: readonly SkuRow[],
) {
  if (!merId || delivery_free || !delivery_way.includes('2') || !temp_id) return undefined
  const template = await getFreightTemplateApi(merId, temp_id).catch(() => undefined)
  const measure = ([undefined, 'weight', 'volume'] as const)[template?.data.type ?? 0]
  return measure && rows.some((row) => !Number(row[measure])) ? { weight: '重量', volume: '体积' }[measure] : undefined
}
