// Where the user is, as Meituan wants it written.
import { requestPermissions } from '@/infrastructure/utils/permissions'
import { locate } from '@/platform/device/location'

export interface MeituanPlace {
  longitude?: string
  latitude?: string
}

/** Millionths of a degree, further digits dropped. */
const millionths = (degrees: number) => (degrees ? /^-?\d+/.exec((degrees * 1e6).toFixed(3))![0] : undefined)

/** Nothing when the phone doesn't tell. */
export async function meituanPlace(): Promise<MeituanPlace | undefined> {
  await requestPermissions('location')
  const place = await locate('WGS84').catch(() => null)
  return place ? { longitude: millionths(place.longitude), latitude: millionths(place.latitude) } : undefined
}
