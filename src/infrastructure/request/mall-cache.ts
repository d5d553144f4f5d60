// The mall's entries in storage. Each may end at a time by the phone's clock; an ended entry
// reads as missing. Sessions have no such end: only their server knows its clock.
import { storage, type StorageKey, type StorageValues } from '@/platform/storage'

export const Cache = {
  get<Key extends StorageKey>(key: Key): StorageValues[Key] | undefined {
    const end = storage.get('mall_expiry')?.[key]
    return end && end <= Date.now() / 1000 ? undefined : storage.get(key)
  },
  /** `expiry` is a point in time, in Unix seconds. */
  set<Key extends StorageKey>(key: Key, value: StorageValues[Key], expiry?: number) {
    storage.set(key, value)
    storage.set('mall_expiry', { ...storage.get('mall_expiry'), [key]: expiry ?? 0 })
  },
  clear(...keys: StorageKey[]) {
    storage.remove(...keys)
  },
}
