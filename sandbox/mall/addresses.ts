// Where buyers have their parcels sent, and the regions that such addresses are made of.
import type { MallAddress, RegionNode } from '@/api/mall/user'
import { mallPaged, operations, refuse, type Call } from '../core/server'
import { pick, slice, type World } from '../core/world'
import { addressAt } from '../world/districts'
import { accounts, buyer, newcomer, type Person } from '../world/people'
import { places, type PlaceKey } from '../world/places'
import { regionNames, regionPath, regionsBelow } from '../world/regions'

type Owned = MallAddress & { owner: string }

const area = (district: string, street: string, town?: string) => {
  const towns = regionsBelow(regionPath(['广东省', '深圳市', district]).at(-1)!.id)
  return regionPath(['广东省', '深圳市', district, town ?? pick(towns, street).name])
}

/** Everybody's home, and the buyer's other places. Who has just come has none yet. */
const sample = slice((world) => {
  let address_id = 0
  const at = (person: Person, path: RegionNode[], detail: string, who: Partial<MallAddress> = {}): Owned => ({
    owner: person.user_code, address_id: ++address_id, real_name: person.nickname, phone: person.mobile, detail, is_default: 0,
    area: path, ...regionNames(path), ...who,
  })
  const near = (place: PlaceKey) => area(places[place].district, '', places[place].town)
  const homes = accounts(world).filter(({ user_code }) => user_code !== newcomer.user_code).map((person) => {
    const { district, street, town } = addressAt([person.longitude, person.latitude])
    return at(person, area(district, street, town), `${street}${person.id % 9 + 1}栋${person.id % 20 + 3}0${person.id % 6 + 1}室`, { is_default: 1 })
  })
  return [
    ...homes,
    at(buyer, near('科技园'), '软件产业基地4栋B座1206，放前台', { real_name: '林一舟（公司）' }),
    at(buyer, near('梧桐山'), '梧桐山脚下茶田村19号', { real_name: '林妈妈', phone: '13923456780' }),
  ]
})

/** The default one first, then the newest. */
export const addressesOf = (world: World, { user_code }: Pick<Person, 'user_code'>): MallAddress[] => sample(world)
  .filter(({ owner }) => owner === user_code)
  .sort((a, b) => b.is_default - a.is_default || b.address_id - a.address_id)

function own({ world, me, params }: Call, id: unknown = params.id) {
  const found = sample(world).find(({ owner, address_id }) => owner === me.user_code && String(address_id) === String(id))
  if (!found) throw refuse(400, '地址不存在')
  return found
}

function makeDefault(world: World, chosen: Owned) {
  for (const address of sample(world)) if (address.owner === chosen.owner) address.is_default = address === chosen ? 1 : 0
}

function save(call: Call) {
  const { world, me, data } = call
  if (!data.real_name?.trim() || !data.detail?.trim()) throw refuse(400, '请填写完整的收货信息')
  if (!/^1[3-9]\d{9}$/.test(data.phone)) throw refuse(400, '请输入正确的手机号码')
  const path = regionPath((data.area ?? []).map(({ name }: { name: string }) => name))
  if (!path.length) throw refuse(400, '请选择所在地区')

  const all = sample(world)
  const isFirst = !all.some(({ owner }) => owner === me.user_code)
  const address = Number(data.address_id)
    ? own(call, data.address_id)
    : { owner: me.user_code, address_id: Math.max(...all.map(({ address_id }) => address_id)) + 1 } as Owned
  Object.assign(address, {
    real_name: data.real_name, phone: data.phone, detail: data.detail, area: path, ...regionNames(path), is_default: Number(data.is_default) ? 1 : 0,
  })
  if (!all.includes(address)) all.push(address)
  if (address.is_default || isFirst) makeDefault(world, address)
  return { address_id: address.address_id }
}

export default operations({
  'GET user/address/lst': ({ world, me, data }) => mallPaged(addressesOf(world, me), data),
  'GET user/address/detail/:id': (call) => own(call),
  'POST user/address/create': save,
  'POST user/address/update/:id': (call) => makeDefault(call.world, own(call)),
  'POST user/address/delete/:id': (call) => {
    const all = sample(call.world)
    all.splice(all.indexOf(own(call)), 1)
  },

  'GET v2/system/city/lst/:id': ({ params }) => regionsBelow(Number(params.id)),
  'GET v2/system/city': ({ data }) => regionPath(String(data.address).split('/')),
  'GET lbs/geocoder': ({ data }) => {
    const [latitude, longitude] = String(data.location).split(',').map(Number)
    if (!latitude || !longitude) throw refuse(400, '位置信息有误')
    const { district, street, town } = addressAt([longitude, latitude])
    return {
      address: `广东省深圳市${district}${street}`,
      formatted_addresses: { recommend: street },
      address_component: { province: '广东省', city: '深圳市', district },
      address_reference: { town: { title: area(district, street, town).at(-1)!.name } },
    }
  },
})
