// The city whose hunt the user sees first: the one they are in.
import { cityOf, needPlace } from '@/infrastructure/utils/location'
import { lookupRegionCodes } from '@/infrastructure/utils/regions'

/** Who can't be found, or is abroad, looks around here. */
export const firstCity = { city_code: '4403', city_name: '深圳市' }

export async function ownCity(): Promise<typeof firstCity | undefined> {
  const place = await needPlace()
  if (!place) return undefined
  const { city_code } = await lookupRegionCodes(cityOf(place), place.addressComponent.district)
  return city_code ? { city_code, city_name: cityOf(place) } : undefined
}

/** For the lists of a page: none is asked for before it is known whose city it is. */
export function useCityCode() {
  let located: Promise<string> | undefined
  return () =>
    (located ??= ownCity().then(
      (city = firstCity) => city.city_code,
      (failure) => {
        located = undefined
        throw failure
      },
    ))
}
