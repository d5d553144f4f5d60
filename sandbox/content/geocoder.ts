// Which address a position has.
import type { homeApi } from '@/api/content/home'
import { answer, operations, refuse } from '../core/server'
import { addressAt } from '../world/districts'
import { pointIn } from '../world/places'

export default operations({
  'GET common/gd/lbsGeocoder': answer<typeof homeApi.getlbsGeocoder>(({ data }) => {
    // A location that gives no point is refused here, before addressAt is asked for a district.
    const point = pointIn(data.location)
    if (!point) throw refuse(500, '位置信息有误')
    // Province and city are fixed text below, so only district and street vary.
    const { district, street } = addressAt(point)
    return {
      formatted_address: `广东省深圳市${district}${street}`,
      addressComponent: { province: '广东省', city: '深圳市', district },
    }
  }),
})
