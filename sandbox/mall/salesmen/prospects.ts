// Shops that salesmen keep notes on. Whoever has brought in a store may see and add to them.
import type {
  addPotentialMerchantApi,
  addVisitNoteApi,
  getPotentialMerchantsApi,
  getVisitNotesApi,
  PotentialMerchant,
  SentPotentialMerchant,
} from '@/api/mall/salesman'
import { answer, mallPaged, operations, saying, type Call } from '../../core/server'
import { timeText, type World } from '../../core/world'
import { addProspect, noteVisit, prospectBy, prospects, type Prospect } from '../../trade/prospects'
import { deny, trade } from '../../trade/records'
import { isSalesman } from '../../trade/rights'
import { userOf } from '../users'

function toSent(world: World, prospect: Prospect): PotentialMerchant {
  const { id, name, pictures, longitude, latitude, address, place, visits } = prospect
  const [last, first] = [visits[0], visits.at(-1)!]
  return {
    id,
    name,
    img: pictures,
    long: longitude,
    lat: latitude,
    location: address,
    address: place,
    remark: first.note,
    create_time: timeText(first.at),
    user: userOf(world, first.by),
    lastRemark: { remark: last.note, create_time: timeText(last.at), user: userOf(world, last.by) },
  }
}

const forSalesmen =
  <Result>(handle: (call: Call) => Result) =>
  (call: Call) => {
    if (!isSalesman(call)) throw deny('仅业务员可以查看')
    return handle(call)
  }

export default operations({
  'GET h5/salesman/potentialMerList': answer<typeof getPotentialMerchantsApi>(
    forSalesmen(({ world, data }) => {
      const [longitude, latitude] = [Number(data.u_long), Number(data.u_lat)]
      // In a city the earth is flat; a degree to the east is shorter than one to the north.
      const far = (one: Prospect) =>
        longitude && latitude
          ? Math.hypot((one.longitude - longitude) * 0.92, one.latitude - latitude)
          : -one.visits[0].at
      const joined = new Set(trade(world).stores.map(({ name }) => name))
      const open = prospects(world).filter(({ name }) => !joined.has(name))
      return mallPaged(
        open.sort((one, other) => far(one) - far(other)),
        data,
        (prospect) => toSent(world, prospect),
      )
    }),
  ),
  'POST h5/salesman/addPotentialMer': answer<typeof addPotentialMerchantApi>(
    forSalesmen(({ world, me, data }) => {
      const { name, img, long, lat, location, address, remark } = data as SentPotentialMerchant
      addProspect(
        world,
        me.user_code,
        {
          name,
          pictures: img ?? [],
          longitude: Number(long),
          latitude: Number(lat),
          address: location,
          place: address,
        },
        remark,
      )
      return saying('添加成功')
    }),
  ),
  'GET h5/salesman/potentialMerRemarkList': answer<typeof getVisitNotesApi>(
    forSalesmen(({ world, data }) => {
      const prospect = prospectBy(world, data.potential_id)
      return {
        ...mallPaged(prospect.visits, data, ({ id, note, at, by }) => ({
          id,
          remark: note,
          update_time: timeText(at),
          user: userOf(world, by),
        })),
        potentialMerchant: toSent(world, prospect),
      }
    }),
  ),
  'POST h5/salesman/addPotentialMerRemark': answer<typeof addVisitNoteApi>(
    forSalesmen(({ world, me, data }) => {
      noteVisit(world, me.user_code, prospectBy(world, data.potential_id), data.remark)
      return saying('添加成功')
    }),
  ),
})
