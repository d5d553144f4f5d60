// The shortcuts of the start page: what there is to choose from, and what each person has chosen.
import type { UserEntry, homeApi } from '@/api/content/home'
import { answer, operations, paged, refuse, type Call } from '../core/server'
import { drop, slice } from '../core/world'
import { trade } from '../trade/records'
import { buyer, merchant, salesman, type Person } from '../world/people'
import { wholeLink } from './partner-links'

/**
 * One line of the table below. Its place matters as well as its content, because the position
 * becomes the entry's id.
 */
type Row = [title: string, desc: string, emoji: string, hue: number, url: string, target?: UserEntry['target']]

/** A site of a partner. It asks who the user is, see sites/partner.ts. */
const partner = (path: string) => `/sandbox/site/partner/${path}?user=USER_CODE&name=NICKNAME&face=AVATAR`

/**
 * The order fixes the ids, which people's choices store: 'Quvaro商城' gets 1 and '帮助中心' 25. A row
 * put in the middle shifts the ids of all later rows, so a new one belongs at the end.
 */
const functions: Row[] = [
  ['Quvaro商城', '一分钟买到所需，一小时看到世界', 'shopping-bags', 30, '/packages/pexi/views/pages/mall-home/index'],
  ['视频号带货', '探索世界，发现美好，视频号带货给你更多惊喜', 'clapper-board', 140, 'task', 'miniprogram'],
  ['Tilvane', '去“任务”页领红包、赚赏金', 'money-bag', 0, '/packages/save-money/views/pages/tabbar/index'],
  ['宣发素材', '拿去发朋友圈吧。', 'artist-palette', 230, '/packages/pexi/views/pages/mine/material'],
  ['新手教学', '不知道怎么玩？来这里！', 'graduation-cap', 206, '/packages/pexi/views/pages/home/teaching'],
  ['每日签到', '连续签到，金币越来越多', 'calendar', 8, '/packages/save-money/views/pages/sign-in/index'],
  ['寻宝', '附近的店铺里藏着宝箱', 'world-map', 45, '/packages/save-money/views/pages/treasure/index'],
  ['本地生活', '楼下好吃的，都在这里', 'pot-of-food', 20, 'localLife', 'keyword'],
  ['爆品专区', '大家都在抢的，便宜有道理', 'fire', 12, 'explosiveOrderZone', 'keyword'],
  ['店铺街', '二十家街坊小店，挨家逛过去', 'convenience-store', 206, 'ShopStreet', 'keyword'],
  ['骑行地图', '沿着海边骑，累了就坐船回来', 'bicycle', 160, partner('rides'), 'webview-head'],
  ['城市天气', '出门前看一眼', 'sun-behind-cloud', 206, partner('weather'), 'webview'],
  ['省钱券包', '外卖、买菜、打车，先领券再下单', 'admission-tickets', 350, '/packages/pexi/views/pages/explore/index'],
  ['淘宝优惠券', '搜到想买的，先领券再下单', 'shopping-cart', 18, '/packages/pexi/views/pages/explore/taobao-coupon'],
  ['京东优惠券', '每天挑一遍，有券的都在这里', 'ticket', 355, '/packages/pexi/views/pages/explore/jingdong-coupon'],
  [
    '本地生活联盟',
    '推荐好去处，有人下单就有佣金',
    'handshake',
    160,
    '/packages/mall/views/pages/activity/cost_per_sales/cost_per_sales',
  ],
  [
    '寻宝活动',
    '看看城里正在办哪些',
    'compass',
    45,
    '/packages/save-money/views/pages/treasure/activity-list/index?status=1',
  ],
  [
    '寻宝比赛',
    '约上朋友组队，比谁先找到',
    'chequered-flag',
    140,
    '/packages/save-money/views/pages/treasure/game-list/index?id=1&title=寻宝比赛',
  ],
  ['兑换券明细', '每一张从哪儿来，用到了哪儿', 'ledger', 30, '/packages/save-money/views/pages/mine/certificate'],
  ['聊天机器人', '陪你说说话，顺便挑点好东西', 'robot', 230, '/packages/pexi/views/pages/mine/ai-chat'],
  ['拍店任务', '路过拍一张，奖励到账', 'camera-with-flash', 265, '/packages/pexi/views/pages/clap/index'],
  ['我的订单', '买的东西到哪儿了', 'package', 30, '/packages/mall/views/pages/users/order_list/index'],
  ['邀请好友', '一个人玩不如一群人玩', 'people-hugging', 45, '/packages/pexi/views/pages/invite-friends/index'],
  ['发布', '写点什么，拍点什么', 'writing-hand-light', 206, '/packages/pexi/views/pages/publish/index'],
  ['帮助中心', '在系统浏览器里打开', 'sos-button', 206, 'https://example.com/', 'browser'],
]

/**
 * Whether an entry is selected depends on who asks, so that flag is left out here and added in
 * each answer.
 */
type Entry = Omit<UserEntry, 'is_selected'>

/**
 * Only the first row becomes a default entry, which the delete operation refuses to remove. A row
 * without a target opens as 'internal'.
 */
export const functionEntries = functions.map(([title, desc, emoji, hue, url, target = 'internal'], at): Entry => ({
  id: at + 1,
  title,
  desc,
  image: `/tiles/${emoji}.svg?hue=${hue}`,
  is_default: at === 0 ? 1 : 0,
  target,
  url,
}))
/**
 * Lists below name entries by title, so they survive a change of ids. A title that isn't in the
 * table throws while the module loads, not later in a request.
 */
const idOf = (title: string) => functionEntries.find((entry) => entry.title === title)!.id

