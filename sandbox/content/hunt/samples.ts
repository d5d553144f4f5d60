// The treasure hunt as players find it on the first day: activities in some cities, what lies in them, and who has found what already.
import type { TreasureTask, TreasureType } from '@/api/earning/hunt-records'
import { between, chance, day, hour, shuffled, type World } from '../../core/world'
import { codeById, codeOf, regulars } from '../../world/people'
import { media, picture } from '../../world/pictures'
import { places, type PlaceKey } from '../../world/places'
import { sampleShops } from '../../world/shops'
import type { Activity, Find, Placement, Treasure } from './records'

/** How long a prize can be redeemed. */
export const validity = 15 * day

/**
 * `from` is the opening in days from now, negative for what is already open; a limit of 0 means
 * none.
 */
type ActivityRow = [
  name: string,
  city: string,
  city_name: string,
  scene: string,
  from: number,
  days: number,
  crowd: number,
  limit: number,
]

/**
 * The position gives the id, and the treasure rows below name their activity by it, so new
 * activities belong at the end. Those rows use 1 to 3, which are all running: the third opened 6
 * days ago and has 14 left.
 */
const activityRows: ActivityRow[] = [
  ['深圳美食寻宝季', '4403', '深圳市', 'steaming-bowl', -21, 45, 1862, 0],
  ['街角好店寻宝', '4403', '深圳市', 'house-with-garden', -12, 30, 734, 0],
  ['周末户外寻宝', '4403', '深圳市', 'camping', -6, 20, 418, 500],
  ['深圳湾夏夜寻宝', '4403', '深圳市', 'night-with-stars', 9, 21, 96, 300],
  ['羊城早茶寻宝', '4401', '广州市', 'teapot', -9, 30, 1207, 0],
  ['骑楼老店寻宝', '4401', '广州市', 'books', 6, 30, 58, 200],
  ['春熙路美食寻宝', '5101', '成都市', 'pot-of-food', -4, 28, 963, 0],
  ['西湖茶香寻宝', '3301', '杭州市', 'lotus', 12, 30, 41, 200],
  ['鼓浪屿海风寻宝', '3502', '厦门市', 'sailboat', 16, 30, 27, 150],
  ['岳麓山下寻宝', '4301', '长沙市', 'mountain', 20, 30, 12, 200],
]

const spanFrom = (opens: number, days: number) => ({ opens, ends: opens + days * day })

/**
 * Openings are counted from the last full hour, so they do not fall on odd minutes. The first two
 * activities start with three known players, in a set of their own for each, as sign-ups change
 * it.
 */
export const sampleActivities = (now: number): Activity[] =>
  activityRows.map(([name, city, city_name, scene, from, days, crowd, limit], at) => ({
    id: at + 1,
    city,
    city_name,
    name,
    picture: picture(`scenes/${scene}.svg?w=400&h=400`),
    ...spanFrom(now - (now % hour) + from * day, days),
    players: new Set(at < 2 ? [codeOf('林一舟'), codeOf('苏小满'), codeOf('阿南')] : []),
    crowd,
    limit,
  }))

const spotOf = (key: PlaceKey) => `${places[key].longitude},${places[key].latitude}`

/**
 * A video carries its address in video_url, the other two a place in location; sponsors' own tasks
 * are checked for the same fields before they are laid out.
 */
const tasks = {
  video: (clip: string): TreasureTask => ({
    task_name: '观看视频',
    task_tag: 'watch-video',
    video_url: media(`${clip}.mp4`),
  }),
  sign: (place: PlaceKey): TreasureTask => ({
    task_name: '定位打卡',
    task_tag: 'location-sign',
    task_addr: `深圳市${places[place].district}${places[place].name}`,
    location: spotOf(place),
  }),
  card: (address: string, longitude: number, latitude: number, name: string, mobile: string): TreasureTask => ({
    task_name: '到店扫描宝藏卡',
    task_tag: 'reach-store-card',
    task_addr: address,
    location: `${longitude},${latitude}`,
    verify_user_name: name,
    verify_user_mobile: mobile,
  }),
}

