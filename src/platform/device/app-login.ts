// Logging in with the account that the user has at WeChat or Apple.
import { appConfig } from '@/app/settings'
import { http } from '@/platform/network'
import { DeviceError } from './outcome'
import { attempt, playOnSheet } from './played'
import { hasPlugin, system } from './system'
import { withWechat, type WechatPass } from './wechat'

/** Apple tells the name at the first time only. */
export interface ApplePass {
  openId: string
  fullName?: { familyName?: string; givenName?: string }
  /** Signed by Apple, for the server to check. */
  identityToken?: string
}

/** A phone project brings a small plugin of its own with this single call. */
interface AppleKit {
  login: () => Promise<ApplePass>
}

/** WeChat gives an app no more than a code. Who it stands for it tells only a server. */
async function exchange(code: string): Promise<WechatPass> {
  const { body } = await http({ url: appConfig.wechatLoginUrl!, method: 'POST', data: { code } })
  const { openid, access_token } = (body ?? {}) as Partial<WechatPass>
  if (!openid || !access_token) throw new DeviceError('failed')
  return { openid, access_token }
}

export const wechatLogin = () =>
  attempt('wechatLogin', async () => {
    if (system.native) {
      const { code } = await withWechat((kit) => kit.auth({ scope: 'snsapi_userinfo' })).catch((error: Error) => {
        // By WeChat's own button, so no setting of the phone would help.
        throw /denied/i.test(error.message) ? new DeviceError('cancelled') : error
      })
      return exchange(code)
    }
    await playOnSheet('用微信登录', { failed: '授权失败', missing: '手机上没有微信' })
    return { openid: 'played', access_token: 'played' }
  })

export const hasAppleLogin = () => system.name === 'ios' && (!system.native || hasPlugin('AppleLogin'))

export const appleLogin = () =>
  attempt('appleLogin', async () => {
    if (system.native) {
      const { registerPlugin } = await import('@capacitor/core')
      return registerPlugin<AppleKit>('AppleLogin').login()
    }
    await playOnSheet('用Apple登录', { failed: '授权失败' })
    return { openId: 'played', fullName: { familyName: '林', givenName: '一舟' } }
  })
