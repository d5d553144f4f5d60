// What is being written about goods: a draft of its own for a new post, for each order and for each post that is changed.
import { computed, reactive } from 'vue'
import {
  createPostApi,
  getAuthorPostsApi,
  getCommunityPostApi,
  getOrderGoodsForPostApi,
  updatePostApi,
  type CommunityPost,
  type CommunityPostDraft,
  type PickerGoods,
} from '@/api/mall/community'
import type { Id } from '@/api/shared'
import type { MediaTile } from '@/app/storage-keys'
import { exactlyOnce } from '@/infrastructure/request/exactly-once'
import { loadMallUser } from '@/infrastructure/utils/mall-login'
import { uploadApiFile } from '@/infrastructure/utils/upload'
import { pickImages, pickVideo } from '@/platform/device/media'
import { dialog } from '@/platform/ui'
import { useMallAppStore } from '@/store/modules/mall-app'
import { holds } from '@/views/forms/checks'
import { useDraft } from '@/views/forms/draft'
import { sendMallPicture, storedTile, useUploads, type Send } from '@/views/forms/uploads'
import { useRecord } from '@/views/lists/record'
import { goodsIn } from '../community'

interface PlantDraft {
  /**
   * The order matters: beside a video, the first picture is its cover.
   */
  pictures: MediaTile[]
  /** One at most. */
  video: MediaTile[]
  content: string
  goods: PickerGoods[]
  topic?: CommunityPost['topic']
}
/**
 * Gives the storage key its type, so that whatever reads or writes `plant_data` is checked against
 * the draft.
 */
declare module '@/platform/storage' {
  interface StorageValues {
    plant_data: PlantDraft
  }
}

export type Kinds = 'pictures' | 'video' | 'both'

/** What the mall lets people post. */
export function kindsOf(allowed: readonly Id[] = []): Kinds {
  // More than one entry means both, without a look at which ones they are.
  if (allowed.length > 1) return 'both'
  // Ids come as text or as numbers, so '1' and 1 must count as the same. An empty list falls back
  // to pictures; any other single id, such as '2', means video.
  return !allowed.length || Number(allowed[0]) === 1 ? 'pictures' : 'video'
}

/** How many pictures go with it: a video has one, its cover. */
export const mostPictures = (kinds: Kinds, hasVideo: boolean) => (kinds === 'video' || hasVideo ? 1 : 9)
/** A video finds room beside no more than its cover. */
export const takesVideo = (kinds: Kinds, pictures: number, hasVideo: boolean) =>
  kinds !== 'pictures' && (hasVideo || pictures <= 1)

/**
 * In megabytes, for the picker, the check after it and the message alike.
 */
const maxMb = 50

const sendVideo: Send = async (file, way) => {
  const { data } = await uploadApiFile('upload/video', file, { fields: { user: 'test' }, ...way })
  return { url: data.src, sendUrl: data.src, cover_img: data.cover_image }
}

/**
 * What the server is told: the address meant for sending where a tile has one, otherwise the one
 * it is shown by.
 */
const addressOf = ({ sendUrl, url }: MediaTile) => sendUrl ?? url

/** The user's newest post. */
async function newestPost() {
  // Asks for a page of one and takes its first entry, which relies on the server listing the
  // newest first. Undefined for an author without posts.
  const { uid } = await loadMallUser()
  return (await getAuthorPostsApi(uid, { page: 1, limit: 1 })).data.list[0]?.community_id
}

/**
 * Holds the draft, its uploads and its sending for one form. An `id` means that post is changed,
 * an `order_id` that the goods come from that order; with neither, a new post starts empty or from
 * its kept draft.
 */
