// The addresses of buyers, and the regions that such addresses are made of.
import type {
  deleteAddressApi,
  getAddressDetailApi,
  getAddressListApi,
  getCityListApi,
  getCityPathApi,
  saveAddressApi,
  setDefaultAddressApi,
} from '@/api/mall/user'
import { answer, mallPaged, operations, type Call } from '../core/server'
import { drop, type World } from '../core/world'
import { addresses, addressesOf, areaAt, type OwnedAddress } from '../trade/addresses'
import { deny, trade } from '../trade/records'
import { addressAt } from '../world/districts'
import { placeOfPhone } from '../world/places'
import { regionNames, regionPath, regionsBelow } from '../world/regions'

/**
 * Keeps the buyers' addresses in one list for all owners, and turns names or coordinates into
 * regions and places. Every change to an existing address first goes through own, which finds it
 * by owner and id together, so somebody else's address is refused just like one that does not
 * exist. Saving and choosing a default both end in makeDefault, which leaves the owner a single
 * default.
 */
function own({ world, me, params }: Call, id: unknown = params.id) {
  const found = addresses(world).find(
    ({ owner, address_id }) => owner === me.user_code && String(address_id) === String(id),
  )
  if (!found) throw deny('地址不存在')
  return found
}

/**
 * Walks over all of the owner's addresses, so that the former default loses its mark in the same
 * go. Other owners' addresses stay untouched.
 */
function makeDefault(world: World, chosen: OwnedAddress) {
  for (const address of addresses(world))
    if (address.owner === chosen.owner) address.is_default = address === chosen ? 1 : 0
}

function save(call: Call) {
  const { world, me, data } = call
  if (!data.real_name?.trim() || !data.detail?.trim()) throw deny('请填写完整的收货信息')
  if (!/^1[3-9]\d{9}$/.test(data.phone)) throw deny('请输入正确的手机号码')
  // Only the names of the chosen regions are used; the path is built from them anew, and an empty
  // one is refused below.
  const path = regionPath((data.area ?? []).map(({ name }: { name: string }) => name))
  if (!path.length) throw deny('请选择所在地区')

  const all = addresses(world)
  // Has to be asked before the new address joins the list, or it would never be the first.
  const isFirst = !all.some(({ owner }) => owner === me.user_code)
  // An id of 0 or none means a new address. Its id is one above the highest of all owners, say 42
  // after 41, as the list is shared.
  const address = Number(data.address_id)
    ? own(call, data.address_id)
    : ({ owner: me.user_code, address_id: Math.max(...all.map(({ address_id }) => address_id)) + 1 } as OwnedAddress)
  Object.assign(address, {
    real_name: data.real_name,
    phone: data.phone,
    detail: data.detail,
    area: path,
    ...regionNames(path),
    is_default: Number(data.is_default) ? 1 : 0,
  })
  // An edited address is the very object from the list, so only a new one is added. This comes
  // before makeDefault, which marks only what is in the list.
  if (!all.includes(address)) all.push(address)
  if (address.is_default || isFirst) makeDefault(world, address)
}

export default operations({
  'GET user/address/lst': answer<typeof getAddressListApi>(({ world, me, data }) =>
    mallPaged(addressesOf(world, me), data),
  ),
  'GET user/address/detail/:id': answer<typeof getAddressDetailApi>((call) => own(call)),
  'POST user/address/create': answer<typeof saveAddressApi>(save),
  'POST user/address/update/:id': answer<typeof setDefaultAddressApi>((call) => makeDefault(call.world, own(call))),
  'POST user/address/delete/:id': answer<typeof deleteAddressApi>((call) => drop(addresses(call.world), own(call))),

  'GET v2/system/city/lst/:id': answer<typeof getCityListApi>(({ params }) => regionsBelow(Number(params.id))),
  'GET v2/system/city': answer<typeof getCityPathApi>(({ data }) => regionPath(String(data.address).split('/'))),
  'GET lbs/geocoder': ({ world, data }) => {
    const place = placeOfPhone(data.location)
    if (!place) throw deny('位置信息有误')
    const { district, street, town } = addressAt(place)
    // A shop counts as the place when it lies within 0.0001 degrees, roughly ten metres; its name
    // and address then go before those of the street.
    const shop = trade(world).stores.find(
      ({ longitude, latitude }) => Math.hypot(longitude - place[0], latitude - place[1]) < 1e-4,
    )
    return {
      address: `广东省${shop?.address ?? `深圳市${district}${street}`}`,
      formatted_addresses: { recommend: shop?.name ?? street },
      address_component: { province: '广东省', city: '深圳市', district },
      address_reference: { town: { title: areaAt(district, street, town).at(-1)!.name } },
    }
  },
})