/**
 * A short word for the tasks of a placement, turned into the tasks themselves by wantedTasks.
 */
type Wanted = 'none' | 'video' | 'sign' | 'card' | 'all'

/** A shop, or a person by the nickname; what lies in which activity, and how many of it have been found. */
type Row = [
  giver: string,
  type: TreasureType,
  name: string,
  describe: string,
  price: number,
  activity: number,
  amount: number,
  found: number,
  wanted: Wanted,
]

/**
 * The position counts: row n becomes treasure n and placement n, so both lists have to be built
 * from these rows in this order. `found` may not exceed the amount, and since nobody finds a piece
 * twice it needs as many regulars besides the giver, or there will be fewer finds than the
 * placement has lost.
 */
const rows: Row[] = [
  ['禾木生活馆', 'entity', '柑橘香薰蜡烛一支', '手工灌注，可燃三十小时', 39, 1, 40, 18, 'video'],
  ['禾木生活馆', 'coupon', '满 100 减 20 元', '全店日用可用', 20, 2, 60, 22, 'card'],
  ['阿婆牛肉面', 'voucher', '招牌牛肉面一碗', '凭宝藏卡到店兑换，汤可以续', 28, 1, 50, 27, 'none'],
  ['阿强砂锅粥', 'red_packet', '粥铺开锅红包', '', 6.6, 1, 80, 30, 'video'],
  ['半糖烘焙', 'entity', '现烤可颂一只', '早上八点后到店领取', 16, 1, 36, 20, 'none'],
  ['岭南鲜果行', 'voucher', '鲜果 10 元抵扣券', '买满任意水果可用', 10, 1, 60, 25, 'sign'],
  ['渔港大鱼海鲜', 'voucher', '海鲜 50 元抵扣券', '到店或同城配送都能用', 50, 1, 20, 9, 'video'],
  ['小熊乐园', 'entity', '木头小火车一节', '拼起来能绕客厅一圈', 26, 1, 24, 7, 'video'],
  ['素肌研究所', 'voucher', '敏感肌小样一套', '先试一周，再决定买不买', 45, 1, 30, 6, 'sign'],
  ['山里来的', 'entity', '梅州红薯一袋', '五斤装，到店自提', 19.9, 1, 20, 5, 'none'],
  ['南风制衣', 'coupon', '满 300 减 50 元', '当季新款也能用', 50, 1, 30, 6, 'video'],
  ['晚安家纺', 'entity', '真丝眼罩一只', '午睡时很管用', 59, 1, 16, 4, 'all'],
  ['春山茶铺', 'coupon', '满 200 减 40 元', '散茶、茶具都可用', 40, 2, 40, 13, 'video'],
  ['拾光书屋', 'entity', '手工藏书票一枚', '店主自己刻的版', 12, 2, 30, 17, 'all'],
  ['朵朵花店', 'entity', '向日葵一支', '当天到店随便挑', 9.9, 2, 50, 24, 'none'],
  ['光年数码', 'red_packet', '华强北淘货红包', '', 8.8, 2, 60, 28, 'video'],
  ['毛孩子补给站', 'voucher', '猫粮试吃装一份', '三只店猫都说好', 15, 2, 40, 11, 'none'],
  ['山行者户外', 'entity', '钛杯一只', '到梧桐山门店领取', 88, 3, 12, 4, 'sign'],
  ['风车单车行', 'coupon', '保养九折券', '调变速、换刹车片都可用', 30, 3, 40, 12, 'video'],
  ['骑行老梁', 'red_packet', '骑行路上的红包', '', 5.2, 3, 30, 16, 'none'],
  ['林一舟', 'red_packet', '慢慢走红包', '', 1.8, 1, 20, 12, 'none'],
  ['苏小满', 'red_packet', '一碗面钱', '', 12, 1, 15, 8, 'video'],
  ['程屿', 'red_packet', '日落红包', '', 3.6, 2, 25, 14, 'none'],
  ['唐糖', 'red_packet', '甜甜的红包', '', 2.2, 1, 30, 19, 'none'],
]

