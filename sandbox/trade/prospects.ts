// Shops that may come into the mall some day, with what salesmen have noted on their visits. Salesmen share them.
import { between, day, hour, pick, slice, type World } from '../core/world'
import { codeOf, salesman } from '../world/people'
import { picture } from '../world/pictures'
import { places, type PlaceKey } from '../world/places'
import { byId, deny, newId } from './records'

export interface Visit {
  id: number
  by: string
  note: string
  at: number
}

export interface Prospect {
  id: number
  name: string
  pictures: string[]
  longitude: number
  latitude: number
  /** In full, and what the place is called. */
  address: string
  place: string
  /** The newest first. There is one at least: the shop was found on it. */
  visits: [Visit, ...Visit[]]
}

const colleague = codeOf('顾北')

/** How many days ago, and what was said. */
type Note = [days: number, note: string]
type Row = [name: string, sign: string, scene: string, near: PlaceKey, street: string, ...visits: Note[]]

const rows: Row[] = [
  [
    '阿芳肠粉',
    'steaming-bowl',
    'steaming-bowl-2',
    '市民中心',
    '福中三路 1006 号',
    [2, '留了入驻手册，约好周五下午三点教她拍菜品照片。'],
    [12, '担心手机不会用，下次带平板演示。'],
    [21, '早餐时段排队，老板娘想多接外卖。'],
  ],
  [
    '转角花房',
    'bouquet',
    'tulip',
    '莲花山公园',
    '红荔路 6030 号',
    [5, '要和合伙人商量，下周给答复。'],
    [16, '鲜花当日达做得好，缺一个线上的门面。'],
  ],
  [
    '老街修表铺',
    'watch',
    'mantelpiece-clock',
    '华强北',
    '振兴路 101 号',
    [9, '营业执照过期了，正在补办。'],
    [20, '老板不在，和徒弟聊了几句。'],
    [34, '三代人修表，只收现金，对收款码有兴趣。'],
  ],
  [
    '鹿回头咖啡',
    'hot-beverage',
    'teacup-without-handle',
    '车公庙',
    '泰然九路 8 号',
    [6, '写字楼下的小店，午后客人多，想做自提。'],
  ],
  [
    '胖哥烧腊',
    'poultry-leg',
    'pot-of-food',
    '岗厦',
    '岗厦村西三坊 9 号',
    [3, '嫌手续多，答应先把资料备齐。'],
    [27, '烧鹅每天只做二十只，卖完关门。'],
  ],
  [
    '一木书签',
    'bookmark',
    'books',
    '南头古城',
    '中山东街 20 号',
    [14, '旺季忙不过来，春节后再谈。'],
    [40, '手工木书签和明信片，周末游客多。'],
  ],
  [
    '海风冲浪店',
    'person-surfing',
    'water-wave',
    '大梅沙',
    '盐梅路 99 号',
    [30, '看了同类店铺的数据，倾向于入驻。'],
    [52, '夏天租板，冬天卖装备，想要一个全年的渠道。'],
  ],
  ['小巷牛杂', 'shallow-pan-of-food', 'steaming-bowl', '水围', '水围五街 14 号', [8, '夜宵档，晚上六点以后才有空聊。']],
  [
    '半亩田粮油',
    'sheaf-of-rice',
    'sheaf-of-rice',
    '八卦岭',
    '八卦一路 33 号',
    [7, '已把运费模板发给他看，觉得划算。'],
    [19, '给周围餐馆送米，想试试零售的小包装。'],
  ],
  ['星星儿童理发', 'barber-pole', 'balloon', '景田', '景田东路 12 号', [11, '服务类的店，问能不能在线预约。']],
  [
    '云上瑜伽',
    'person-in-lotus-position',
    'lotus',
    '香蜜湖',
    '香蜜湖路 3008 号',
    [4, '对分成比例有疑问，带着方案再去一次。'],
    [24, '想卖体验课的电子票。'],
  ],
  ['渔人码头干货', 'fish', 'sailboat', '蛇口', '渔港路 21 号', [45, '虾干和瑶柱，老顾客都是熟人介绍的。']],
  [
    '桐山土鸡蛋',
    'egg',
    'deciduous-tree',
    '梧桐山',
    '望桐路 41 号',
    [17, '寄了两种蛋托的样品给他。'],
    [60, '散养鸡蛋，怕路上碎，要先看包装。'],
  ],
]

export const prospects = slice((world): Prospect[] =>
  rows.map(([name, sign, scene, near, street, ...visits], at) => {
    const { district, longitude, latitude, name: place } = places[near]
    /** While shops are open. */
    const ago = (count: number) =>
      new Date(world.now() - count * day).setHours(10, 0, 0, 0) + Math.round(between(0, 8, `${name}${count}`) * hour)
    return {
      id: at + 1,
      name,
      pictures: [
        picture(`shops/${sign}.svg?text=${encodeURIComponent(name)}`),
        picture(`scenes/${scene}.svg?w=800&h=600`),
      ].slice(0, pick([1, 2, 2], name)),
      longitude: Number((longitude + between(-0.004, 0.004, `${name}x`)).toFixed(6)),
      latitude: Number((latitude + between(0, 0.004, `${name}y`)).toFixed(6)),
      address: `广东省深圳市${district}${street}`,
      place,
      visits: visits.map(([count, note], n): Visit => ({
        id: (at + 1) * 10 + n,
        by: pick([salesman.user_code, salesman.user_code, colleague], note),
        note,
        at: ago(count),
      })) as [Visit, ...Visit[]],
    }
  }),
)

export const prospectBy = (world: World, id: unknown) => byId(prospects(world), id, '潜在商户不存在')

const visit = (world: World, by: string, note: string): Visit => {
  if (!note) throw deny('请输入备注信息')
  return { id: newId(world), by, note, at: world.now() }
}

export function addProspect(world: World, by: string, prospect: Omit<Prospect, 'id' | 'visits'>, note: string) {
  const { name, pictures, place, address } = prospect
  if (!name) throw deny('请输入商户名称')
  if (!pictures.length || pictures.length > 3) throw deny('请上传门脸照')
  if (!place || !prospect.longitude || !prospect.latitude) throw deny('请获取商户定位')
  if (!address) throw deny('请输入门店详细地址')
  prospects(world).unshift({ ...prospect, id: newId(world), visits: [visit(world, by, note)] })
}

export const noteVisit = (world: World, by: string, prospect: Prospect, note: string) =>
  prospect.visits.unshift(visit(world, by, note))
