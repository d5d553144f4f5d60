// Photos of shops on their way: large ones are made smaller, and each may know where it was taken.
import { gps } from 'exifr'
import type { MediaTile } from '@/app/storage-keys'
import { convert } from '@/platform/device/location'
import type { Place } from '@/views/map/places'
import { sendPostPicture, type Send } from '@/views/forms/uploads'

export interface ShopPhoto extends MediaTile {
  /** As its file says. */
  place?: Place
}

const large = 1024 * 1024

async function shrink(file: File) {
  if (file.size <= large || file.type !== 'image/jpeg') return file
  const picture = await createImageBitmap(file)
  const canvas = Object.assign(document.createElement('canvas'), { width: picture.width, height: picture.height })
  canvas.getContext('2d')!.drawImage(picture, 0, 0)
  const small = await new Promise<Blob | null>((resolve) => {
    canvas.toBlob(resolve, 'image/jpeg', 0.4)
  })
  return small ? new File([small], file.name, { type: small.type }) : file
}

/** Cameras write it in WGS-84; the app has GCJ-02 everywhere. */
async function placeOf(file: File): Promise<Place | undefined> {
  const found = await gps(file).catch(() => undefined)
  return found && convert(found, 'WGS84', 'GCJ02')
}

export const sendShopPhoto: Send = async (file, way): Promise<Partial<ShopPhoto>> => ({
  ...(await sendPostPicture(await shrink(file), way)),
  place: await placeOf(file),
})
