// The search behind the map, as AMap answers it: /sandbox/site/places?keywords=莲花
import { Hono } from 'hono'
import type { World } from '../core/world'
import { trade } from '../trade/records'
import { places } from '../world/places'

export default (world: World) =>
  new Hono().get('/site/places', (http) => {
    const words = http.req.query('keywords') ?? ''
    const known = [
      ...Object.values(places).map((place) => ({ ...place, address: place.name })),
      ...trade(world).stores.map((store) => ({ ...store, address: store.address.split(store.district).at(-1)! })),
    ]
    const found = known
      .filter(({ name, district, address }) => `${name}${district}${address}`.includes(words))
      .slice(0, 20)
    return http.json({
      status: '1',
      pois: found.map(({ name, district, address, longitude, latitude }) => ({
        name,
        address,
        cityname: '深圳市',
        adname: district,
        location: `${longitude.toFixed(6)},${latitude.toFixed(6)}`,
      })),
    })
  })
