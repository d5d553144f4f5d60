// An iPhone that runs short of space throws away what its web views have stored. So a copy of it lies in the phone's own preferences.
import { system } from './device/system'

const isNeeded = () => system.native && system.name === 'ios'

const changed = new Set<string>()

async function save() {
  const { Preferences } = await import('@capacitor/preferences')
  const keys = [...changed]
  changed.clear()
  for (const key of keys) {
    const value = localStorage.getItem(key)
    void (value === null ? Preferences.remove({ key }) : Preferences.set({ key, value }))
  }
}

/** Entries that have been written or removed. */
export function copyEntries(...keys: string[]) {
  if (!isNeeded() || !keys.length) return
  if (!changed.size) setTimeout(save, 100)
  for (const key of keys) changed.add(key)
}

/** To be awaited before anything reads from storage. */
export async function bringBackStorage() {
  if (!isNeeded() || localStorage.length) return
  const { Preferences } = await import('@capacitor/preferences')
  const { keys } = await Preferences.keys()
  await Promise.all(keys.map(async (key) => localStorage.setItem(key, (await Preferences.get({ key })).value ?? '')))
}
