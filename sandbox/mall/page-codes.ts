// QR codes that the mall draws for its pages: whoever reads one with a camera comes to the page in the app.
import type { Call } from '../core/server'
import { codePicture } from '../world/pictures'

/** Credits whoever has asked for the code. */
export function pageCode({ http, viewer }: Call, route: string, id: string | number | undefined) {
  const page = encodeURIComponent(`/packages/mall/views/pages/${route}?id=${id}&spid=${viewer?.mall_uid ?? ''}`)
  const link = new URL(`/sandbox/site/channel/#/views/pages/h5/index?path=${page}`, http.req.url)
  return codePicture(link.href)
}