export function usePlantEditor({ id, order_id }: { id?: string; order_id?: string }) {
  const mall = useMallAppStore()
  const kinds = computed(() => kindsOf(mall.globalData.community_app_switch))
  const { data: draft, ...kept } = useDraft(
    'plant_data',
    { pictures: [], video: [], content: '', goods: [], topic: undefined },
    {
      of: order_id && `order ${order_id}`,
      id,
      sendPicture: sendMallPicture,
    },
  )
  // The lists are handed over as functions, so the uploads find the current one even after loading
  // has put another in its place.
  const pictures = useUploads(() => draft.pictures, sendMallPicture)
  const video = useUploads(() => draft.video, sendVideo)
  const hasVideo = computed(() => draft.video.length > 0)
  const most = computed(() => mostPictures(kinds.value, hasVideo.value))

  /** The post that is being changed: what could not be loaded is not written over. */
  const post = id
    ? useRecord(() =>
        kept.read(
          async () => (await getCommunityPostApi(id)).data,
          ({ image, video_link, content, relevance, topic }) => ({
            pictures: image.map((url) => storedTile(url)),
            content,
            goods: goodsIn(relevance),
            topic,
            video: video_link ? [storedTile(video_link, { type: 'video', cover_img: image[0] })] : [],
          }),
        ),
      )
    : undefined
  // Not waited for: the form can be used meanwhile, and only the goods are filled in when they
  // arrive.
  if (order_id) void getOrderGoodsForPostApi(order_id).then(({ data }) => kept.fill({ goods: goodsIn(data) }))

  // Turns the draft into what the server takes. A video makes it type 2 and its pictures the
  // cover, otherwise it is type 1 with an empty `video_link`. `order_id` is left out altogether
  // when there is none.
  function toBody(): CommunityPostDraft {
    const [film] = draft.video
    return {
      image: draft.pictures.map(addressOf),
      content: draft.content,
      topic_id: draft.topic?.topic_id ?? '',
      spu_id: draft.goods.map(({ spu_id }) => spu_id),
      video_link: film ? addressOf(film) : '',
      ...(order_id && { order_id }),
      is_type: film ? 2 : 1,
    }
  }

  // `reactive` unwraps the computed values, so pages read `most` or `kinds` without `.value`.
  return reactive({
    draft,
    kinds,
    post,
    most,
    showsVideo: computed(() => takesVideo(kinds.value, draft.pictures.length, hasVideo.value)),
    // Only the room that is left is offered: with 4 of 9 pictures chosen, the picker gets a count
    // of 5.
    async addPictures() {
      await pictures.add(await pickImages({ count: most.value - draft.pictures.length }))
    },
    async addVideo() {
      const picked = await pickVideo({ maxMb })
      // The size is checked again after picking. The limit itself is already too much: 50 MB are
      // 52,428,800 bytes, and a file of just that size is refused.
      if (picked.size >= maxMb * 2 ** 20)
        return void dialog({ title: '提示', content: `视频超出限制${maxMb}MB`, showCancel: false })
      await video.add([picked], 'video')
    },
    /** Returns the post's id and the server's words; nothing while something is missing. */
    async save() {
      // A picture is needed in every case, as the cover when there is a video. Words of nothing
      // but spaces count as missing, and a video is demanded only where nothing else may be
      // posted.
      if (
        !holds(
          [draft.pictures.length, '请添加话题图片'],
          [draft.content.trim(), '请分享使用心得和体会'],
          [kinds.value !== 'video' || draft.video.length, '请添加话题视频'],
        )
      )
        return
      // The body is built inside the callback, from the draft as it is then. A changed post is
      // sent whole with the body laid over it, so fields that the form doesn't show keep their
      // values. For a new one, `newestPost` helps to tell whether a post whose answer was lost has
      // been stored.
      const reply = await kept.send(() => {
        const body = toBody()
        return post
          ? updatePostApi(id!, { ...post.data!, ...body })
          : exactlyOnce(() => createPostApi(body), newestPost)
      })
      // Without a reply, or with one that names no post, the id is that of the user's newest post.
      return { id: reply?.data.community_id ?? (await newestPost()), message: reply?.message ?? '发布成功' }
    },
  })
}
