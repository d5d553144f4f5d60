// Which address a position has.
import type { homeApi } from '@/api/content/home'
import { answer, operations, refuse } from '../core/server'
import { addressAt } from '../world/districts'

export default operations({
  'GET common/gd/lbsGeocoder': answer<typeof homeApi.getlbsGeocoder>(({ data }) => {
    const [longitude, latitude] = String(data.location).split(',').map(Number)
    if (!longitude || !latitude) throw refuse(500, '位置信息有误')
    const { district, street } = addressAt([longitude, latitude])
    return {
      formatted_address: `广东省深圳市${district}${street}`,
      addressComponent: { province: '广东省', city: '深圳市', district },
    }
  }),
})
