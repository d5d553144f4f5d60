// Servers name pictures by a path or by a whole address. Paths start with a slash.
import { appConfig } from '@/app/settings'

type ImageHost = 'aliyunImgUrl' | 'imgUrl'

const isWhole = (path: string) => /^(http|data:|blob:)/.test(path)

export const resolveImageUrl = (path: string | undefined, host: ImageHost = 'aliyunImgUrl') =>
  isWhole(path ?? '') ? path! : appConfig[host] + (path ?? '')

/** Pictures of the second store lie under "/qny" of the main host. */
export const cdnImageUrl = (path: string | undefined, host: ImageHost = 'imgUrl') =>
  isWhole(path ?? '') ? path! : `${appConfig.aliyunImgUrl}${host === 'imgUrl' ? '/qny' : ''}${path ?? ''}`
