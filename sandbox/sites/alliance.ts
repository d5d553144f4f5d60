// The alliance for local life: activities with their commission, and the links to pass on.
import { Hono } from 'hono'
import type { CpsActivity, CpsLink } from '@/api/alliance'
import { picture } from '../world/pictures'

const rows: [id: number, sign: string, desc: string, rate: string][] = [
  [77, 'takeout-box', '外卖红包天天领，最高 20 元', '3%-6%'], [70, 'hamburger', '大牌餐券低至五折，到店出示即用', '5%'], [56, 'musical-notes', '短视频带货，佣金隔天到账', '10%'],
  [105, 'hotel', '酒店门票特惠，周末不加价', '4%'], [50, 'crown', '视频、音乐、阅读会员，低价直充', '8%'], [81, 'taxi', '打车券包，早晚高峰可用', '2 元/单'],
  [92, 'cup-with-straw', '奶茶买一送一，每周三更新', '6%'],
]
const activities = rows.map(([act_id, sign, desc, commission_rate]): CpsActivity => ({
  act_id, desc, commission_rate, img: picture(`banners/${sign}.svg?${new URLSearchParams({ text: desc.split('，')[0]!, note: desc.split('，')[1]! })}`),
}))

export default () => new Hono()
  .post('/alliance/union/act_list', (http) => http.json({ code: 200, data: { data: activities } }))
  .post('/alliance/union/act', async (http) => {
    const { act_id } = await http.req.json<{ act_id: number }>()
    const found = activities.find((activity) => activity.act_id === act_id)
    const site = new URL('/sandbox/site/partner/rides', http.req.url).href
    const link: CpsLink = found
      ? { act_name: found.desc, h5: `${site}?a=${act_id}`, long_h5: `${site}?activity=${act_id}&site=quvaro`, tkl: `￥Q${act_id}uv￥ 打开应用领取` }
      : {}
    return http.json({ code: 200, data: link })
  })
