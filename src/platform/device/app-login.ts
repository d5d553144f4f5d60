// Logging in with the account that the user has at WeChat or Apple.
import { DeviceError } from './outcome'
import { attempt, playOnSheet } from './played'
import { system } from './system'
import { withWechat } from './wechat'

/** Apple tells the name at the first time only. */
export interface ApplePass {
  openId: string
  fullName?: { familyName?: string, givenName?: string }
  /** Signed by Apple, for the server to check. */
  identityToken?: string
}

/** A phone project brings a small plugin of its own with this single call. */
interface AppleKit { login: () => Promise<ApplePass> }

export const wechatLogin = () => attempt('wechatLogin', async () => {
  if (system.native) return withWechat((kit) => kit.auth())
  await playOnSheet('用微信登录', { failed: '授权失败', missing: '手机上没有微信' })
  return { openid: 'played', access_token: 'played' }
})

export const appleLogin = () => attempt('appleLogin', async () => {
  if (system.native) {
    const { Capacitor, registerPlugin } = await import('@capacitor/core')
    if (!Capacitor.isPluginAvailable('AppleLogin')) throw new DeviceError('missing')
    return registerPlugin<AppleKit>('AppleLogin').login()
  }
  await playOnSheet('用Apple登录', { failed: '授权失败' })
  return { openId: 'played', fullName: { familyName: '林', givenName: '一舟' } }
})
