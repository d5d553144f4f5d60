// Where the user is: one place for the whole app, in GCJ-02. `utils/location.ts` seeks it, and whatever shows it follows.
import { ref, shallowRef } from 'vue'
import { storage, type StorageValues } from '@/platform/storage'
import { defineStore } from '../define-store'

export type FoundPlace = StorageValues['user_location_info']

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

/** Geocoders write an empty list for what a place lacks: abroad and at sea that is all of it. Here texts are texts. */
export function readPlace({ formatted_address, addressComponent, longitude, latitude }: FoundPlace): FoundPlace {
  const { province, city, district } = { ...addressComponent }
  return {
    formatted_address: textOf(formatted_address),
    addressComponent: { province: textOf(province), city: textOf(city), district: textOf(district) },
    longitude,
    latitude,
  }
}

export const usePlaceStore = defineStore('place', () => {
  const known = storage.get('user_location_info')
  return {
    /** As it was found last. */
    here: shallowRef(known && readPlace(known)),
    seeking: ref(false),
  }
})
