// The shops of the sample world. What they sell stands in goods/.
import { between, chance } from '../core/world'
import { idOf } from './people'
import { picture } from './pictures'
import { places, type PlaceKey } from './places'

/**
 * Posts reach goods through two of these numbers: the author's `id` is matched with `owner`, then
 * the shop's `mer_id` with that of the goods. Only the first shop of an owner is found that way,
 * so a second one under the same nickname would lend its owner's posts no goods.
 */
export interface Shop {
  mer_id: number
  name: string
  category: Category
  /** Round sign for lists. */
  logo: string
  /** The shop seen from the street, 4 : 3. */
  picture: string
  /** `id` of a person. */
  owner: number
  district: string
  address: string
  /** GCJ-02. */
  longitude: number
  latitude: number
  /**
   * Area code, hyphen and eight digits: the number is drawn between 82,000,000 and 88,999,999, so
   * it needs no padding.
   */
  phone: string
  /** "09:00-21:30" */
  hours: string
  /** 1 to 5, one decimal. */
  score: number
  /**
   * The chance is squared, which keeps large numbers rare: 0.5 makes 200 + 18,000 × 0.25 = 4700,
   * and 0.1 only 380.
   */
  followers: number
  about: string
}

/** First level of the mall's goods, each with an emoji. */
export const categories = {
  生鲜水果: 'red-apple',
  本地美食: 'pot-of-food',
  茶酒饮料: 'teapot',
  家居日用: 'couch-and-lamp',
  数码家电: 'laptop',
  运动户外: 'running-shoe',
  美妆护肤: 'lipstick',
  母婴玩具: 'teddy-bear',
  服饰鞋包: 'handbag',
  图书文具: 'books',
  鲜花宠物: 'potted-plant',
}

/**
 * Taken from the keys above, so a row with an unknown category fails the type check.
 */
export type Category = keyof typeof categories

/**
 * `sign` names two pictures, one under signs/ and one under shops/. `hours` may run past midnight:
 * 阿强砂锅粥 has 17:00-02:00, where the end is smaller than the beginning.
 */
type Row = [
  name: string,
  category: Category,
  sign: string,
  owner: string,
  near: PlaceKey,
  street: string,
  hours: string,
  about: string,
]

/**
 * The place in this list makes the `mer_id`: 禾木生活馆 is 1, 晚安家纺 is 20. A new shop goes at the end;
 * put in between, it would renumber all that follow, and goods that carry the old numbers would
 * land in other shops.
 */
