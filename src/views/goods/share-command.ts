// Goods are shared as a short text that others paste into the mall's search. Only the server can make and read it.
import { readShareCommandApi, type ShareCommand } from '@/api/mall/products'
import type { ProductCard } from '@/api/mall/shared'
import { openGoodsOrAssist } from '@/infrastructure/utils/goods'
import { bindSpread } from '@/infrastructure/utils/mall-links'
import { storage } from '@/platform/storage'
import { whileWanted } from '@/platform/ui'
import { useMallAppStore } from '@/store/modules/mall-app'

export const isShareCommand = (text: string) => /^\/@[1-9].*\*\//.test(text)

/** Opens like a card of goods. */
export const sharedCard = ({ data, activity_id, product_type }: ShareCommand): ProductCard => ({
  ...data,
  activity_id: activity_id || data.activity_id,
  product_type: product_type ?? data.product_type,
})

/** Leads to the goods of a command that was searched for. Who has shared them counts as the inviter, but nobody as their own. */
export async function openShared(key: string) {
  const { data } = await whileWanted(() => readShareCommandApi({ key }), '加载中')
  if (data.user && data.user.uid !== useMallAppStore().uid) {
    bindSpread(data.user.uid)
    storage.set('ShareCode', data.user.user_code)
  }
  await openGoodsOrAssist(sharedCard(data))
}