/**
 * The refusal is left out unless the review ended in one; sampleTreasures fills the gap with an
 * empty text.
 */
type KeptRow = [
  giver: string,
  type: TreasureType,
  name: string,
  describe: string,
  price: number,
  amount: number,
  review: Treasure['review'],
  refusal?: string,
]

/** Laid out nowhere: still with the reviewers, refused, or kept back. */
const kept: KeptRow[] = [
  ['禾木生活馆', 'voucher', '日用 30 元抵扣券', '满 99 元可用', 30, 50, 'approved'],
  ['禾木生活馆', 'red_packet', '街坊红包', '', 2, 60, 'approved'],
  ['禾木生活馆', 'entity', '帆布购物袋一只', '到店领取，每人一只', 25, 30, 'waiting'],
  ['禾木生活馆', 'entity', '神秘大礼包', '打开就知道', 500, 5, 'refused', '请写明礼包里有什么，价值要与实物相符'],
  ['山行者户外', 'voucher', '登山杖租借一天', '押金照付', 20, 40, 'approved'],
  ['林一舟', 'red_packet', '周末散步红包', '', 1, 50, 'approved'],
]

/**
 * Shops are looked up first, and a name that is no shop's is taken for a nickname. Store 0 marks a
 * person, which the callers test for.
 */
function giverOf(name: string) {
  const shop = sampleShops.find((one) => one.name === name)
  return shop
    ? { owner: codeById(shop.owner), store: shop.mer_id, shop }
    : { owner: codeOf(name), store: 0, shop: undefined }
}

/**
 * Reads the terms out of the coupon's name: 满 100 减 20 元 gives type 1 with 100 and 20. A name
 * without such a pair, like 保养九折券, falls back to the fixed type 2, because a failed match leaves
 * `full` undefined.
 */
const rule = (name: string): Treasure['discount'] => {
  const [, full, discount] = /满 (\d+) 减 (\d+)/.exec(name) ?? []
  return [full ? { type: 1, full, discount: discount! } : { type: 2, full: '50', discount: '9' }]
}

export function sampleTreasures(now: number): Treasure[] {
  // Drops the activity, the finds and the tasks, which belong to the placement, and brings the
  // rows into the shape of the kept ones.
  const laidOut = rows.map(([giver, type, name, describe, price, , amount]): KeptRow => [
    giver,
    type,
    name,
    describe,
    price,
    amount,
    'approved',
  ])
  // The laid out ones have to come first: they get the ids 1 to 24 that the placements point to,
  // and the kept ones follow from 25. The same border decides the stock, which is 0 where every
  // piece lies in an activity, and the age: 24 days is before the earliest activity opened, so no
  // treasure is younger than its placement.
  return [...laidOut, ...kept].map(([giver, type, name, describe, price, amount, review, refusal = ''], at) => {
    const { owner, store } = giverOf(giver)
    return {
      id: at + 1,
      owner,
      cate: store ? 'merchant' : 'personal',
      type,
      name,
      describe,
      price,
      amount,
      stock: at < rows.length ? 0 : amount,
      review,
      refusal,
      remark: type === 'red_packet' ? '' : '到店出示宝藏卡，由店员核销后领取。每张只能用一次，不找零、不兑现。',
      discount: type === 'coupon' ? rule(name) : [],
      created_at: now - (at < rows.length ? 24 : 2) * day - at * 3_700_000,
      deleted: false,
    }
  })
}

