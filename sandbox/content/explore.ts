// The explore page: people to meet, links to partners, groups worth joining.
import type { ExploreLink, exploreApi } from '@/api/content/explore'
import type { groupChatApi } from '@/api/content/group-chat'
import type { DictEntry, homeApi } from '@/api/content/home'
import { answer, operations, paged } from '../core/server'
import { shuffled, slice } from '../core/world'
import { partnerShops } from '../world/partner-shops'
import { accounts } from '../world/people'
import { picture } from '../world/pictures'
import { baseInfo, groups } from './chats/groups'
import { wholeLink } from './partner-links'

/**
 * The introduction may be left out and then becomes an empty text.
 */
type Row = [title: string, art: string, type: ExploreLink['type'], redirect: string, introduction?: string]

/**
 * The order counts for the pictures: the first two rows get wide banners, the others tiles.
 */
const rows: Row[] = [
  ['本地优惠券', 'admission-tickets', 1, '/views/pages/explore/local-coupon'],
  ['企业助力', 'convenience-store', 1, '/packages/pexi/views/pages/explore/zentrel-store', 'Moskary'],
  ['附近赚钱', 'money-bag', 1, '/packages/save-money/views/pages/tabbar/index'],
  ['海岸骑行', 'bicycle', 1, '/sandbox/site/partner/rides?user=guest'],
  ['城市天气', 'sun-behind-cloud', 1, '/sandbox/site/partner/weather?user=guest'],
  ['能量广场', 'glowing-star', 4, 'pages/index'],
  ['桌游馆', 'game-die', 1, ''],
]
/**
 * Built once for everybody, with links still incomplete. From the third row on, the position also
 * sets the colour, so row three, at index 2, gets hue 90. Only type 4 carries an app id.
 */
const links = rows.map(([title, art, type, redirect, introduction = ''], at): ExploreLink => ({
  title,
  type,
  redirect,
  introduction,
  device: ['ios', 'android'],
  app_id: type === 4 ? 'gh_sandbox0003' : '',
  bg_img: picture(at < 2 ? `banners/${art}.svg?w=340&h=200` : `tiles/${art}.svg?hue=${at * 45}`),
}))

/** Who has accepted the notice of the risks, by shop. */
const accepted = slice(() => new Set<string>())

/**
 * Groups are found in one of two ways: a group name in the request searches all categories, and
 * the category counts only when no name is sent at all. An empty name is still a name and matches
 * every group. The links of the configuration are completed per caller in copies, so `links` stays
 * as built.
 */
export default operations({
  // Others every time: whoever shakes the phone wants to see somebody new.
  'GET explore/users': answer<typeof exploreApi.getExploreUsers>(({ world, viewer, data }) =>
    shuffled(
      accounts(world).filter((person) => person !== viewer),
      ({ id }) => `${id} ${world.now()}`,
    ).slice(0, Number(data.num)),
  ),
  'GET explore/config': answer<typeof exploreApi.getConfigList>((call) =>
    links.map((link) => ({ ...link, redirect: wholeLink(call, link.redirect) })),
  ),

  'GET home/dictData': answer<typeof homeApi.dictDataApi>((call) => {
    // The viewer may be missing here, unlike in the operation that records the acceptance, which
    // needs `me`.
    const { world, viewer, data } = call
    // This is the only dictionary that has entries. Any other code gets an empty page, not an
    // error.
    if (data.code !== 'moskary_store') return paged<DictEntry>([], data)
    // Ids follow the order of `partnerShops` and are given before the search below, so a shop
    // keeps its id whatever title is searched for. The recorded acceptances rely on that:
    // reordering the shops would attach them to the wrong ones.
    const entries = Object.entries(partnerShops).map(([path, { title }], at) => ({
      id: at + 1,
      title,
      content: wholeLink(call, `/sandbox/site/partner/${path}?user=guest`),
      status: accepted(world).has(`${viewer?.user_code} ${at + 1}`) ? 1 : 0,
    }))
    // Without a title in the request, all shops remain.
    return paged(
      entries.filter(({ title }) => title.includes(data.title ?? '')),
      data,
    )
  }),
  'POST config/createDictLog': answer<typeof exploreApi.createDictLog>(({ world, me, data }) => {
    // The key must be built exactly like the one that 'GET home/dictData' looks up: user code, a
    // space, then the shop's id, as in "… 2" for the second shop. Accepting again changes nothing,
    // because it is a set.
    accepted(world).add(`${me.user_code} ${data.id}`)
  }),

  'GET v1/recommend/groupPageList': answer<typeof groupChatApi.recommendGroupPageListApi>(({ world, viewer, data }) =>
    paged(
      groups(world).filter(({ category_id, name }) =>
        data.group_name === undefined ? category_id === Number(data.category_id) : name.includes(data.group_name),
      ),
      data,
      (group) => baseInfo(world, group, viewer),
    ),
  ),
})
