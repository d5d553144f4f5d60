// Photos of shops on their way: large ones are made smaller, and each may know where it was taken.
import { gps } from 'exifr'
import type { MediaTile } from '@/app/storage-keys'
import { redraw } from '@/platform/device/fit-pictures'
import { convert } from '@/platform/device/location'
import type { Place } from '@/views/map/places'
import { sendPostPicture, type Send } from '@/views/forms/uploads'

export interface ShopPhoto extends MediaTile {
  /** As its file says. */
  place?: Place
}

const large = 1024 * 1024

/** As many points as an older iPhone can draw. */
const most = 16_000_000

const shrink = async (file: File) =>
  file.size > large && file.type === 'image/jpeg' ? ((await redraw(file, 0.4, most)) ?? file) : file

/** Cameras write it in WGS-84; the app has GCJ-02 everywhere. */
async function placeOf(file: File): Promise<Place | undefined> {
  const found = await gps(file).catch(() => undefined)
  return found && convert(found, 'WGS84', 'GCJ02')
}

export const sendShopPhoto: Send = async (file, way): Promise<Partial<ShopPhoto>> => ({
  ...(await sendPostPicture(await shrink(file), way)),
  place: await placeOf(file),
})
