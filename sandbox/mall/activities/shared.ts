// What is shared of an activity leads to its goods: a seckill, a presell and a group buy by themselves, a group or an assist by its own id.
import type { ProductKind } from '@/api/mall/shared'
import type { World } from '../../core/world'
import { goodsBehind } from '../../trade/quotes'
import { assistBy } from './assists'
import { goodsOf } from './campaigns'
import { groupBy } from './group-buys'

export function goodsShared(world: World, kind: ProductKind, id: number) {
  if (kind === 30 || kind === 3) return goodsOf(world, 3, assistBy(world, id).campaign)
  if (kind === 40) return goodsOf(world, 4, groupBy(world, id).campaign)
  return goodsBehind(world, { kind, id })
}
