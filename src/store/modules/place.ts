// Where the user is: one place for the whole app, in GCJ-02. `utils/location.ts` seeks it, and whatever shows it follows.
import { ref, shallowRef } from 'vue'
import { storage } from '@/platform/storage'
import { defineStore } from '../define-store'

export const usePlaceStore = defineStore('place', () => ({
  /** As it was found last. */
  here: shallowRef(storage.get('user_location_info')),
  seeking: ref(false),
}))
