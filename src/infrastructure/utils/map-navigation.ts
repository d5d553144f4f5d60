// Shows the way to a place in a map app of the user's choice.
import { mapApps, openMapApp, type MapApp } from '@/platform/device/map-apps'
import { chooseFrom, toast } from '@/platform/ui'

const labels: Record<MapApp, string> = { gao: '高德地图 （推荐）', bai: '百度地图', apple: '苹果地图' }

/** The position in GCJ-02, as records write it: numbers or texts. */
export async function openMapNavigation(name: string, latitude: number | string, longitude: number | string) {
  const apps = await mapApps()
  if (!apps.length) return toast('请安装高德地图')
  const app = apps[await chooseFrom(apps.map((each) => labels[each]))]
  if (app) await openMapApp(app, { name, latitude: Number(latitude), longitude: Number(longitude) })
}