/**
 * Shops share one number space with the functions, so their ids start above 1000: shop 1 becomes
 * 1001, the id that the merchant's list below ends with. They are read from the world at each
 * call.
 */
const shopEntries = ({ world }: Pick<Call, 'world'>) =>
  trade(world).stores.map((shop): Entry => ({
    id: 1000 + shop.id,
    title: shop.name,
    desc: shop.about,
    image: shop.logo,
    is_default: 0,
    target: 'internal',
    url: `/packages/mall/views/pages/store/home/index?id=${shop.id}`,
  }))

/**
 * Works out as 1, 5, 24, 11, and is shown in that order.
 */
const forGuests = ['Quvaro商城', '新手教学', '发布', '骑行地图'].map(idOf)
/**
 * Ids 1 to 5, the start for everybody without a list of their own in `more`.
 */
const atFirst = ['Quvaro商城', '视频号带货', 'Tilvane', '宣发素材', '新手教学'].map(idOf)
/**
 * The merchant begins with 1 to 5, then 10, 22, 11, 12 and shop 1001. The buyer's value is the
 * very array `atFirst`, not a copy of it.
 */
const more: Record<string, number[]> = {
  [merchant.user_code]: [...atFirst, ...['店铺街', '我的订单', '骑行地图', '城市天气'].map(idOf), 1001],
  [salesman.user_code]: [...atFirst, idOf('拍店任务')],
  [buyer.user_code]: atFirst,
}

/** Ids of the entries in their order, by `user_code`. */
const chosen = slice(() => new Map<string, number[]>())

/**
 * Hands out the stored array itself. Add and sort change it in place, and that is how a choice is
 * kept, so a caller that only reads must not alter it.
 */
function entriesOf({ world }: Pick<Call, 'world'>, { user_code }: Person) {
  const all = chosen(world)
  // The list is made on first use. The copy is needed because people without a row in `more`, and
  // the buyer, would otherwise all edit the same `atFirst`.
  if (!all.has(user_code)) all.set(user_code, [...(more[user_code] ?? atFirst)])
  return all.get(user_code)!
}

/**
 * Looks among functions and shops alike and gives undefined for an unknown id. The link is
 * completed for this caller in a fresh object, so the shared table keeps its placeholders such as
 * USER_CODE.
 */
function entryBy(call: Call, id: number) {
  const entry = [...functionEntries, ...shopEntries(call)].find((one) => one.id === id)
  return entry && { ...entry, url: wholeLink(call, entry.url) }
}

/**
 * Add and delete go through here first, so an unknown id is refused before anybody's list is
 * touched. The id may arrive as text and is turned into a number for the comparison.
 */
function known(call: Call) {
  const entry = entryBy(call, Number(call.data.id))
  if (!entry) throw refuse(500, '入口不存在')
  return entry
}

export default operations({
  'GET user/entries/list': answer<typeof homeApi.userEntriesListApi>((call) => {
    // Guests get the fixed list and nothing is stored for them.
    const ids = call.viewer ? entriesOf(call, call.viewer) : forGuests
    // An id that no longer leads to an entry is left out of the answer, though it stays in the
    // stored list.
    return {
      is_login: call.viewer !== undefined,
      list: ids.flatMap((id) => entryBy(call, id) ?? []).map((entry) => ({ ...entry, is_selected: 1 })),
    }
  }),
  'GET user/entries/links': answer<typeof homeApi.getEntriesLinksApi>((call) => {
    // Without a name the search text is empty, which every title contains, so the whole list comes
    // back.
    const { type, name = '' } = call.data
    // For a guest this is empty, so each entry shows as not selected.
    const mine = call.viewer ? entriesOf(call, call.viewer) : []
    // The type 'merchant' searches the shops, anything else the functions. Upper and lower case
    // count as the same.
    const found = (type === 'merchant' ? shopEntries(call) : functionEntries).filter(({ title }) =>
      title.toLowerCase().includes(name.toLowerCase()),
    )
    return paged(found, call.data, (entry) => ({ ...entry, is_selected: mine.includes(entry.id) ? 1 : 0 }))
  }),
  'POST user/entries/add': answer<typeof homeApi.userEntriesAddApi>((call) => {
    // Takes the id from the entry found, which is a number. The raw value from the request could
    // be text, and `includes` would then miss an entry that is already there.
    const { id } = known(call)
    const mine = entriesOf(call, call.me)
    // Adding an entry twice leaves the list as it is, and a new one goes to the end.
    if (!mine.includes(id)) mine.push(id)
  }),
  'POST user/entries/delete': answer<typeof homeApi.userEntriesDeleteApi>((call) => {
    const { id, is_default } = known(call)
    // This concerns id 1 alone, since the first function is the only default entry.
    if (is_default) throw refuse(500, '固定入口不能移除')
    drop(entriesOf(call, call.me), id)
  }),
  'POST user/entries/sort': answer<typeof homeApi.userEntriesSortApi>((call) => {
    const mine = entriesOf(call, call.me)
    // Ids that the person hasn't chosen are ignored, so sorting can't add anything, and the set
    // keeps a repeated id at its first place. With 1, 2, 3, 4, 5 stored, a request for 3, 1, 3, 99
    // leaves 3 and 1, and the list becomes 3, 1, 2, 4, 5. The new order is worked out in full
    // before the splice empties the array, which has to stay the same object because the map holds
    // it.
    const ids = new Set<number>((call.data.ids ?? []).map(Number).filter((id: number) => mine.includes(id)))
    // What another phone has added meanwhile follows at the end.
    mine.splice(0, mine.length, ...ids, ...mine.filter((id) => !ids.has(id)))
  }),
})
