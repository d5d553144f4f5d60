// Where buyers have their parcels sent.
import type { MallAddress, RegionNode } from '@/api/mall/user'
import { pick, slice, type World } from '../core/world'
import { addressAt } from '../world/districts'
import { buyer, regulars, type Person } from '../world/people'
import { places, type PlaceKey } from '../world/places'
import { regionNames, regionPath, regionsBelow } from '../world/regions'

/**
 * The owner is the user_code by which addressesOf() finds a person's addresses.
 */
export type OwnedAddress = MallAddress & { owner: string }

/**
 * Province, city, district and town, in this order. Without a town, one of the district's towns is
 * picked by the street.
 */
export const areaAt = (district: string, street: string, town?: string) => {
  const towns = regionsBelow(regionPath(['广东省', '深圳市', district]).at(-1)!.id)
  return regionPath(['广东省', '深圳市', district, town ?? pick(towns, street).name])
}

/** Everybody's home, and the buyer's other places. Who has just come has none yet. */
export const addresses = slice((world) => {
  // Counts up over all owners, so a higher id means a newer address. The sorting in addressesOf()
  // relies on it.
  let address_id = 0
  // `who` is spread last, so it can replace the name, the phone or the default flag taken from the
  // person.
  const at = (person: Person, path: RegionNode[], detail: string, who: Partial<MallAddress> = {}): OwnedAddress => ({
    owner: person.user_code,
    address_id: ++address_id,
    real_name: person.nickname,
    phone: person.mobile,
    detail,
    is_default: 0,
    area: path,
    ...regionNames(path),
    ...who,
  })
  const near = (place: PlaceKey) => areaAt(places[place].district, '', places[place].town)
  // House and room follow from the person's id: 25 gives 8栋802室, from 25 % 9 + 1, 25 % 20 + 3 and
  // 25 % 6 + 1.
  const homes = regulars(world).map((person) => {
    const { district, street, town } = addressAt([person.longitude, person.latitude])
    return at(
      person,
      areaAt(district, street, town),
      `${street}${(person.id % 9) + 1}栋${(person.id % 20) + 3}0${(person.id % 6) + 1}室`,
      { is_default: 1 },
    )
  })
  // The homes were made before these two, so the buyer's extra addresses have the highest ids, the
  // last one above all.
  return [
    ...homes,
    at(buyer, near('科技园'), '软件产业基地4栋B座1206，放前台', { real_name: '林一舟（公司）' }),
    at(buyer, near('梧桐山'), '梧桐山脚下茶田村19号', { real_name: '林妈妈', phone: '13923456780' }),
  ]
})

/** The default one first, then the newest. */
export const addressesOf = (world: World, { user_code }: Pick<Person, 'user_code'>): MallAddress[] =>
  addresses(world)
    .filter(({ owner }) => owner === user_code)
    .sort((a, b) => b.is_default - a.is_default || b.address_id - a.address_id)
