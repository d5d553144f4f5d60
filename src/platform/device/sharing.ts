// Sends a link to a WeChat chat or to the user's timeline there.
import { attempt, playOnSheet } from './played'
import { Silence } from './silence'
import { system } from './system'
import { withWechat } from './wechat'

export interface SharedLink {
  title: string
  summary: string
  link: string
  /** Address of a small picture. */
  picture?: string
}

export const shareToWechat = (where: 'session' | 'timeline', { title, summary, link, picture }: SharedLink) =>
  attempt('shareToWechat', async () => {
    if (system.native) {
      const scene = where === 'session' ? 0 : 1
      return withWechat((kit) =>
        kit.share({ scene, type: 'link', title, description: summary, link, thumbUrl: picture }),
      ).catch((error: unknown) => {
        // Who stays in WeChat after sending brings no answer, and whether they have sent it WeChat tells nobody.
        if (!(error instanceof Silence)) throw error
      })
    }
    const page = { title, text: summary, url: link }
    if (navigator.canShare?.(page)) return navigator.share(page)
    await playOnSheet(where === 'session' ? '分享给微信好友' : '分享到朋友圈', {
      failed: '分享失败',
      missing: '手机上没有微信',
    })
  })
