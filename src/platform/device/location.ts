// Where the phone is. Satellites speak WGS-84; Chinese maps, and most of this app, GCJ-02.
import { DeviceError } from './outcome'
import { inTurn } from './permissions'
import { attempt } from './played'
import { system } from './system'

export interface Fix {
  latitude: number
  longitude: number
}

export type Datum = 'GCJ02' | 'WGS84'

const waitMs = 10_000

/** Where a browser that doesn't tell its place is taken to be: the middle of 深圳, in WGS-84. */
const standIn: Fix = { latitude: 22.5459, longitude: 114.0528 }

/** A browser's own time limit starts only when the user has answered its question. */
const browserFix = (precise: boolean) =>
  new Promise<Fix>((resolve, reject) => {
    if (!navigator.geolocation) return reject(new DeviceError('missing'))
    setTimeout(() => reject(new DeviceError('failed')), waitMs)
    navigator.geolocation.getCurrentPosition(({ coords }) => resolve(coords), reject, {
      enableHighAccuracy: precise,
      timeout: waitMs,
    })
  })

/** Most phones sold in China lack the Google services that the plugin asks on Android; their web view has another way. */
const needsGoogle = (code?: string) => /GLOC-001[45]$/.test(code ?? '')

async function phoneFix(precise: boolean): Promise<Fix | null> {
  const { Geolocation } = await import('@capacitor/geolocation')
  try {
    let allowed = await Geolocation.checkPermissions()
    // Only the question keeps others waiting, not the search. Many pages look for the place by themselves: whoever has said no is asked
    // again by `askPermission`, when they need it.
    if (allowed.coarseLocation === 'prompt') allowed = await inTurn(() => Geolocation.requestPermissions())
    if (allowed.coarseLocation !== 'granted') throw new DeviceError('refused')
    // Who has allowed a rough place alone would be asked for the precise one each time.
    const enableHighAccuracy = precise && allowed.location === 'granted'
    return (await Geolocation.getCurrentPosition({ enableHighAccuracy, timeout: waitMs })).coords
  } catch (error) {
    const { code } = error as { code?: string }
    if (needsGoogle(code)) return browserFix(precise)
    // Android mostly says that the time is over, an iPhone that it has found nothing.
    if (/GLOC-00(?:02|10)$/.test(code ?? '')) return null
    if (/GLOC-000[79]$/.test(code ?? '')) throw new DeviceError('missing', '请打开手机的定位服务', error)
    throw error
  }
}

export async function convert({ latitude, longitude }: Fix, from: Datum, to: Datum): Promise<Fix> {
  const { default: gcoord } = await import('gcoord')
  const [x, y] = gcoord.transform([longitude, latitude], gcoord[from], gcoord[to])
  return { latitude: y, longitude: x }
}

/** Null when the phone is willing but finds no place. `missing` when its location service is switched off. */
export const locate = (datum: Datum = 'GCJ02', { precise = false } = {}) =>
  attempt('locate', async () => {
    const fix = system.native ? await phoneFix(precise) : await browserFix(precise).catch(() => standIn)
    if (!fix?.latitude || !fix.longitude) return null
    const { latitude, longitude } = fix
    return datum === 'WGS84' ? { latitude, longitude } : convert(fix, 'WGS84', datum)
  })

/** The phone's own switch, which is another thing than the app's permission. */
export const isLocationOn = () =>
  attempt('isLocationOn', async () => {
    if (!system.native) return true
    const { Geolocation } = await import('@capacitor/geolocation')
    return Geolocation.checkPermissions().then(
      () => true,
      () => false,
    )
  })
