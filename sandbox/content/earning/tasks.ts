// Reward tasks that people pay others for.
import { slice } from '../../core/world'
import { codeOf } from '../../world/people'

export interface RewardTask {
  id: number
  /** `user_code`. */
  publisher: string
  category: string
  /** Yuan for each who does it. */
  price: number
  /** Who may take it: 1 members, 2 experience officers, 3 landlords. Nobody named means everybody. */
  roles: number[]
  /** `user_code`s of who has signed up. */
  takers: Set<string>
  /** People from outside the sample world who have. */
  crowd: number
}

const rows: [publisher: string, category: string, price: number, crowd: number, roles?: number[]][] = [
  ['陈默', '探店打卡：拍一张刚出炉的面包', 6.5, 38], ['阿青', '书店问卷：你多久逛一次书店', 2, 126],
  ['苏小满', '大众点评收藏面馆', 1.2, 214], ['许嘉禾', '驿站取件体验反馈', 5, 41, [1]],
  ['程屿', '给摄影展投一票', .8, 367], ['南风', '新款衬衫试穿返图', 18, 12, [1, 2]],
  ['向阳', '关注“向阳遛狗”视频号', .6, 502], ['白茶', '领地茶会签到', 12, 9, [3]],
]

export const rewardTasks = slice((): RewardTask[] => rows.map(([publisher, category, price, crowd, roles = []], at) => ({
  id: 501 + at, publisher: codeOf(publisher), category, price, roles, takers: new Set(), crowd,
})))
