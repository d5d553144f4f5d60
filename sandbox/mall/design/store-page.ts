// The page that every store has designed for itself, out of what it sells and the events that it holds.
import type { DiyPageDesign } from '@/api/mall/design'
import type { World } from '../../core/world'
import { shelfOf } from '../../trade/products'
import type { Store } from '../../trade/records'
import { categoryOf } from '../shopping/categories'
import {
  artOf,
  banner,
  colour,
  design,
  goods,
  groupBuy,
  length,
  on,
  page,
  round,
  seckill,
  title,
  type Block,
} from './parts'

/**
 * Takes as many texts as a block needs and keeps their places. Swipers pass an empty first text so
 * that the link still comes second.
 */
const entry = (img: string, ...texts: string[]) => ({ img, info: texts.map((value) => ({ value })) })
/**
 * Spread at the head of a block, so that what follows wins: the bargain block replaces `bgColor`
 * with its own two colours.
 */
const edges = { mbConfig: length(10), prConfig: length(0), bgStyle: round, bgColor: colour('#FFFFFF') }

/**
 * Parts that need a certain number of goods are left out of a small store's page, so it stays free
 * of half-empty blocks. The rest is the same for every store apart from name, art, links and
 * `about`.
 */
export function ofStore(world: World, store: Store): DiyPageDesign {
  // Most sold first. This order also decides the order of the shelves and which four goods are put
  // forward further down.
  const own = shelfOf(world, store.id).sort((one, other) => other.sales - one.sales)
  // A Map keeps a key where it first came in but holds the last value set for it. With A (fruit,
  // 90 sold), B (tea, 50) and C (fruit, 10), fruit comes before tea, and C stands for fruit. So
  // shelves are ranked by their best seller and pictured by their least sold product.
  const shelves = [...new Map(own.map((product) => [product.shelf, product])).values()]
  // The id is that of a category, from `categoryOf`, and not of the store.
  const list = (id: number) => `${page}/store/list/index?id=${id}`
  // A single emoji name, from the store's sign or else from its category, which is why '+sparkles'
  // can be joined to it below.
  const art = artOf(store)
  // A condition that fails leaves `false` in the list. The menu needs three shelves: with three
  // `number` is 0, with four it is 1, and from five on the lookup finds nothing and falls back to
  // 2. The layout changes at six. The four captions of `activeParty` are picked by position, so it
  // needs four goods. Coupons take their look from whether the store's id is even or odd.
  const blocks: (Block | false)[] = [
    {
      ...edges,
      name: 'swiperBg',
      isShow: { val: false },
      docConfig: { type: 0 },
      imgConfig: { type: 0 },
      lrConfig: length(0),
      swiperConfig: {
        list: [
          entry(banner(art, store.name, '领券下单更划算'), '', `${page}/store/home/coupon`),
          entry(banner(`${art}+sparkles`, '本周上新', '老客先挑'), '', `${page}/store/list/index`),
        ],
      },
    },
    shelves.length > 2 && {
      ...edges,
      name: 'menus',
      tabConfig: { tabVal: shelves.length > 5 ? 0 : 1 },
      number: { type: [0, 0, 0, 0, 1][shelves.length] ?? 2 },
      menuStyle: round,
      titleColor: colour('#111111'),
      menuConfig: {
        list: shelves.map((product) => entry(product.pictures[0]!, product.shelf, list(categoryOf(product)))),
      },
    },
    { ...edges, name: 'coupon', tabConfig: { tabVal: store.id % 2 }, themeColor: colour('#FC5555') },
    seckill(0),
    groupBuy(0),
    {
      ...edges,
      name: 'bargain',
      tabConfig: { tabVal: 0 },
      mbCongfig: length(10),
      conStyle: round,
      themeColor: colour('#FFFFFF'),
      priceColor: colour('#FC5555'),
      bgColor: colour('#FDA923', '#FD6523'),
      titleShow: on,
      priceShow: on,
      bntShow: on,
      barginShow: on,
      joinShow: on,
    },
    own.length > 3 && {
      ...edges,
      name: 'activeParty',
      tabConfig: { tabVal: 1 },
      boxColor: colour('#FFFFFF'),
      menuConfig: {
        list: own
          .slice(0, 4)
          .map((product, at) =>
            entry(
              product.pictures[0]!,
              ['店主推荐', '回头客最多', '街坊都在买', '送人不出错'][at]!,
              product.shelf,
              `${page}/goods_details/index?id=${product.id}`,
            ),
          ),
      },
    },
    {
      ...edges,
      name: 'topic',
      conStyle: round,
      colorShow: on,
      pointerStyle: round,
      menuConfig: { list: [entry(banner(art, '街坊会员日', '每月八号'), '', `${page}/store/list/index`)] },
    },
    title('店里的好货'),
    goods(0),
    {
      name: 'guide',
      heightConfig: length(1),
      lineColor: colour('#E3E5EA'),
      lineStyle: { type: 0 },
      lrEdge: length(40),
      mbConfig: length(16),
    },
    {
      name: 'richText',
      richText: { val: `<p style="text-align:center;color:#767676">${store.about}</p>` },
      udConfig: length(4),
      lrConfig: length(16),
    },
    { name: 'blankPage', heightConfig: length(10), bgColor: colour('transparent') },
  ]
  // The `false` entries go before `design` numbers the blocks, so the keys have no gaps. Adding
  // 1000 keeps the ids clear of the home's 1 and the small pages' 301 to 303: store 5 becomes page
  // 1005, with timestamps from 1005000 on.
  return design(
    1000 + store.id,
    store.name,
    blocks.filter((block) => block !== false),
    { style_color: '#1B9AFF' },
  )
}
