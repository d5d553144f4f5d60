// What kinds of reward task there are. Some have projects, which bring what is to be handed in; for the others people type a name.
import type { RewardCategory, TaskStep } from '@/api/earning/reward'
import { picture } from '../../../world/pictures'

/**
 * The numbers matter beyond the app: submit() in life.ts asks for as many pictures as a task has
 * steps of type 5. A project with two of these needs two pictures.
 */
const proof = (text: string): TaskStep => ({ type: 5, text, image_list: [] })
/**
 * One step of type 6 is enough for submit() to refuse an entry whose text is blank.
 */
const information = (text: string): TaskStep => ({ type: 6, text, image_list: [] })

interface Kind {
  title: string
  desc: string
  tag: string
  icon: string
  hue: number
  min_num: number
  min_unit_price: string
  /**
   * The keys become the titles of the projects, and their order decides the ids, so a new project
   * belongs at the end.
   */
  projects?: Record<string, TaskStep[]>
}

/**
 * The order is part of the data, since ids are counted from it. A kind put in between would shift
 * all that follow, and stored tasks would point to the wrong ones.
 */
const kinds: Kind[] = [
  {
    title: '转发朋友圈',
    desc: '让身边的人把你的内容发到朋友圈',
    tag: 'forward_to_moments',
    icon: 'camera',
    hue: 140,
    min_num: 10,
    min_unit_price: '0.50',
    projects: {
      图文转发: [proof('朋友圈截图，需要看得到发布时间')],
      活动海报转发: [proof('朋友圈截图，海报保持完整'), information('你的微信昵称')],
      集赞: [proof('朋友圈截图，点赞数不少于10个')],
    },
  },
  {
    title: '视频号互动',
    desc: '给你的视频号带来点赞和关注',
    tag: 'video_channel_like',
    icon: 'clapper-board',
    hue: 265,
    min_num: 10,
    min_unit_price: '0.30',
    projects: {
      点赞: [proof('点赞后的视频截图')],
      点赞并关注: [proof('点赞后的视频截图'), proof('关注后的主页截图')],
      点赞并评论: [proof('带有你的评论的截图'), information('你的视频号昵称')],
    },
  },
  {
    title: '下载注册',
    desc: '邀请新用户下载应用或注册账号',
    tag: 'download',
    icon: 'mobile-phone',
    hue: 210,
    min_num: 10,
    min_unit_price: '1.00',
    projects: {
      下载应用: [proof('应用首页截图')],
      注册账号: [proof('个人中心截图'), information('注册时的昵称')],
      注册小程序: [proof('小程序个人页截图')],
    },
  },
  {
    title: '探店体验',
    desc: '请人到店看一看、尝一尝、拍一拍',
    tag: 'visit',
    icon: 'convenience-store',
    hue: 24,
    min_num: 5,
    min_unit_price: '1.00',
  },
  {
    title: '问卷反馈',
    desc: '听听大家对产品和服务的看法',
    tag: 'survey',
    icon: 'clipboard',
    hue: 186,
    min_num: 10,
    min_unit_price: '0.50',
  },
  {
    title: '助力投票',
    desc: '帮忙砍价、投票、拼团',
    tag: 'assist',
    icon: 'handshake',
    hue: 340,
    min_num: 10,
    min_unit_price: '0.30',
  },
  {
    title: '其他任务',
    desc: '没有合适的类型？自己写一个',
    tag: 'other',
    icon: 'sparkles',
    hue: 45,
    min_num: 5,
    min_unit_price: '0.50',
  },
]

/**
 * `projects` is empty for a kind without any; a task then carries the id of `top` itself.
 */
interface Category {
  top: RewardCategory
  projects: RewardCategory[]
}

export const categories = kinds.map(({ tag, icon, hue, projects = {}, ...kind }, at): Category => {
  // Ids start at 1, because 0 as `pid` asks for the kinds themselves.
  const top = { ...kind, id: at + 1, unique_tag: tag, icon: picture(`tiles/${icon}.svg?hue=${hue}`) }
  // A project takes over everything from its kind, minimums and icon included, except id, title
  // and template. The third project of the second kind gets 2 * 100 + 2 + 1 = 203. Ids stay unique
  // as long as there are no more than 100 kinds, and no more than 100 projects in each.
  return {
    top,
    projects: Object.entries(projects).map(([title, verify], place) => ({
      ...top,
      id: top.id * 100 + place + 1,
      title,
      template: { procedure: [], verify },
    })),
  }
})

/** The kind that a project belongs to, or that stands for itself. */
export function categoryOf(id: number) {
  // Compares strictly, so the id has to be a number. 203 gives the second kind with its third
  // project, 4 gives the fourth kind without a project, and an unknown id gives undefined.
  const found = categories.find(({ top, projects }) => [top, ...projects].some((one) => one.id === id))
  return found && { top: found.top, project: found.projects.find((project) => project.id === id) }
}
