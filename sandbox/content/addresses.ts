// The addresses that people keep with the content server. The mall has its own.
import type { userCenterApi } from '@/api/content/user'
import type { NewAddress, UserAddress } from '@/api/content/user-records'
import { answer, operations, paged, refuse, type Call, type Fields } from '../core/server'
import { counter, drop, slice, type World } from '../core/world'
import { regulars, type Person } from '../world/people'
import { regionPath } from '../world/regions'
import { addressesOf } from '../trade/addresses'

/**
 * `owner` is a `user_code`. It stays on the server: `sent` takes it off before an address goes
 * out.
 */
type Stored = NewAddress & { id: number; owner: string }

/**
 * Addresses drawn up at the start and those added later share this counter, so an id names one
 * address whoever owns it.
 */
const nextId = counter(() => 0)

/** People live where the mall sends their parcels. */
const addresses = slice((world) =>
  regulars(world).flatMap((person): Stored[] => {
    // Only the first mall address is taken over, and whoever has none starts with an empty list.
    const [home] = addressesOf(world, person)
    if (!home) return []
    const [province, city, area] = home.area.map(({ id }) => String(id))
    return [
      {
        id: nextId(world),
        owner: person.user_code,
        user_name: home.real_name,
        mobile: home.phone,
        province: home.province,
        city: home.city,
        area: home.district,
        province_code: province!,
        city_code: city!,
        area_code: area!,
        street: ' ',
        address: home.detail,
        is_default: 1,
      },
    ]
  }),
)

/**
 * Joins the region names and the detail without separators, leaving out `street`: 广东省, 深圳市, 南山区
 * and 科技园1号 become 广东省深圳市南山区科技园1号.
 */
const sent = ({ owner: _, ...address }: Stored): UserAddress => ({
  ...address,
  user_addr:
    regionPath([address.province, address.city, address.area])
      .map(({ name }) => name)
      .join('') + address.address,
})

const ownOf = (world: World, me: Person) => addresses(world).filter(({ owner }) => owner === me.user_code)

/**
 * Ids are compared as text, so 7 and "7" are the same. Somebody else's address is refused just
 * like one that doesn't exist.
 */
function own({ world, me, data }: Call) {
  const found = ownOf(world, me).find(({ id }) => String(id) === String(data.id))
  if (!found) throw refuse(500, '地址不存在')
  return found
}

function fill(world: World, address: Stored, data: Fields) {
  const { user_name, mobile, province, province_code, city, city_code, area, area_code, street, address: detail } = data
  // Everything is checked before the first write, so a refused edit changes nothing. A mobile has
  // eleven digits, the first a 1 and the second from 3 to 9.
  if (!user_name || !/^1[3-9]\d{9}$/.test(mobile) || !province_code || !detail)
    throw refuse(500, '请填写完整的收货信息')
  Object.assign(address, {
    user_name,
    mobile,
    province,
    province_code,
    city,
    city_code,
    area,
    area_code,
    street,
    address: detail,
  })
  // "1" makes it the default; "0" or a missing value doesn't, and an edit can thus leave the owner
  // without any default.
  if (Number(data.is_default)) makeDefault(world, address)
  else address.is_default = 0
}

function makeDefault(world: World, chosen: Stored) {
  for (const address of addresses(world))
    if (address.owner === chosen.owner) address.is_default = address === chosen ? 1 : 0
  // A new address isn't in the list yet when `fill` comes here, so the loop passes it by and it
  // has to be marked separately.
  chosen.is_default = 1
}

export default operations({
  'GET user/addrList': answer<typeof userCenterApi.addrList>(({ world, me, data }) =>
    paged(ownOf(world, me).map(sent), data),
  ),
  'GET user/addrDetail': answer<typeof userCenterApi.addrDetail>((call) => sent(own(call))),
  'POST user/addAddr': answer<typeof userCenterApi.addAddr>(({ world, me, data }) => {
    // The id is drawn and the address listed only after `fill` has accepted the data.
    const address = { owner: me.user_code } as Stored
    fill(world, address, data)
    address.id = nextId(world)
    addresses(world).push(address)
  }),
  'POST user/editAddr': answer<typeof userCenterApi.editAddr>((call) => fill(call.world, own(call), call.data)),
  'POST user/setDefaultAddr': answer<typeof userCenterApi.setDefaultAddr>((call) => makeDefault(call.world, own(call))),
  'DELETE user/delAddr': answer<typeof userCenterApi.delAddr>((call) => drop(addresses(call.world), own(call))),
})
