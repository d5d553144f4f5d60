// The explore page: people on the sphere and cards that lead elsewhere.
import { SocialHttp } from '@/infrastructure/request/content'
import type { User } from '../shared'

const { get, post } = SocialHttp

export interface ExploreLink {
  title: string
  bg_img: string
  /** Where it is shown: names the platforms "ios" and "android". */
  device?: string | string[]
  /** Page of the app, web address or path in the mini program. */
  redirect: string
  /** 1 web page in the app, 2 and 3 system browser, 4 WeChat mini program `app_id`. */
  type?: 1 | 2 | 3 | 4
  app_id?: string
  introduction: string
}

export const exploreApi = {
  getExploreUsers: get<User[], number>('explore/users', { wrap: 'num' }),
  getConfigList: get<ExploreLink[]>('explore/config'),
  /** Keeps that the user accepted the risk notice of a dictionary entry. */
  createDictLog: post<null, { id: number; tag: 'moskary_store' }>('config/createDictLog'),
}
