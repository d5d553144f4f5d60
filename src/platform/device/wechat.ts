// WeChat's own kit for apps: logging in, paying, sharing and mini programs go through it.
import { appConfig } from '@/app/settings'
import { onForeground } from '../foreground'
import { DeviceError } from './outcome'

type Kit = (typeof import('@capgo/capacitor-wechat'))['CapacitorWechat']

/** Who the user is there. */
export interface WechatPass {
  openid: string
  access_token: string
}

const answerMs = 3000
export const noWord = 'no word from WeChat'

/** Who comes back by the phone's own keys instead of WeChat's button brings no answer. */
function unlessBack<Result>(asked: Promise<Result>) {
  return new Promise<Result>((resolve, reject) => {
    const stop = onForeground(() => setTimeout(() => reject(new DeviceError('cancelled', undefined, noWord)), answerMs))
    asked.then(resolve, reject).finally(stop)
  })
}

/** Builds that don't name our app at WeChat go without it. */
export async function withWechat<Result>(ask: (kit: Kit) => Promise<Result>) {
  const { wechatAppId: appId, wechatLink: universalLink } = appConfig
  if (!appId) throw new DeviceError('failed', '此版本暂不支持微信')
  const { CapacitorWechat: kit } = await import('@capgo/capacitor-wechat')
  await kit.initialize({ appId, universalLink })
  if (!(await kit.isInstalled()).installed) throw new DeviceError('missing', '请安装微信')
  return unlessBack(ask(kit))
}
