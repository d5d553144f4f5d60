// Where the user is: one place for the whole app, in GCJ-02. `utils/location.ts` seeks it, and whatever shows it follows.
import { ref, shallowRef } from 'vue'
import { storage } from '@/platform/storage'
import { defineStore } from '../define-store'

/** Earlier versions have stored what geocoders write for what a place lacks: empty lists in place of names. */
function storedPlace() {
  const place = storage.get('user_location_info')
  const names = [place?.formatted_address, ...Object.values(place?.addressComponent ?? {})]
  return names.every((name) => typeof name === 'string') ? place : undefined
}

export const usePlaceStore = defineStore('place', () => ({
  /** As it was found last. */
  here: shallowRef(storedPlace()),
  seeking: ref(false),
}))
