// The names by which advertisers know a phone: one on iOS; on Android its OAID, or else up to two IMEIs.
import { attempt } from './played'
import { system } from './system'

/** None where the phone doesn't tell. On phones that takes a plugin which this app doesn't have yet. */
export const advertisingIds = () =>
  attempt('advertisingIds', () => Promise.resolve(system.native ? [] : ['sandbox-phone']))
