// What the editors of notes, articles and videos have in common: the draft, the library, the goods on the post, and publishing.
// Nothing written is lost: a new post has one draft, every post that is being changed has one of its own.
import { reactive, ref } from 'vue'
import { publishApi, type Material, type MaterialType, type NewPost } from '@/api/content/publish'
import type { MountedGoods, TaskReward, WholePost } from '@/api/shared'
import type { MediaPreviewPayload, MediaTile } from '@/app/storage-keys'
import { userCenterApi } from '@/api/content/user'
import { exactlyOnce } from '@/infrastructure/request/exactly-once'
import { quietly } from '@/infrastructure/request/failure'
import { cityOf, ensureLocation } from '@/infrastructure/utils/location'
import { requireLogin } from '@/infrastructure/utils/require-login'
import { showTaskReward } from '@/infrastructure/utils/task-reward'
import { pickImages } from '@/platform/device/media'
import { on } from '@/platform/events'
import { onEnter, onShow, usePage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { chooseFrom, toast } from '@/platform/ui'
import { usePostsStore } from '@/store/modules/posts'
import { holds, type Check } from '@/views/forms/checks'
import { draftKey, useDraft } from '@/views/forms/draft'
import { fitting, noneWaits, sendPostPicture } from '@/views/forms/uploads'
import { useRecord } from '@/views/lists/record'

export interface PublishDraft extends MediaPreviewPayload {
  /** Videos have none besides `share`. */
  title: string
  /** Plain text, of an article HTML. */
  share: string
  /** The picture that stands for a video, if its author has chosen one. An article's cover is in `imgList`. */
  cover: MediaTile[]
  /** What a merchant sells with it. */
  goods: MountedGoods[]
  /** Where it was published. A new post belongs to the place where its author is. */
  city: string
}

declare module '@/platform/storage' {
  interface StorageValues {
    notes_data: PublishDraft
    article_data: PublishDraft
    video_data: PublishDraft
  }
}

type FromLibrary = [materials: Material[], mark?: string]

declare module '@/platform/events' {
  interface AppEvents {
    material_s_notes: FromLibrary
    material_s_article: FromLibrary
    material_s_video: FromLibrary
  }
}

interface Kind<Body extends NewPost> {
  draft: 'notes_data' | 'article_data' | 'video_data'
  library: 'material_s_notes' | 'material_s_article' | 'material_s_video'
  /** Takes what comes from the library, with the mark that the library was opened with. */
  take: (materials: Material[], mark?: string) => void
  /** A published post as a draft. */
  read: (post: WholePost) => Partial<PublishDraft>
  checks: (draft: PublishDraft) => Check[]
  /** What is to be waited for before it goes out. */
  settled?: () => Promise<unknown>
  body: (draft: PublishDraft) => Omit<Body, keyof NewPost> & { title: string }
  send: (post: Body) => Promise<{ data: TaskReward }>
}

export type PostEditor = ReturnType<typeof usePostEditor>

/** How many posts the user has. */
const ownPosts = async () =>
  (await userCenterApi.homeUserPostApi({ user_id: '', type: 0, status: 0, page: 1, pageSize: 1 })).data.pageInfo.total

/** What a change of a post leaves behind. It is reviewed again. */
async function written(id: number) {
  const { data } = await publishApi.getPubInfo(id)
  const { title, content, attachments, cover_image, video_url, mount_product, status } = data
  return [
    title,
    content,
    attachments,
    cover_image,
    video_url,
    mount_product.map(({ product_id }) => product_id),
    status,
  ]
}

export function usePostEditor<Body extends NewPost>(kind: Kind<Body>) {
  const page = usePage()
  const posts = usePostsStore()
  requireLogin()
  const id = Number(page.query.id) || undefined
  const { data: draft, ...kept } = useDraft(
    kind.draft,
    { title: '', share: '', imgList: [], cover: [], goods: [], city: '' },
    { id, sendPicture: sendPostPicture },
  )

  /** What could not be loaded is not published over. */
  const post =
    id &&
    useRecord(() =>
      kept.read(
        async () => (await publishApi.getPubInfo(id)).data,
        (stored) => ({ ...kind.read(stored), goods: stored.mount_product, city: stored.pub_region }),
      ),
    )

  const isMerchant = ref(false)
  onEnter(() => void ensureLocation())
  onShow(async () => {
    if (!storage.get('isLogin')) return
    const reply = await publishApi.userIsMerchantApi().catch(() => undefined)
    if (reply?.data) isMerchant.value = reply.data.is_mer
  })

  // Another editor of the same kind may wait below.
  on(kind.library, (materials, mark) => {
    if (page.onTop.value) kind.take(materials, mark)
  })

  /** The camera or the album; nothing when the user has gone to the library or changed their mind. */
  async function chooseSource(type: MaterialType, most = 1, mark?: string) {
    const choice = await chooseFrom(['拍摄', '从相册选择', type === 'image' ? '图片素材库' : '视频素材库'])
    if (choice === 2) {
      void page.open('packages/pexi/views/pages/publish/material', {
        type: type === 'image' ? 1 : 2,
        path: page.route,
        len: most,
        editor_type: mark,
        material_name: kind.library,
      })
    }
    return (['camera', 'album'] as const)[choice]
  }

  async function send(pub_region: string) {
    await kind.settled?.()
    const toBody = () =>
      ({
        ...kind.body(draft),
        pub_region,
        // Without them the post would lose those that it has.
        ...(draft.goods.length && { product_ids: draft.goods.map(({ product_id }) => product_id) }),
      }) as unknown as Body
    if (!id) return kept.send(() => exactlyOnce(() => kind.send(toBody()), ownPosts))
    const change = () => publishApi.updatePubInfo({ ...toBody(), id } as never)
    const reply = await kept.send(() => exactlyOnce(change, () => written(id)))
    // Pages below show the post as well.
    quietly(posts.load(id))
    return reply
  }

  async function publish() {
    if (!requireLogin()) return
    const city = draft.city || cityOf(await ensureLocation())
    if (!holds([city, '无法获取位置信息，请打开手机定位'], ...kind.checks(draft), noneWaits(draft))) return
    const data = (await send(city))?.data
    const finishesTask = data?.is_task_finish
    const toastMs = finishesTask ? 1000 : 2000
    toast('发布成功', { ms: toastMs })
    page.later(toastMs, () => showTaskReward(data ?? {}))
    await page.leave(finishesTask ? 3000 : 2000, () => page.replace('packages/pexi/views/pages/mine/user-page'))
  }

  return reactive({
    draft,
    post,
    isMerchant,
    chooseSource,
    publish,
    async pickPictures(most = 1, mark?: string) {
      const source = await chooseSource('image', most, mark)
      return source ? fitting(await pickImages({ source, count: most }), 5, '图片大小不能超过5MB') : []
    },
    preview: (index: number) =>
      page.open('packages/pexi/views/pages/publish/preview', { key: draftKey(kind.draft, id), index }),
  })
}
