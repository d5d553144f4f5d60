// WeChat's own kit for apps: logging in, paying, sharing and mini programs go through it.
import { onForeground } from '../foreground'
import { DeviceError } from './outcome'

export interface WechatPass {
  openid: string
  access_token: string
}

/**
 * No plugin for Capacitor 7 has the kit. This is the interface of `@capgo/capacitor-wechat`, which asks for Capacitor 8;
 * until then a phone project brings a plugin of this name and shape itself, or WeChat fails with the sentence below.
 */
interface WechatKit {
  isInstalled: () => Promise<{ installed: boolean }>
  share: (options: {
    /** 0 a chat, 1 the timeline. */
    scene: 0 | 1, type: 'link', title: string, description: string, link: string, thumbUrl?: string
  }) => Promise<void>
  sendPaymentRequest: (order: Record<'partnerId' | 'prepayId' | 'nonceStr' | 'timeStamp' | 'package' | 'sign', string>) => Promise<void>
  /** Who the user is there. A plugin that gives a code only has it exchanged by a server first. */
  auth: () => Promise<WechatPass>
  openMiniProgram: (program: { username: string, path: string, type: number }) => Promise<unknown>
}

const answerMs = 3000

/** Who comes back by the phone's own keys instead of WeChat's button brings no answer. */
function unlessBack<Result>(asked: Promise<Result>) {
  return new Promise<Result>((resolve, reject) => {
    const stop = onForeground(() => setTimeout(() => reject(new DeviceError('cancelled')), answerMs))
    asked.then(resolve, reject).finally(stop)
  })
}

// A plugin must not be what a promise resolves with: it has a `then`, as it has any other name.
export async function withWechat<Result>(ask: (kit: WechatKit) => Promise<Result>) {
  const { Capacitor, registerPlugin } = await import('@capacitor/core')
  if (!Capacitor.isPluginAvailable('CapacitorWechat')) throw new DeviceError('failed', '此版本暂不支持微信')
  const kit = registerPlugin<WechatKit>('CapacitorWechat')
  if (!(await kit.isInstalled()).installed) throw new DeviceError('missing', '请安装微信')
  return unlessBack(ask(kit))
}
