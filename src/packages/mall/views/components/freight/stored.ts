// Freight templates as stores have kept them over the years, in the one shape that the editor writes.
import type { FreightTemplate, Regions, StoredFreightTemplate, StoredRegions } from '@/api/mall/merchant-goods'

/** Where there is no list of regions, their ids are those of the named ones; the whole country has no name. */
function regionsOf({ city_id, city_name = [] }: StoredRegions): Regions {
  const ids = Array.isArray(city_id) ? city_id.map(Number) : undefined
  const places =
    typeof city_name === 'string'
      ? city_name.split(',').map((name, at) => ({ id: ids?.[at] ?? 0, name, parent_id: 0, snum: 0 }))
      : city_name.map((place) => ({ ...place, id: Number(place?.id) }))
  const named = places.filter(({ name }) => name)
  return { city_id: ids ?? (named.length ? named.map(({ id }) => id) : [0]), city_name: named }
}

export const templateOf = ({ region, free, undelives, ...rest }: StoredFreightTemplate): FreightTemplate => ({
  ...rest,
  region: region.map((row) => ({ ...row, ...regionsOf(row) })),
  free: free.map((row) => ({ ...row, ...regionsOf(row) })),
  undelives: regionsOf(undelives ?? {}),
})
