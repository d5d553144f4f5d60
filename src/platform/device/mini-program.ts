// WeChat's mini programs.
import { appConfig } from '@/app/settings'
import { toQueryText } from '@/platform/pages/links'
import { openInBrowser } from './browser'
import { attempt } from './played'
import { system } from './system'
import { withWechat } from './wechat'

export interface MiniProgram {
  /** WeChat's "gh_" name of it. */
  id: string
  path?: string
  /** 0 as released, 1 for its developers, 2 preview. */
  type?: 0 | 1 | 2
}

/** Resolves when WeChat has taken over; what happens there the app isn't told. */
export const openMiniProgram = ({ id, path = '', type = 0 }: MiniProgram) =>
  attempt('openMiniProgram', () =>
    system.native
      ? withWechat(async (kit) => {
          kit.openMiniProgram({ username: id, path, type }).catch((error) => console.error('mini program', error))
        })
      : openInBrowser(`${appConfig.cashierUrl}/mini-program?${toQueryText({ id, path, type })}`),
  )
