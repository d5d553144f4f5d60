// Advertising videos by the platform that they were published on, and the links in what merchants paste.
import type { MerchantAdVideo } from '@/api/mall/merchant-payments'
import { appConfig } from '@/app/settings'

type Platform = MerchantAdVideo['type']

export const platforms: readonly { type: Platform; tab: string; name: string }[] = [
  { type: 'wx_channels', tab: '视频号', name: '视频号' },
  { type: 'douyin', tab: '抖音号', name: '抖音' },
  { type: 'xiaohongshu', tab: '小红书', name: '小红书' },
]

const literal = (host: string) => host.replaceAll('.', '\\.')

/** The link that shares a video, wherever it stands in the text; the whole text when there is none. */
export function linkIn(text: string, type: Platform) {
  if (type === 'douyin')
    return new RegExp(`https://${literal(appConfig.douyinLinkHost)}/[^\\s/]+`).exec(text)?.[0] ?? text
  const [found] = new RegExp(`(?:https?://)?${literal(appConfig.xiaohongshuLinkHost)}/\\S+`).exec(text) ?? []
  return found ? found.replace(/^(?!https?:)/, 'https://') : text
}
