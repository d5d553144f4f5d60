// Other apps on the phone: whether they are there, and opening them.
import { dialog } from '@/platform/ui'
import { DeviceError } from './outcome'
import { attempt } from './played'
import { system } from './system'

/** Android knows apps by their package, iOS by their scheme. `phones.yaml` lists both, or the system hides them from us. */
const apps = {
  amap: { android: 'com.autonavi.minimap', ios: 'iosamap://' },
  baiduMap: { android: 'com.baidu.BaiduMap', ios: 'baidumap://' },
  taobao: { android: 'com.taobao.taobao', ios: 'taobao://' },
}

export type OtherApp = keyof typeof apps

export const hasApp = (app: OtherApp) =>
  attempt('hasApp', async () => {
    if (!system.native) return true
    const { AppLauncher } = await import('@capacitor/app-launcher')
    return (await AppLauncher.canOpenUrl({ url: apps[app][system.name] })).value
  })

/** Before iOS 17 an iPhone takes no address with Chinese letters, blanks, quotes or braces in it. What is encoded already stays so. */
export const encoded = (address: string) => address.replace(/[^\w\-.~:/?#[\]@!$&'()*+,;=%]+/g, encodeURIComponent)

/** Hands a link to whichever app it belongs to. A browser only says so. */
export async function openLink(link: string) {
  if (!system.native) {
    void dialog({ title: '手机会打开其他应用', content: link, showCancel: false })
    return
  }
  const { AppLauncher } = await import('@capacitor/app-launcher')
  if (!(await AppLauncher.openUrl({ url: encoded(link) })).completed) throw new DeviceError('missing')
}

export const openApp = (app: OtherApp) => attempt('openApp', () => openLink(apps[app][system.name]))
