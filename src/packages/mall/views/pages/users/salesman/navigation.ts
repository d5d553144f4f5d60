// Where a merchant is, for the map that shows the way there. Some have no place, and the salesman is told.
import type { EnterpriseEntry, PotentialMerchant } from '@/api/mall/salesman'
import type { Degrees } from '@/api/shared'
import { resolveImageUrl } from '@/infrastructure/utils/images'
import { toast } from '@/platform/ui'
import type { NamedPlace } from '@/views/map/place-sheet.vue'

/** For shops that nobody has photographed. */
export const unknownShop = resolveImageUrl('/images/mall/store-info-icon.png')

interface Located {
  name: string
  address: string
  picture: string | undefined
  latitude: Degrees | undefined
  longitude: Degrees | undefined
}

function placeOf({ latitude, longitude, picture: path, ...named }: Located, otherwise: string): NamedPlace | undefined {
  const picture = path ? resolveImageUrl(path) : unknownShop
  if (latitude && longitude) return { ...named, picture, latitude: Number(latitude), longitude: Number(longitude) }
  toast(otherwise)
}

export const placeOfProspect = (
  { name, location: address, img, lat, long }: PotentialMerchant,
  otherwise = '位置获取失败！',
) => placeOf({ name, address, picture: img[0], latitude: lat, longitude: long }, otherwise)

export const placeOfMerchant = (
  { mer_name: name, address, mer_avatar: picture, lat, lang }: EnterpriseEntry,
  otherwise: string,
) => placeOf({ name, address, picture, latitude: lat, longitude: lang }, otherwise)
