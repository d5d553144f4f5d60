// Where the user is, for lists of stores near by. The mall may do without: then nothing is sorted by distance.
import { computed, reactive, watch } from 'vue'
import { cityOf, locateAndGeocode, mallLocation, type UserLocation } from '@/infrastructure/utils/location'
import { useMallAppStore } from '@/store/modules/mall-app'
import { usePlaceStore } from '@/store/modules/place'
import { useShown } from '@/views/page/timing'

/** Some 500 m. */
const near = 0.005
const isNear = (one: UserLocation, other: UserLocation) =>
  Math.hypot(one.latitude - other.latitude, one.longitude - other.longitude) < near

export function useHere() {
  const mall = useMallAppStore()
  const found = usePlaceStore()
  /** The mall makes use of places. */
  const wanted = computed(() => Number(mall.globalData.mer_location) === 1)
  /** Changes only after some 500 m, since lists load anew with it. */
  const place = computed<UserLocation | undefined>((before) => {
    const now = wanted.value ? found.here : undefined
    return before && now && isNear(before, now) ? before : now
  })
  const shown = useShown()
  watch(
    () => wanted.value && shown.value,
    (needed) => {
      if (needed) void locateAndGeocode()
    },
    { immediate: true },
  )

  return reactive({
    wanted,
    place,
    city: computed(() => cityOf(place.value)),
    /** Its beginning, which fits beside a search field. Everybody knows the city that they are in. */
    short: computed(() => {
      const { formatted_address: whole = '' } = place.value ?? {}
      const city = cityOf(place.value)
      const address = city ? whole.split(city).at(-1)! : whole
      return address.length > 4 ? `${address.slice(0, 4)}...` : address
    }),
    /** As requests want it; empty without a place. */
    location: () => mallLocation(place.value),
  })
}
export type Here = ReturnType<typeof useHere>
