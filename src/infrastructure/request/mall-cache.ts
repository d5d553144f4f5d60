// The mall's own name for what it keeps in storage.
import { storage } from '@/platform/storage'

export const Cache = { get: storage.get, set: storage.set, clear: storage.remove }