const rows: Row[] = [
  [
    '禾木生活馆',
    '家居日用',
    'house-with-garden',
    '许嘉禾',
    '景田',
    '景田北街 18 号首层',
    '08:30-22:00',
    '街坊过日子用得上的东西，这里大多有。门口就是驿站，取快递顺便带一提纸。',
  ],
  [
    '岭南鲜果行',
    '生鲜水果',
    'red-apple',
    '何以安',
    '水围',
    '水围二街 6 号',
    '07:30-22:30',
    '每天凌晨去批发市场挑果，不甜的当天就退给果农，不进店。',
  ],
  [
    '渔港大鱼海鲜',
    '生鲜水果',
    'fish',
    '大鱼',
    '蛇口',
    '渔港路 3 号码头旁',
    '06:00-20:00',
    '船几点靠岸，我们几点上新。同城两小时送到，到家还在动。',
  ],
  [
    '阿婆牛肉面',
    '本地美食',
    'steaming-bowl',
    '陈阿婆',
    '岗厦',
    '岗厦村东二坊 27 号',
    '10:30-21:00',
    '巷子里开了二十年。牛骨每天熬八小时，汤可以续，面不够再加。',
  ],
  [
    '阿强砂锅粥',
    '本地美食',
    'pot-of-food',
    '阿强',
    '八卦岭',
    '八卦三路 58 号',
    '17:00-02:00',
    '潮汕生滚粥，一锅一煮。虾蟹当天到店，卖完为止。',
  ],
  [
    '半糖烘焙',
    '本地美食',
    'croissant',
    '半糖小姐',
    '华侨城',
    '文昌街创意园 B2 栋',
    '08:00-20:00',
    '少糖、真黄油、不过夜。下午四点以后来，多半只剩面包香。',
  ],
  [
    '春山茶铺',
    '茶酒饮料',
    'teapot',
    '白茶',
    '香蜜湖',
    '香梅路 1042 号',
    '10:00-21:30',
    '自家在福鼎有三十亩老茶树。喝不惯的，未拆封都能退。',
  ],
  [
    '光年数码',
    '数码家电',
    'laptop',
    '吴工',
    '华强北',
    '华强北路 1019 号 3 楼',
    '10:00-20:30',
    '在华强北修了十五年电脑的人开的店，只卖自己拆过的东西。',
  ],
  [
    '好物小电器',
    '数码家电',
    'electric-plug',
    '顾北',
    '车公庙',
    '泰然六路 12 号',
    '10:00-21:00',
    '给小房子挑的小电器：占地不大，声音不吵，说明书看得懂。',
  ],
  [
    '山行者户外',
    '运动户外',
    'hiking-boot',
    '阿南',
    '梧桐山',
    '望桐路 88 号山门旁',
    '07:00-19:00',
    '装备都背上过梧桐山。拿不准买什么，先来店里借一套试试。',
  ],
  [
    '风车单车行',
    '运动户外',
    'bicycle',
    '骑行老梁',
    '红树林',
    '红荔西路 7012 号',
    '09:00-20:00',
    '卖车、修车、约骑行。在店里买的车，终身免费调变速。',
  ],
  [
    '素肌研究所',
    '美妆护肤',
    'lotion-bottle',
    '沈知夏',
    '海上世界',
    '望海路 1128 号',
    '10:30-22:00',
    '成分表贴在瓶子正面。敏感肌先领小样，用一周再决定。',
  ],
  [
    '小熊乐园',
    '母婴玩具',
    'teddy-bear',
    '豆豆妈',
    '景田',
    '景田路 70 号 2 楼',
    '09:30-21:00',
    '店里的玩具随便拆着玩，孩子抱住不撒手的才值得买。',
  ],
  [
    '南风制衣',
    '服饰鞋包',
    'dress',
    '南风',
    '东门',
    '东门中路 2048 号',
    '11:00-21:30',
    '棉麻为主，版型宽松。买长了免费改，买短了免费换。',
  ],
  [
    '老周皮具',
    '服饰鞋包',
    'handbag',
    '老周皮具',
    '东门',
    '永新街 15 号',
    '10:00-20:00',
    '头层牛皮，手工缝线。背十年磨坏了，拿回来我给你补。',
  ],
  [
    '拾光书屋',
    '图书文具',
    'books',
    '阿青',
    '南头古城',
    '中山南街 41 号',
    '11:00-23:00',
    '三千本书，两只猫，一张长桌。买不买都可以坐到打烊。',
  ],
  [
    '朵朵花店',
    '鲜花宠物',
    'bouquet',
    '朵朵',
    '香蜜湖',
    '香蜜公园东门',
    '06:00-20:00',
    '花从昆明夜里飞来，早上六点开箱。养花的问题随时问我。',
  ],
  [
    '毛孩子补给站',
    '鲜花宠物',
    'paw-prints',
    '猫叔',
    '翠竹',
    '翠竹路 2058 号',
    '10:00-21:00',
    '三只捡来的猫负责试吃。它们不碰的粮，我们不卖。',
  ],
  [
    '山里来的',
    '生鲜水果',
    'sheaf-of-rice',
    '小舒',
    '岗厦',
    '福民路 107 号',
    '09:00-21:00',
    '云南、梅州、湘西的家里人种什么，我们就卖什么。没有就是没有，等下一季。',
  ],
  [
    '晚安家纺',
    '家居日用',
    'bed',
    '江晚',
    '南头古城',
    '南新路 2130 号',
    '10:00-21:30',
    '只做睡觉这一件事。试睡三十晚，睡不好就寄回来。',
  ],
]

/** As they open; what merchants change stands in the trade. */
export const sampleShops: readonly Shop[] = rows.map(
  ([name, category, sign, owner, near, street, hours, about], index) => {
    // District and coordinates come from one place, so they agree. The two shops near 景田 start
    // from the same point and part only through the offsets below.
    const { district, longitude, latitude } = places[near]
    // Longitude shifts to either side, latitude only northward: 水围 at 22.5249 gives at most
    // 22.5279, some 330 metres away. The name is part of each key, so a renamed shop gets other
    // keys for its position, phone, score and followers.
    return {
      mer_id: index + 1,
      name,
      category,
      logo: picture(`signs/${sign}.svg`),
      picture: picture(`shops/${sign}.svg?text=${encodeURIComponent(name)}`),
      owner: idOf(owner),
      district,
      address: `深圳市${district}${street}`,
      longitude: Number((longitude + between(-0.003, 0.003, `${name}x`)).toFixed(6)),
      latitude: Number((latitude + between(0, 0.003, `${name}y`)).toFixed(6)),
      phone: `0755-${Math.floor(between(82_000_000, 88_999_999, name))}`,
      hours,
      score: Number(between(4, 5, name).toFixed(1)),
      followers: Math.floor(200 + 18_000 * chance(`${name}fans`) ** 2),
      about,
    }
  },
)
