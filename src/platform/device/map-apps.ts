// Hands a place over to a map app. Each wants it in a coordinate system and a link of its own.
import { appConfig } from '@/app/settings'
import { hasApp, openLink } from './other-apps'
import { DeviceError } from './outcome'
import { attempt } from './played'
import { system } from './system'

export type MapApp = 'gao' | 'bai' | 'apple'

export interface Place {
  name: string
  /** GCJ-02. */
  latitude: number
  longitude: number
}

/** The map apps that can be offered. An iPhone offers all of them and says so when one is missing. */
export const mapApps = () =>
  attempt('mapApps', async (): Promise<MapApp[]> => {
    if (system.name === 'ios') return ['gao', 'bai', 'apple']
    const [gao, bai] = await Promise.all([hasApp('amap'), hasApp('baiduMap')])
    return [...(gao ? ['gao' as const] : []), ...(bai ? ['bai' as const] : [])]
  })

export async function mapLink(app: MapApp, { name, latitude, longitude }: Place) {
  const { default: gcoord } = await import('gcoord')
  const from = [longitude, latitude] as [number, number]
  const ios = system.name === 'ios'
  if (app === 'gao') {
    return (
      `${ios ? 'iosamap' : 'androidamap'}://viewMap?sourceApplication=${appConfig.amapSource}` +
      `&poiname=${encodeURIComponent(name)}&lat=${latitude}&lon=${longitude}&dev=${ios ? 1 : 0}`
    )
  }
  if (app === 'bai') {
    const [x, y] = gcoord.transform(from, gcoord.GCJ02, gcoord.BD09)
    // The name goes as it is, less what would end it.
    return (
      `baidumap://map/direction?destination=name:${name.replace(/[|&#]/g, ' ')}|latlng:${y},${x}` +
      (ios ? '&mode=driving&src=ios.baidu.openAPIdemo' : '&coord_type=bd09&mode=driving&src=andr.baidu.openAPIdemo')
    )
  }
  const [x, y] = gcoord.transform(from, gcoord.GCJ02, gcoord.WGS84)
  return `maps://?q=${encodeURIComponent(name)}&sll=${y},${x}&z=10&t=s`
}

export const openMapApp = (app: MapApp, place: Place) =>
  attempt('openMapApp', async () => {
    const link = await mapLink(app, place)
    await openLink(link).catch((error) => {
      throw new DeviceError('missing', '本机未安装指定的地图应用', error)
    })
  })
