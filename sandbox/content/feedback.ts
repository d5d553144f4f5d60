// What people write to the platform, and how far it has come.
import type { userCenterApi } from '@/api/content/user'
import type { Feedback } from '@/api/content/user-records'
import { answer, operations, paged, refuse, type Call } from '../core/server'
import { counter, day, hour, slice, timeText, type World } from '../core/world'
import { coverOf } from '../sites/uploads'
import { buyer } from '../world/people'
import { media, picture } from '../world/pictures'

/**
 * A record keeps only when it was sent. Status and the other times are left out because `asSent`
 * works them out from the clock, so nothing has to update a record as it ages.
 */
interface Stored extends Omit<Feedback, 'status' | 'created_at' | 'process_time' | 'finish_time'> {
  /** `user_code` */
  author: string
  /** Milliseconds. */
  created: number
}

/**
 * Age in days, type, text, then any number of picture paths.
 */
type Sample = [days: number, type: number, content: string, ...pictures: string[]]
/**
 * Youngest first, since the records keep this order. Ids count down along it, from 4 to 1. The
 * ages show all three stages: 0.1 days is 2.4 hours and still unread, 1.53 days is read, and the
 * two oldest are finished.
 */
const samples: Sample[] = [
  [0.1, 1, '希望视频可以倍速播放，看教学的时候太慢了', 'scenes/movie-camera.svg'],
  [1.53, 2, '有人在评论区发二维码拉人进群，已截图', 'scenes/mobile-phone.svg', 'scenes/speech-balloon.svg'],
  [12.27, 1, '收货地址能不能按常用排序？每次都要往下翻', 'scenes/house.svg'],
  [40.61, 1, '骑行地图很好用，想要一个夜间模式', 'scenes/bicycle.svg', 'scenes/night-with-stars.svg'],
]

/** The newest first. */
const records = slice((world): Stored[] =>
  samples.map(([days, type, content, ...pictures], at) => ({
    id: samples.length - at,
    author: buyer.user_code,
    type,
    content,
    created: world.now() - days * day,
    media: [
      ...pictures.map((path) => ({
        type: 'image' as const,
        url: picture(path),
        cover_image: `${picture(path)}?w=300&h=300`,
      })),
      ...(type === 2
        ? [
            {
              type: 'video' as const,
              url: media('steaming-bowl.mp4'),
              cover_image: picture('scenes/steaming-bowl.svg?w=300&h=300'),
            },
          ]
        : []),
    ],
  })),
)
/**
 * Starts from the number of samples, which is also their highest id, so that new records don't
 * clash with them.
 */
const nextId = counter(() => samples.length)

/** The platform reads it within hours, and has dealt with it after some days. */
function asSent(world: World, { author: _, created, ...record }: Stored): Feedback {
  // Both moments follow from the time of sending alone. The author and the raw time are taken out
  // above, so they don't reach the answer.
  const [handled, finished] = [created + 5.3 * hour, created + 4 * day]
  // A moment that still lies ahead gives an empty text.
  const done = (moment: number) => (moment <= world.now() ? timeText(moment) : '')
  // The later stage has to be tested first, because a finished record has passed both moments.
  // Sent 36 hours ago, it has passed 5.3 hours but not 4 days, so its status is 2.
  return {
    ...record,
    status: finished <= world.now() ? 3 : handled <= world.now() ? 2 : 1,
    created_at: timeText(created),
    process_time: done(handled),
    finish_time: done(finished),
  }
}

/**
 * Both reading operations start from this filter, so nobody gets at the feedback of others, even
 * with a valid id.
 */
const own = ({ world, me }: Call) => records(world).filter(({ author }) => author === me.user_code)

export default operations({
  'POST user/submitFeedback': answer<typeof userCenterApi.saveFeedbackUggestionApi>(({ world, me, data }) => {
    // Spaces alone count as no content, since the text is trimmed before the test.
    const content = String(data.content ?? '').trim()
    if (!content) throw refuse(500, '请输入建议内容')
    // Put in front to keep the newest first. The media arrive as one text with commas between the
    // links, and an empty text yields no media. A link that ends in one of the four video
    // extensions, in either case, becomes a video and gets its cover from `coverOf`; a picture is
    // its own cover.
    records(world).unshift({
      id: nextId(world),
      author: me.user_code,
      type: 1,
      content,
      created: world.now(),
      media: String(data.media ?? '')
        .split(',')
        .filter(Boolean)
        .map((url) =>
          /\.(mp4|mov|webm|m4v)$/i.test(url)
            ? { type: 'video', url, cover_image: coverOf(url) }
            : { type: 'image', url, cover_image: url },
        ),
    })
  }),
  'GET user/myFeedback': answer<typeof userCenterApi.myFeedback>((call) =>
    paged(own(call), call.data, (record) => asSent(call.world, record)),
  ),
  'GET user/feedback': answer<typeof userCenterApi.feedback>((call) => {
    // Ids are compared as text, because the request carries them that way.
    const record = own(call).find(({ id }) => String(id) === call.data.id)
    if (!record) throw refuse(500, '反馈不存在')
    return asSent(call.world, record)
  }),
})
