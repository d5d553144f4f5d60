// Sends a link to a WeChat chat or to the user's timeline there.
import { fetchToPhone } from '../phone-requests'
import { wait } from '../wait'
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

/** WeChat refuses cards with longer texts, and shows less. Emojis stay whole. */
const short = (text: string) => [...text].slice(0, 120).join('')

/** A card goes without a picture that doesn't come. */
const loaded = (picture: string) =>
  Promise.race([fetchToPhone(picture, 'shared.jpg'), wait(5000)]).then(
    (file) => file || undefined,
    () => undefined,
  )

export const shareToWechat = (where: 'session' | 'timeline', { title, summary, link, picture }: SharedLink) =>
  attempt('shareToWechat', async () => {
    if (system.native) {
      const scene = where === 'session' ? 0 : 1
      const texts = { title: short(title), description: short(summary) }
      const thumbUrl = picture ? await loaded(picture) : undefined
      return withWechat((kit) => kit.share({ scene, type: 'link', ...texts, link, thumbUrl })).catch(
        (error: unknown) => {
          // Who stays in WeChat after sending brings no answer, and whether they have sent it WeChat tells nobody.
          if (!(error instanceof Silence)) throw error
        },
      )
    }
    const page = { title, text: summary, url: link }
    if (navigator.canShare?.(page)) return navigator.share(page)
    await playOnSheet(where === 'session' ? '分享给微信好友' : '分享到朋友圈', {
      failed: '分享失败',
      missing: '手机上没有微信',
    })
  })
