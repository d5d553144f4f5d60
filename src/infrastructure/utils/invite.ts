// Bringing new users in: the link that carries an invite code, and the card that WeChat shows for it.
import { userCenterApi } from '@/api/content/user'
import { appConfig } from '@/app/settings'
import { shareToWechat } from '@/platform/device/sharing'
import { toast } from '@/platform/ui'
import { cdnImageUrl } from './images'

export const inviteLink = (user_code: string) =>
  `${appConfig.shareAppUrl}/views/pages/mine/pages/appDownload/index?parent_code=${encodeURIComponent(user_code)}`

const slogan = '看见更好的未来'

/** The operators' text on such a card. */
export const shareSummary = () =>
  userCenterApi.getShareInfo().then(
    ({ data }) => data.info || slogan,
    () => slogan,
  )

/** Resolves with whether the card was sent; the user has been told. */
export async function shareInvite(where: 'session' | 'timeline', link: string, summary = slogan) {
  const card = { title: 'Quvaro', summary, link, picture: cdnImageUrl('/images/mine/pexiLogo.jpg') }
  const sent = await shareToWechat(where, card).then(
    () => true,
    () => false,
  )
  toast(sent ? '分享成功' : '分享失败')
  return sent
}
