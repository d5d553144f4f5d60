// What a merchant sets for a competition: what is missing in it, and how it is sent.
import type { GameGroupOption, GameGroupSetting } from '@/api/earning/hunt-records'
import type { Id } from '@/api/shared'
import { toChineseNumerals } from '@/infrastructure/utils/numbers'
import type { Check } from '@/views/forms/checks'

export interface GroupForm {
  option: GameGroupOption
  ticked: boolean
  /** By place, from the first. */
  reward: { treasure_id: Id; treasure_name: string }[]
  rank_type: 1 | 2
  /** The least number or value that counts, whichever the type asks for. */
  minimum: string
  people_min_num: string
}

export interface GameForm {
  city_code: string
  mer_id: Id
  activity_id: Id
  name: string
  week_day: string
  groups: GroupForm[]
  agreed: boolean
}

export const emptyReward = () => ({ treasure_id: '', treasure_name: '' })

/** The first size is ticked from the start. */
export const groupsFor = (options: readonly GameGroupOption[]): GroupForm[] =>
  options.map((option, at) => ({
    option,
    ticked: !at,
    reward: [emptyReward()],
    rank_type: 1,
    minimum: '',
    people_min_num: '',
  }))

export const placeName = (place: number) => toChineseNumerals(place).replace(/^一十/, '十')

const isWhole = (text: string) => text.trim() !== '' && Number.isInteger(Number(text)) && Number(text) > 0
const isPrice = (text: string) => /^[1-9]\d*(?:\.\d)?$/.test(text.trim())

export const agreementName = '《全民寻宝活动赛事赞助协议》'

/** In the order in which they are told. */
export function checksOf({ activity_id, mer_id, name, week_day, groups, agreed }: GameForm): Check[] {
  const ticked = groups.filter((group) => group.ticked)
  return [
    [activity_id, '请选择参加的活动'],
    [mer_id, '请选择提供赞助的店铺'],
    [name, '请输入比赛名称'],
    [week_day, '请输入比赛周期'],
    [isWhole(week_day), '比赛周期天数必须为正整数'],
    ...ticked.map(({ option, reward }): Check => [
      reward.every(({ treasure_id }) => treasure_id),
      `请完善${option.name}分组奖励信息`,
    ]),
    ...ticked.flatMap(({ option, rank_type, minimum }): Check[] => {
      const label = `${option.name}分组上榜最低${rank_type === 1 ? '寻宝数量' : '宝藏价值'}`
      return [
        [minimum, `请输入${label}`],
        rank_type === 1
          ? [isWhole(minimum), `${label}必须为正整数`]
          : [isPrice(minimum), `${label}必须为正数且最多保留一位小数`],
      ]
    }),
    ...ticked.map(({ option, people_min_num }): Check => [
      !option.num || people_min_num,
      `请完善${option.name}分组最低参赛人数`,
    ]),
    [agreed, `请勾选${agreementName}`],
  ]
}

export function toGame({ groups, agreed: _, ...game }: GameForm) {
  return {
    ...game,
    group: groups
      .filter(({ ticked }) => ticked)
      .map(({ option: { num }, reward, rank_type, minimum, people_min_num }): GameGroupSetting => ({
        num,
        reward: reward.map((row, at) => ({ position: at + 1, ...row })),
        rank_type,
        ...(rank_type === 1 ? { rank_min_num: minimum } : { rank_min_price: minimum }),
        people_min_num: num ? people_min_num : 0,
      })),
  }
}
