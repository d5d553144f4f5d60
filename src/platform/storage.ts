// What stays on the device between starts. Reading is immediate; a value comes back as the kind it was stored as.
import { emit } from './events'
import { copyEntries } from './storage-copy'

/**
 * What is stored, by key. Whoever owns an entry declares it beside the code:
 *
 *     declare module '@/platform/storage' {
 *       interface StorageValues { cart_choice: Choice }
 *     }
 */
export interface StorageValues {}

export type StorageKey = keyof StorageValues

/** Values are JSON with this mark in front, so that a text such as "12" stays a text and foreign entries are told apart. */
const mark = 'q:'

/** Entries as they lie in the store. */
export type StoredEntries = Record<string, string>

/** Entries that can be loaded from the servers again. They are removed when storage is full. */
const fetchable: readonly StorageKey[] = ['GLOBAL_DATA', 'user_entries', 'user_location_info']

export const storageFull = '手机存储空间已满，请清理后重试'
declare module './events' {
  interface AppEvents {
    /** An entry could not be stored. */
    'storage-full': []
  }
}

function write(key: string, text: string) {
  try {
    localStorage.setItem(key, text)
  } catch {
    for (const one of fetchable) localStorage.removeItem(one)
    localStorage.setItem(key, text)
  }
  if (!fetchable.includes(key as StorageKey)) copyEntries(key)
}

function erase(...keys: string[]) {
  for (const key of keys) localStorage.removeItem(key)
  copyEntries(...keys)
}

export const storage = {
  /** Nothing when the key is missing or holds something that this app did not write. */
  get<Key extends StorageKey>(key: Key): StorageValues[Key] | undefined {
    const text = localStorage.getItem(key)
    if (!text?.startsWith(mark)) return undefined
    try {
      return (JSON.parse(text.slice(mark.length)) as StorageValues[Key]) ?? undefined
    } catch {
      return undefined
    }
  },
  set<Key extends StorageKey>(key: Key, value: StorageValues[Key]) {
    try {
      write(key, mark + JSON.stringify(value))
    } catch (error) {
      console.error(`"${key}" could not be stored`, error)
      emit('storage-full')
    }
  },
  remove(...keys: StorageKey[]) {
    erase(...keys)
  },
  /** Removes the app's entries except these keys, and returns them. */
  takeOut(except: readonly StorageKey[]): StoredEntries {
    const entries = Object.entries({ ...localStorage } as StoredEntries).filter(
      ([key, text]) => text.startsWith(mark) && !except.includes(key as StorageKey),
    )
    erase(...entries.map(([key]) => key))
    return Object.fromEntries(entries)
  },
  /** Entries that have been stored since keep their values. */
  putBack(entries: StoredEntries) {
    for (const [key, text] of Object.entries(entries)) if (localStorage.getItem(key) === null) write(key, text)
  },
}
