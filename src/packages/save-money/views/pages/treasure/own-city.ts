// The city whose hunt the user sees first: the one they are in.
import { cityOf, locateAndGeocode, needPlace } from '@/infrastructure/utils/location'
import { lookupRegionCodes } from '@/infrastructure/utils/regions'
import { usePlaceStore } from '@/store/modules/place'

/** Who can't be found, or is abroad, looks around here. */
export const firstCity = { city_code: '4403', city_name: '深圳市' }

export async function ownCity(find = needPlace): Promise<typeof firstCity | undefined> {
  const place = await find()
  if (!place) return undefined
  const { city_code } = await lookupRegionCodes(cityOf(place), place.addressComponent.district)
  return city_code ? { city_code, city_name: cityOf(place) } : undefined
}

/** For lists that only show something: they need no fresh place, and ask nobody for one. */
const knownPlace = async () => usePlaceStore().here ?? locateAndGeocode()

/** For the lists of a page: none is asked for before it is known whose city it is. */
export function useCityCode() {
  let located: Promise<string> | undefined
  return () =>
    (located ??= ownCity(knownPlace).then(
      (city = firstCity) => city.city_code,
      (failure) => {
        located = undefined
        throw failure
      },
    ))
}
