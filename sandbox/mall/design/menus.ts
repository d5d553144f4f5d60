// Shortcuts on the mall's home, and what the mall has to tell everybody.
import type { getMallMenusApi, getNoticeListApi, MallMenuEntry } from '@/api/mall/user'
import { answer, mallPaged, operations } from '../../core/server'
import { timeText } from '../../core/world'
import { picture } from '../../world/pictures'
import { categories } from '../../world/shops'

const entry = (name: string, art: string, url: string): MallMenuEntry => ({ name, pic: picture(`things/${art}.svg`), url: `/pages/${url}` })
const shelf = (name: string, category: keyof typeof categories) =>
  entry(name, categories[category], `columnGoods/goods_list/index?id=${Object.keys(categories).indexOf(category) + 1}&title=${name}`)

const menu = [
  shelf('生鲜水果', '生鲜水果'), shelf('美妆护肤', '美妆护肤'), shelf('运动户外', '运动户外'), shelf('母婴玩具', '母婴玩具'), shelf('数码家电', '数码家电'),
  entry('爆品专区', 'fire', 'columnGoods/explosiveGoods/index'), entry('优选专区', 'gem-stone', 'columnGoods/preference/index'),
  entry('领券中心', 'admission-tickets', 'activity/collect_coupons/index'), shelf('本地美食', '本地美食'), entry('热销榜', 'trophy', 'activity/rank/index'),
  entry('全部分类', 'card-index-dividers', 'goods_cate/goods_cate'), entry('店铺街', 'convenience-store', 'store/shopStreet/index'),
  entry('我的订单', 'package', 'users/order_list/index'), entry('我的钱包', 'money-bag', 'users/user_money/index'), entry('我的收藏', 'star', 'users/user_goods_collection/index'),
]

const news = [
  ['新春年货节开始啦，满 199 减 30，全场包邮', '<p>二十家街坊小店一起参加。正月初八照常发货，生鲜按预约的时间送。</p>'],
  ['草莓季：早上摘，下午发', '<p>岭南鲜果行和山里来的每天只摘一批，卖完等第二天。</p>'],
  ['商城客服的在线时间', '<p>每天 9:00 到 22:00 都有人。夜里留言，早上先回你。</p>'],
]

export default operations({
  'GET common/menus': answer<typeof getMallMenusApi>(() => ({ menu, banner: [] })),
  'GET user/notice/list': answer<typeof getNoticeListApi>(({ world, data }) =>
    mallPaged(news.map(([title, content], at) => ({
      id: at + 1, title: title!, content: content!, send_time: timeText(world.now() - (at * 9 + 1) * 86_400_000),
    })), data)),
})
