// The poster of a group: its picture, its name and the code that leads into it.
import type { Group } from '@/api/content/group-chat'
import { resolveImageUrl } from '@/infrastructure/utils/images'
import { savePoster, type PosterItem } from '@/views/media/poster'

export const saveGroupPoster = ({ name, avatar, share_join_qrcode }: Group) =>
  savePoster([540, 760], async (): Promise<PosterItem[]> => [
    { picture: resolveImageUrl(avatar), box: [226, 108, 88, 88] },
    ...(name
      ? [
          {
            text: `群聊：${name}`,
            at: [222 - 11 * (name.length - 1), 250],
            font: '23px "PingFang SC", sans-serif',
          } as const,
        ]
      : []),
    { picture: resolveImageUrl(share_join_qrcode), box: [105, 290, 330, 330] },
  ])
