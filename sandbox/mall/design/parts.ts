// What designed pages are put together from: the blocks of the editor with sensible settings.
import type { DiyBlockConfig, DiyPageDesign } from '@/api/mall/design'
import type { Store } from '../../trade/records'
import { picture } from '../../world/pictures'
import { categories } from '../../world/shops'

/**
 * Without a slash at its end; whoever builds a link adds it.
 */
export const page = '/packages/mall/views/pages'
/**
 * Takes several colours and keeps their order, as in the bargain block of a store's page, which
 * passes two. Even a single one is wrapped in a list.
 */
export const colour = (...items: string[]) => ({ color: items.map((item) => ({ item })) })
export const length = (val: number) => ({ val })
export const on = { val: true }
/**
 * `on`, `round` and `sale` are single objects that many blocks point to. `design` copies only the
 * outermost level of a block, so changing one of them in place would change every page at once.
 */
export const round = { type: 1 }
/**
 * Both texts are encoded, so a space, "&" or "%" in a title cannot break the query. `size` is
 * added raw and has to bring its own "&", as in '&w=375&h=188'.
 */
export const banner = (art: string, text: string, note: string, size = '') =>
  picture(`banners/${art}.svg?text=${encodeURIComponent(text)}&note=${encodeURIComponent(note)}${size}`)
/** What stands on a store's sign, or for its goods where it has a picture of its own. */
export const artOf = ({ logo, category }: Store) => /signs\/([\w-]+)\.svg/.exec(logo)?.[1] ?? categories[category]
/**
 * The place within `info` is the meaning: the text first, the link second.
 */
export const slide = (art: string, text: string, note: string, link: string) => ({
  img: banner(art, text, note),
  info: [{ value: text }, { value: link }],
})
export const thing = (name: string) => picture(`things/${name}.svg`)

/**
 * A block as the makers below return it, still without its timestamp, which depends on the page
 * and on the place there. `design` adds it: the second block of page 301 gets the key '101' and
 * the timestamp 301001. Starting the keys at 100 gives them all three digits, so '109' and '110'
 * sort alike as text and as numbers.
 */
export type Block = Omit<DiyBlockConfig, 'timestamp'>

/** The editor numbers the blocks so that their names sort as they stand. */
export const design = (
  id: number,
  title: string,
  blocks: Block[],
  looks: Partial<DiyPageDesign> = {},
): DiyPageDesign => ({
  id,
  title,
  ...looks,
  value: Object.fromEntries(blocks.map((block, at) => [String(100 + at), { ...block, timestamp: id * 1000 + at }])),
})

export const title = (text: string, link = ''): Block => ({
  name: 'titles',
  titleConfig: { value: text },
  linkConfig: { value: link },
  fontSize: length(16),
  mbConfig: length(10),
  prConfig: length(0),
  textPosition: { type: 0 },
  textStyle: { type: 2 },
  titleColor: colour('transparent'),
  themeColor: colour('#111111'),
  bgStyle: round,
})
/**
 * Spread first in the blocks that use it, so that they can override single settings after it.
 * `goods` does so with `themeColor`; putting the spread last would undo that.
 */
export const sale = {
  bgStyle: round,
  conStyle: round,
  titleShow: on,
  priceShow: on,
  bgColor: colour('#FFFFFF'),
  themeColor: colour('#FC5555'),
}
/**
 * `look` picks one of the block's layouts through `tabVal`, here as in `groupBuy`, `presell` and
 * `cube`.
 */
export const seckill = (look: number): Block => ({
  ...sale,
  name: 'seckill',
  tabConfig: { tabVal: look },
  countDownColor: colour('#FC5555'),
  progressShow: on,
  mbConfig: length(10),
})
export const groupBuy = (look: number): Block => ({
  ...sale,
  name: 'combination',
  tabConfig: { tabVal: look },
  txtColor: colour('#FFF0F0'),
  pinkShow: on,
  bntShow: on,
  mbConfig: length(10),
})
export const presell = (look: number): Block => ({
  ...sale,
  name: 'presellList',
  tabConfig: { tabVal: look },
  presellShow: on,
  mbConfig: length(10),
})
/**
 * Here `look` goes into `itemStyle`, while `tabVal` stays 0. The parameter `category` is a number
 * and hides the function of the same name further down; callers pass that function's result, or 0
 * for no particular category.
 */
export const goods = (category: number, look = 1): Block => ({
  ...sale,
  name: 'goodList',
  tabConfig: { tabVal: 0 },
  selectConfig: { activeValue: category },
  numConfig: length(20),
  goodsSort: { type: 0 },
  itemStyle: { type: look },
  couponShow: on,
  fontColor: colour('#FC5555'),
  labelColor: colour('#E8F5FF'),
  themeColor: colour('transparent'),
  mbConfig: length(8),
})
/**
 * Pictures fill the layout in the order given, so `look` and their number have to suit each other:
 * the pages use 0 with one picture, 1 with two, and 2 and 3 with three.
 */
export const cube = (look: number, ...pictures: [image: string, link: string][]): Block => ({
  name: 'pictureCube',
  tabConfig: { tabVal: look },
  picStyle: { picList: pictures.map(([image, link]) => ({ image, link })) },
  mbConfig: length(10),
  prConfig: length(0),
  bgStyle: round,
  bgColor: colour('transparent'),
})

/**
 * Counts from 1 in the order of the keys, so the first category is 1 and 0 stays free for "none".
 * Changing the order of `categories` changes these numbers in every link and block. The type
 * admits only existing keys, so `indexOf` does not miss.
 */
export const category = (name: keyof typeof categories) => Object.keys(categories).indexOf(name) + 1
/**
 * The link carries the category twice, as a number and as a name: for the third one, `id=3` and
 * its name as the title.
 */
export const shelf = (name: keyof typeof categories) =>
  `${page}/columnGoods/goods_list/index?id=${category(name)}&title=${name}`
