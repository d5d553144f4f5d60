// Regions as the payment provider numbers them, for forms that choose one level by level.
import type { MerchantRegion } from '@/api/mall/merchant'
import type { Level } from '@/views/forms/level-picker.vue'

/** A region with the number that the payment provider knows it by. */
export interface RegionLevel extends Level {
  code: string
}

export type RegionTree = Record<string, MerchantRegion>

/** Regions right below one, or the provinces, down to the given level: province 1, city 2, district 3. */
export function levelsIn(tree: RegionTree, depth: number) {
  const below = new Map<number, RegionLevel[]>()
  const add = (parent: number, regions: RegionTree, level: number) => {
    below.set(
      parent,
      Object.values(regions).map(({ id, name, huifu_code: code, items = {} }) => {
        if (level < depth) add(id, items, level + 1)
        return { id, name, code, snum: level < depth ? Object.keys(items).length : 0 }
      }),
    )
  }
  add(0, tree, 1)
  return (parent: number) => Promise.resolve(below.get(parent) ?? [])
}

/** The way down to the last of these values. There is none to what the tree no longer has. */
export function wayTo(tree: RegionTree, key: 'id' | 'huifu_code', values: readonly unknown[]) {
  const way: RegionLevel[] = []
  let regions: RegionTree | undefined = tree
  for (const value of values.filter(Boolean)) {
    const found: MerchantRegion | undefined = Object.values(regions ?? {}).find(
      (region) => String(region[key]) === String(value),
    )
    if (!found) return []
    way.push({ id: found.id, name: found.name, code: found.huifu_code })
    regions = found.items
  }
  return way
}
