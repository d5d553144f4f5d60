// Where the user is, for lists of stores near by. The mall may do without: then nothing is sorted by distance.
import { computed, reactive, shallowRef } from 'vue'
import type { Degrees } from '@/api/shared'
import { cityOf, locateAndGeocode } from '@/infrastructure/utils/location'
import { openMapNavigation } from '@/infrastructure/utils/map-navigation'
import { storage } from '@/platform/storage'
import { toast } from '@/platform/ui'
import { useMallAppStore } from '@/store/modules/mall-app'

export function useHere() {
  const mall = useMallAppStore()
  const wanted = computed(() => Number(mall.globalData.mer_location) === 1)
  const stored = shallowRef(storage.get('user_location_info'))
  const place = computed(() => wanted.value ? stored.value : undefined)
  /** Everybody knows the city that they are in. */
  const address = computed(() => place.value?.formatted_address.split(cityOf(place.value)).at(-1) ?? '')
  return reactive({
    /** The mall makes use of places. */
    wanted,
    place,
    address,
    /** Fits beside a search field. */
    short: computed(() => address.value.length > 4 ? `${address.value.slice(0, 4)}...` : address.value),
    city: computed(() => cityOf(place.value)),
    /** As requests want it; empty without a place. */
    location: computed(() => place.value ? `${place.value.latitude},${place.value.longitude}` : ''),
    async find() {
      if (wanted.value) stored.value = await locateAndGeocode() ?? stored.value
    },
  })
}
export type Here = ReturnType<typeof useHere>

export function showOnMap(name: string, { lat, long }: { lat?: Degrees, long?: Degrees }) {
  if (lat && long) return openMapNavigation(name, lat, long)
  toast('请设置允许商城访问您的位置！', { ms: 2000 })
}
