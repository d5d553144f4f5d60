// Pages as operators and stores have designed them: the mall's home, the pages behind its tabs, and one for every store.
import type { getDiyApi, getMicroApi } from '@/api/mall/design'
import { answer, operations } from '../../core/server'
import { deny, storeBy } from '../../trade/records'
import { picture } from '../../world/pictures'
import {
  banner,
  category,
  colour,
  cube,
  design,
  goods,
  groupBuy,
  length,
  page,
  presell,
  round,
  seckill,
  shelf,
  slide,
  thing,
  title,
} from './parts'
import { ofStore } from './store-page'

/**
 * 301 is the id under which 'GET micro' finds the page, and it must differ from those of the other
 * designs, since the timestamps of the blocks are derived from it as well. Both the banner and the
 * list of goods name the category by its key, so a misspelt one does not compile.
 */
const fruit = design(301, '鲜果季', [
  cube(0, [banner('watermelon+grapes+peach', '凌晨到的鲜果', '不甜当天退'), shelf('生鲜水果')]),
  title('今天的果子'),
  goods(category('生鲜水果')),
])
/**
 * Asks for its goods in look 0, where the other two small pages take the default of 1. The seckill
 * block holds only settings and no goods.
 */
const cosy = design(302, '好好住', [
  cube(
    1,
    [banner('bed', '睡个好觉', '试睡三十晚'), shelf('家居日用')],
    [banner('potted-plant', '养点绿的', '不会养也没事'), shelf('鲜花宠物')],
  ),
  seckill(1),
  title('家里用得上的'),
  goods(category('家居日用'), 0),
])
/**
 * The sizes fit together: the two smaller pictures are 188 high each, which adds up to the 376 of
 * the tent. Their order counts too, as the tall one comes first.
 */
const camping = design(303, '去山里', [
  cube(
    3,
    [banner('tent', '去露营', '', '&w=375&h=376'), shelf('运动户外')],
    [banner('hiking-boot', '上山的鞋', '', '&w=375&h=188'), shelf('运动户外')],
    [banner('backpack', '背得轻一点', '', '&w=375&h=188'), shelf('服饰鞋包')],
  ),
  presell(0),
  title('都背上过梧桐山'),
  goods(category('运动户外')),
])
/**
 * The order is shared with the banners of `homeComb` below, which are picked by position. A page
 * added here needs a banner at the same place there; otherwise its tab gets an undefined picture,
 * and the "!" hides that from the compiler.
 */
const micros = [fruit, cosy, camping]

/**
 * Built once at load and handed out to every request, so nothing may change it afterwards. The
 * blocks appear in the order given here. The tabs of `homeComb` carry the ids of the small pages
 * as strings, such as '301', which is the form that 'GET micro' turns back into a number. Seckill,
 * group buys and presells stand here only as settings. `goods(0)` at the end names no category,
 * since those are numbered from 1.
 */
const home = design(
  1,
  '商城首页',
  [
    {
      name: 'homeComb',
      hotWords: { list: ['蓝牙耳机', '现摘草莓', '露营帐篷', '手冲咖啡'].map((val) => ({ val })) },
      titleConfig: { value: '3' },
      listConfig: {
        list: [
          { img: '', info: [{ value: '推荐' }, { value: '' }] },
          ...micros.map(({ id, title }, at) => ({
            img: [
              banner('red-apple+cherries', '鲜果季', '从树上到桌上两天'),
              banner('couch-and-lamp', '好好住', '回家就舒服'),
              banner('mountain+tent', '去山里', '风大记得戴帽子'),
            ][at]!,
            info: [{ value: title }, { value: String(id) }],
          })),
        ],
      },
      swiperConfig: {
        list: [
          slide('firecracker+red-envelope', '新春年货节', '领券满 199 减 30', `${page}/activity/collect_coupons/index`),
          slide('strawberry+cherries', '草莓红了', '早上摘 下午发', shelf('生鲜水果')),
          slide('headphone+musical-notes', '安静一点', '戴上耳机，电钻也走远了', shelf('数码家电')),
        ],
      },
    },
    {
      name: 'headNavV1',
      logoConfig: { url: picture('pexi_logo.png') },
      bgColor: colour('#FFFFFF'),
      themeColor: colour('#555B66'),
      boxStyle: { type: 0 },
      mbConfig: length(8),
      prConfig: length(10),
      menuConfig: {
        list: [
          ['magnifying-glass-tilted-left', '搜索'],
          ['headphone', '客服'],
          ['card-index-dividers', '分类'],
        ].map(([art, label]) => ({ img: thing(art!), info: [{ value: label! }] })),
      },
    },
    {
      name: 'activePartyScroll',
      tabConfig: { tabVal: 0 },
      boxColor: colour('#FFFFFF'),
      mbConfig: length(8),
      menuConfig: {
        list: [
          ['大家在买', '今日推荐'],
          ['店铺街', '街坊小店'],
          ['爆品专区', '限时疯抢'],
          ['优选专区', '不贵的好货'],
          ['兑换专区', '积分当钱花'],
        ].map(([title, note]) => ({ img: '', info: [{ value: title! }, { value: note! }] })),
      },
    },
    {
      name: 'moreNotice',
      logoConfig: { url: thing('loudspeaker') },
      rImgConfig: { url: '' },
      bgColor: colour('#FFFFFF'),
      txtColor: colour('#002D51'),
      moreColor: colour('#A5A5A5'),
      bgStyle: round,
      mbConfig: length(8),
      prConfig: length(0),
    },
    seckill(0),
    {
      name: 'swiperBgNew',
      isShow: { val: false },
      bgColor: colour('#FFFFFF', '#FFFFFF'),
      imgConfig: { type: 0 },
      bgConfig: { type: 0 },
      printConfig: length(0),
      mbConfig: length(8),
      swiperConfig: {
        list: [
          slide('hot-beverage+teapot', '喝杯热的', '春茶预售中', shelf('茶酒饮料')),
          slide('teddy-bear+balloon', '陪他长大', '积木、拼图和大风筝', shelf('母婴玩具')),
        ],
      },
    },
    groupBuy(0),
    cube(
      2,
      [banner('lipstick', '素肌', ''), shelf('美妆护肤')],
      [banner('books', '夜读', ''), shelf('图书文具')],
      [banner('cat-face', '毛孩子', ''), shelf('鲜花宠物')],
    ),
    presell(2),
    title('猜你喜欢', `${page}/columnGoods/goods_list/index?title=全部商品`),
    goods(0),
  ],
  { is_bg_color: 1, color_picker: '#F6F7F9', is_bg_pic: 0 },
)

/**
 * The id in 'GET diy' is that of a store and not of a page: 5 gives the design numbered 1005, and
 * 1 means store 1 although the home's own design has that number. A missing id or 0 gives the
 * home. A store's page is made anew on each request, so it follows what the store sells now.
 */
export default operations({
  'GET diy': answer<typeof getDiyApi>(({ world, data }) => ({
    data: Number(data.id) ? ofStore(world, storeBy(world, data.id)) : home,
  })),
  'GET micro': answer<typeof getMicroApi>(({ data }) => {
    // Ids arrive as text, so '302' has to become 302 before the strict comparison.
    const found = micros.find(({ id }) => id === Number(data.id))
    // Also reached when the id is missing or no number, as NaN equals nothing. Thrown and not
    // returned, so no half-filled page goes out.
    if (!found) throw deny('页面不存在')
    return { data: found }
  }),
})
