// WeChat's own kit for apps: logging in, paying, sharing and mini programs go through it.
import { appConfig } from '@/app/settings'
import { DeviceError } from './outcome'
import { unlessSilent } from './silence'
import { system } from './system'

type Kit = (typeof import('@capgo/capacitor-wechat'))['CapacitorWechat']

/** Who the user is there. */
export interface WechatPass {
  openid: string
  access_token: string
}

/** Builds that don't name our app at WeChat go without it. */
export async function withWechat<Result>(ask: (kit: Kit) => Promise<Result>) {
  const { wechatAppId: appId, wechatLink: universalLink } = appConfig
  // Without the link WeChat's kit doesn't start on an iPhone.
  if (!appId || (system.name === 'ios' && !universalLink)) throw new DeviceError('failed', '此版本暂不支持微信')
  const { CapacitorWechat: kit } = await import('@capgo/capacitor-wechat')
  await kit.initialize({ appId, universalLink })
  if (!(await kit.isInstalled()).installed) throw new DeviceError('missing', '请安装微信')
  return unlessSilent(ask(kit))
}