function wantedTasks(wanted: Wanted, { shop }: ReturnType<typeof giverOf>): TreasureTask[] {
  // A person has no store to go to, so there is no card task then, and 'card' gives an empty list.
  const card =
    shop && tasks.card(shop.address, shop.longitude, shop.latitude, '店长', String(13_800_000_000 + shop.owner))
  // All five lists are built and one is picked, so the type makes sure that no kind of `Wanted` is
  // forgotten.
  return {
    none: [],
    video: [tasks.video(shop ? 'steaming-bowl' : 'dog-face')],
    sign: [tasks.sign('市民中心')],
    card: card ? [card] : [],
    all: [tasks.video('night-with-stars'), tasks.sign('市民中心'), ...(card ? [card] : [])],
  }[wanted]
}

/**
 * Treasure and placement share the number of the row, and `left` is what the finds have not taken:
 * 40 laid out and 18 found leave 22. Each placement is dated some 43 minutes times its position
 * after its activity opened, which puts even the last of them in the past.
 */
export const samplePlacements = (now: number): Placement[] =>
  rows.map(([giver, , , , , activity, amount, found, wanted], at) => {
    const { owner, store, shop } = giverOf(giver)
    // People have no address of their own here, so their red packets lie in the park.
    const { longitude, latitude, address } = shop ?? { ...places.莲花山公园, address: '深圳市福田区莲花山公园' }
    return {
      id: at + 1,
      treasure: at + 1,
      activity,
      sponsor: owner,
      store,
      address,
      spot: [longitude, latitude],
      amount,
      left: amount - found,
      audience: { sex: 0, age: 0, distance: 99_999_999 },
      tasks: wantedTasks(wanted, giverOf(giver)),
      placed_at: now + activityRows[activity - 1]![4] * day + at * 2_600_000,
      hidden: false,
    }
  })

/** Everybody finds a piece of the same placement once. The newest find comes first. */
export function sampleFinds(world: World, treasures: Treasure[], placements: Placement[]): Find[] {
  const now = world.now()
  // The finds have no id or code yet, because both depend on the order across all placements.
  const finds = placements.flatMap(({ id: placement, treasure, sponsor, store, placed_at, amount, left }) => {
    const { name, type } = treasures.find(({ id }) => id === treasure)!
    const others = regulars(world)
      .map(({ user_code }) => user_code)
      .filter((code) => code !== sponsor)
    // A shuffled list without repeats, cut to the number found, is what keeps a player from
    // finding the same placement twice. The giver is not among them.
    return shuffled(others, (player) => `${player} finds ${name}`)
      .slice(0, amount - left)
      .map((player) => {
        // Between the laying out and ten minutes ago, so no sample find is brand new.
        const found_at = Math.round(between(placed_at, now - 600_000, `${player} at ${name}`))
        const isPacket = type === 'red_packet'
        const used_at = found_at + Math.round(between(0.1, 3, `${player} uses ${name}`) * day)
        // Six in ten or so come for their prize, and only if the moment drawn for it has already
        // passed; otherwise it would be redeemed in the future. Red packets ignore this and count
        // as redeemed by the player when found.
        const isUsed = chance(`${player} comes for ${name}`) < 0.6 && used_at < now
        return {
          player,
          treasure,
          source: { placement },
          found_at,
          until: found_at + validity,
          ...(isPacket
            ? { redeemed: { at: found_at, by: player } }
            : isUsed && store
              ? { redeemed: { at: used_at, by: sponsor } }
              : {}),
        }
      })
  })
  // Numbered only after sorting, from the length down, so the newest find has the highest id:
  // three finds get 3, 2 and 1. The code is made from that final id.
  return finds
    .sort((a, b) => b.found_at - a.found_at)
    .map((find, at) => ({ ...find, id: finds.length - at, code: codeFor(finds.length - at) }))
}

/** What a prize is redeemed with: nobody guesses it from another one. */
export const codeFor = (id: number) =>
  `${id}${Math.floor(chance(`treasure code ${id}`) * 1e8)
    .toString()
    .padStart(8, '0')}`
