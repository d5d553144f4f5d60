// Where the files that servers name are found. Pictures have hosts of their own; everything else comes from whoever named it.
import { appConfig } from '@/app/settings'

type ImageHost = 'aliyunImgUrl' | 'imgUrl'

/** Servers name pictures by a whole address or by a path, which may lack its first slash. */
const pictureAt = (host: string, path = '') =>
  /^(http|data:|blob:)/.test(path) ? path : host + path.replace(/^(?=[^/])/, '/')

export const resolveImageUrl = (path: string | undefined, host: ImageHost = 'aliyunImgUrl') =>
  pictureAt(appConfig[host], path)

/** Pictures of the second store lie under "/qny" of the main host. */
export const cdnImageUrl = (path: string | undefined, host: ImageHost = 'imgUrl') =>
  pictureAt(`${appConfig.aliyunImgUrl}${host === 'imgUrl' ? '/qny' : ''}`, path)

/** Videos, sounds and other files. Servers name them by whole addresses, at times without "https:", or by a path on the content server. */
export const resolveFileUrl = (address: string | undefined) =>
  address?.startsWith('/') ? new URL(address, appConfig.baseURL).href : (address ?? '')

/** Made smaller by the picture host, which is told how in its own words. */
export const resized = (address: string, how: string) =>
  `${address}${address.includes('?') ? '&' : '?'}x-oss-process=image/resize,${how}`

/** Cut to a circle and no larger than a map needs it. */
export const roundPicture = (path: string | undefined, width = 200) =>
  resized(resolveImageUrl(path), `m_lfit,w_${width},image/circle,r_${width / 2}/format,png`)

/** The picture that the servers have taken from a video of theirs; empty while there is no video. */
export function videoFrameCover(video: string | undefined) {
  const name = /([^/?#]+?)(?:\.\w+)?(?:[?#].*)?$/.exec(video ?? '')?.[1]
  return name ? `${appConfig.videoFrameUrl}/video/videoFrame/${name}.jpg` : ''
}

/** The badge of a member's grade. */
export const memberLevelIcon = (level: number | undefined) =>
  ({ 1: '/images/save-money/vip2.png', 2: '/images/save-money/vip3.png', 3: '/images/save-money/vip1.png' })[level ?? 0]

/** Somebody's face on the mall's pages, where not everybody has chosen one. */
export const faceOf = (person?: { avatar?: string }) =>
  person?.avatar || cdnImageUrl('/packages/mall/static/images/f.png')
