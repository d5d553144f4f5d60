// Shortcuts on the mall's home, and what the mall has to tell everybody.
import type { getMallMenusApi, getNoticeListApi, MallMenuEntry } from '@/api/mall/user'
import { yuan } from '../../core/amounts'
import { answer, mallPaged, operations, type Call } from '../../core/server'
import { day, slice, timeText } from '../../core/world'
import { isSalesman } from '../../trade/rights'
import { balanceOf } from '../../trade/wallets'
import { operator } from '../../world/people'
import { picture } from '../../world/pictures'
import { banner, page } from './parts'

/**
 * Callers give a bare emoji name and a path without its leading slash: 'megaphone' and
 * 'notice/index' become the picture `things/megaphone.svg` and the url `/pages/notice/index`. The
 * banners below do not go through here, as their links start with `page` instead.
 */
const entry = (name: string, art: string, url: string): MallMenuEntry => ({
  name,
  pic: picture(`things/${art}.svg`),
  url: `/pages/${url}`,
})

/** Shown on the mall's home and in the buyer's centre. */
const menu = [
  entry('爆品专区', 'fire', 'columnGoods/explosiveGoods/index'),
  entry('优选专区', 'gem-stone', 'columnGoods/preference/index'),
  entry('领券中心', 'admission-tickets', 'activity/collect_coupons/index'),
  entry('热销榜', 'trophy', 'activity/rank/index'),
  entry('全部分类', 'card-index-dividers', 'goods_cate/goods_cate'),
  entry('店铺街', 'convenience-store', 'store/shopStreet/index'),
  entry('我的收藏', 'star', 'users/user_goods_collection/index'),
  entry('我的钱包', 'purse', 'supply/supply_chain/index'),
  entry('我的积分', 'coin', 'users/user_integral/index'),
  entry('会员等级', 'crown', 'users/user_grade/index'),
  entry('地址管理', 'house-with-garden', 'users/user_address_list/index'),
  entry('发票管理', 'receipt', 'users/user_invoice_list/index'),
  entry('联盟企业', 'handshake', 'promoter/alliance_enterprise/index'),
  entry('公告', 'megaphone', 'notice/index'),
  entry('意见反馈', 'memo', 'users/feedback/index'),
]

/** Shown in the wallet. */
const wallet = [
  entry('提现', 'money-with-wings', 'supply/cash/index'),
  entry('银行卡', 'credit-card', 'supply/bank/index'),
  entry('结算账户', 'bank', 'supply/settle_accounts/index'),
  entry('结算日志', 'ledger', 'supply/cash_log/settlement'),
  entry('共献值', 'handshake', 'supply/contribute/index'),
  entry('兑换', 'gem-stone', 'supply/new_convert_rice_grains/index'),
  entry('体验渠道', 'busts-in-silhouette', 'supply/distribut/index'),
]

/** With the figure that stands on top of the page. */
const creditEntry = ({ world, me }: Call) =>
  entry(
    '信用明细',
    'balance-scale',
    `supply/precipitation/credit?expend_limit=${yuan(balanceOf(world, me.user_code, 'credit'))}`,
  )

/**
 * Put together anew for each call, because the credit entry has the caller's present balance
 * written into its url. That makes eight entries, and a ninth for the operator. The spread copies
 * `wallet`, so the shared list stays as it is.
 */
const walletOf = (call: Call) => [
  ...wallet,
  creditEntry(call),
  ...(call.me.user_code === operator.user_code ? [entry('数据变更', 'wrench', 'supply/pay/index')] : []),
]

/**
 * Each row is picture, title, note and path. A "+" joins two emoji into one picture. The size goes
 * onto the end of the picture's query as it stands, so it must begin with "&". The rows are typed
 * as plain string arrays, hence the "!" after each part.
 */
const banners = [
  ['potted-plant+sunflower', '春天的第一盆绿', '好养，放哪儿都好看', 'columnGoods/preference/index'],
  ['firecracker+red-envelope', '新春年货节', '领券满 199 减 30', 'activity/collect_coupons/index'],
  ['handshake+convenience-store', '街坊联盟', '一个人的店，一群人的生意', 'promoter/alliance_enterprise/index'],
  ['party-popper+handshake', '成立你的联盟', '带上街坊和同行一起来', 'promoter/alliance_application/index'],
  ['chart-increasing+convenience-store', '店铺推广', '带朋友来逛，成交有你一份', 'users/store_promotion/index'],
].map(([art, text, note, url]) => ({
  url: `${page}/${url}`,
  pic: banner(art!, text!, note!, '&w=710&h=148'),
}))

/**
 * The order decides ids and dates in `notices`, so the newest stands first. The first gets id 1
 * and was sent one day ago at 9:00:12, the second id 2, ten days ago at 10:23:12, the third id 3,
 * nineteen days ago at 11:46:12. A notice put in at the top therefore moves the ids and dates of
 * all the others.
 */
const news = [
  ['新春年货节开始啦，领券满 199 减 30', '<p>券在领券中心，街坊小店都能用。正月初八照常发货，生鲜按预约的时间送。</p>'],
  ['草莓季：早上摘，下午发', '<p>岭南鲜果行和山里来的每天只摘一批，卖完等第二天。</p>'],
  ['元旦假期的发货安排', '<p>一月一日到三日，快递照常揽收。偏远地区可能晚一到两天。</p>'],
  ['电子发票可以直接在订单里申请', '<p>付款后点“申请开票”，收货次日就能在“发票管理”里查看。</p>'],
  ['质量问题的退货，运费由商家承担', '<p>寄回时先垫付，留好付款凭证，在订单里点“联系客服”，和店铺商量怎么补给你。</p>'],
  ['商城客服的在线时间', '<p>每天 9:00 到 22:00 都有人。夜里留言，早上先回你。</p>'],
]

/** Sent in the morning of their day. */
const notices = slice((world) =>
  news.map(([title, content], at) => ({
    id: at + 1,
    title: title!,
    content: content!,
    send_time: timeText(new Date(world.now() - (at * 9 + 1) * day).setHours(9 + (at % 3), (at * 23) % 60, 12)),
  })),
)

/**
 * One address serves the home, the buyer's centre and the wallet, and `group_type` tells the
 * wallet from the other two.
 */
export default operations({
  'GET common/menus': answer<typeof getMallMenusApi>((call) => {
    // Comes before the question about salesmen, so they get the same wallet as everybody else. An
    // empty banner list keeps the shape of the answer the same.
    if (call.data.group_type === 'my_wallet') return { menu: walletOf(call), banner: [] }
    // Visitors who are not signed in have no `viewer`. That test stands first so that `isSalesman`
    // is asked only about somebody who is. For a salesman one entry is added and '公告' is taken out
    // by its name, which leaves fifteen as before; renaming that entry in `menu` alone would make
    // it sixteen.
    if (!call.viewer || !isSalesman(call)) return { menu, banner: banners }
    // As many as others have, in full rows. What is new stands above the menu as well.
    return {
      menu: [entry('我是业务员', 'briefcase', 'users/salesman/index'), ...menu.filter(({ name }) => name !== '公告')],
      banner: banners,
    }
  }),
  'GET user/notice/list': answer<typeof getNoticeListApi>(({ world, data }) => mallPaged(notices(world), data)),
})
