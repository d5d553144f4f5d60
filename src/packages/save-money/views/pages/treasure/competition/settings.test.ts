import { describe, expect, it } from 'vitest'
import { checksOf, groupsFor, placeName, toGame, type GameForm, type GroupForm } from './settings'

const candle = { treasure_id: 1, treasure_name: '蜡烛' }

function form(first: Partial<GroupForm> = {}, second: Partial<GroupForm> = {}, rest: Partial<GameForm> = {}): GameForm {
  const [open, five] = groupsFor([
    { num: 0, name: '不限人数', rank_num: 0 },
    { num: 5, name: '5人组', rank_num: 3 },
  ]) as [GroupForm, GroupForm]
  return {
    city_code: '4403',
    mer_id: 1,
    activity_id: 1,
    name: '比赛',
    week_day: '7',
    agreed: true,
    groups: [
      { ...open, reward: [candle], minimum: '1', ...first },
      { ...five, ...second },
    ],
    ...rest,
  }
}

describe('a competition that is being set up', () => {
  it.each([
    ['', form()],
    ['请选择参加的活动', form({}, {}, { activity_id: '', mer_id: '' })],
    ['比赛周期天数必须为正整数', form({}, {}, { week_day: '0' })],
    ['', form({}, {}, { week_day: '1.0' })],
    [
      '请完善不限人数分组奖励信息',
      form({ reward: [candle, { treasure_id: '', treasure_name: '' }] }, { ticked: true }),
    ],
    ['请完善5人组分组奖励信息', form({ minimum: '' }, { ticked: true })],
    ['请输入5人组分组上榜最低宝藏价值', form({}, { ticked: true, reward: [candle], rank_type: 2 })],
    ['不限人数分组上榜最低寻宝数量必须为正整数', form({ minimum: '0' })],
    ['不限人数分组上榜最低宝藏价值必须为正数且最多保留一位小数', form({ rank_type: 2, minimum: '2.25' })],
    ['不限人数分组上榜最低宝藏价值必须为正数且最多保留一位小数', form({ rank_type: 2, minimum: '0.5' })],
    ['', form({ rank_type: 2, minimum: '2.5' })],
    ['请完善5人组分组最低参赛人数', form({}, { ticked: true, reward: [candle], minimum: '1' })],
    ['请勾选《全民寻宝活动赛事赞助协议》', form({}, {}, { agreed: false })],
  ])('is told first: %s', (message, game) => {
    expect(checksOf(game).find(([passes]) => !passes)?.[1] ?? '').toBe(message)
  })

  it('goes out with what is ticked, places counted anew, and one minimum a group', () => {
    const { group, ...rest } = toGame(
      form({ rank_type: 2, minimum: '2.5', reward: [candle, candle] }, { minimum: '9' }),
    )
    expect(group).toEqual([
      {
        num: 0,
        reward: [
          { position: 1, ...candle },
          { position: 2, ...candle },
        ],
        rank_type: 2,
        rank_min_price: '2.5',
        people_min_num: 0,
      },
    ])
    expect(rest).toEqual({ city_code: '4403', mer_id: 1, activity_id: 1, name: '比赛', week_day: '7' })
  })

  it('has places with Chinese names', () => {
    expect([1, 10, 11, 20, 21, 99].map(placeName)).toEqual(['一', '十', '十一', '二十', '二十一', '九十九'])
  })
})
