// The coupon server: what Taobao, Meituan and JD answer by way of it. Goods are those of the sample world, with a coupon each.
import { Hono } from 'hono'
import type { couponApi, JdGoods, MeituanCoupon, TaobaoGoods } from '@/api/coupon'
import { cents, yuan } from '../core/amounts'
import { matches } from '../core/search'
import { withWholeAddresses } from '../core/whole-addresses'
import { between } from '../core/world'
import { sampleGoods, type Goods } from '../world/goods'
import { picture } from '../world/pictures'
import { sampleShops, type Category } from '../world/shops'

type Answer<Name extends keyof typeof couponApi> = Awaited<ReturnType<(typeof couponApi)[Name]>>['data']
type Asked = Record<string, string | number | null | undefined>

const shopOf = ({ mer_id }: Goods) => sampleShops.find((shop) => shop.mer_id === mer_id)!
const withCoupon = ({ price, product_id }: Goods) => yuan(cents(price * between(0.7, 0.9, `coupon ${product_id}`)))
const link = (platform: string, id: number | string) => `//example.com/${platform}/${id}`
const pageOf = <Row>(rows: readonly Row[], page: unknown, size: unknown) =>
  rows.slice((Number(page) - 1) * Number(size), Number(page) * Number(size))

const toTaobao = (goods: Goods): TaobaoGoods => ({
  item_basic_info: { pict_url: goods.pictures[0]!, title: goods.name, annual_vol: `${goods.sales * 10}+` },
  price_promotion_info: {
    final_promotion_price: withCoupon(goods),
    zk_final_price: yuan(goods.price),
    reserve_price: yuan(goods.original_price),
  },
  publish_info: { coupon_share_url: link('taobao', goods.product_id), click_url: link('taobao', goods.product_id) },
})

const channels: [title: string, categories: Category[]][] = [
  ['精选好物', ['家居日用', '数码家电']],
  ['数码家电', ['数码家电']],
  ['生鲜食品', ['生鲜水果', '茶酒饮料']],
  ['运动户外', ['运动户外']],
  ['母婴玩具', ['母婴玩具']],
  ['美妆护肤', ['美妆护肤']],
  ['图书文具', ['图书文具']],
]
const inChannel = (id: unknown) =>
  sampleGoods.filter(({ category }) => channels[Number(id) - 1]?.[1].includes(category))
const toJd = (goods: Goods): JdGoods => ({
  itemId: String(goods.product_id),
  skuName: goods.name,
  shopInfo: { shopName: shopOf(goods).name },
  imageInfo: { imageList: [{ url: goods.pictures[0]! }] },
  purchasePriceInfo: {
    purchasePrice: withCoupon(goods),
    thresholdPrice: yuan(goods.price),
    couponList: [{ link: link('jd', goods.product_id) }],
  },
})

/** The thing that a picture of the sample world shows. */
const signOf = (address: string) => /(?:goods|signs|tiles)\/([a-z-]*[a-z])/.exec(address)![1]!
const banner = (sign: string, text: string, note: string, size: string) =>
  picture(`banners/${sign}.svg?${new URLSearchParams({ text, note })}&${size}`)
/** Goods of JD that stand out. */
const toJdPromo = (goods: Goods, size: string): JdGoods => ({
  ...toJd(goods),
  imageInfo: {
    imageList: [
      { url: banner(signOf(goods.pictures[0]!), goods.name.split(' ')[0]!, `券后 ${withCoupon(goods)} 元`, size) },
    ],
  },
})

/** Brand, its sign, and what its packs are worth: "name:price:before". */
type Brand = [name: string, sign: string, packs: string]
const near = sampleShops
  .filter(({ category }) => category === '本地美食')
  .map(({ name, logo }) => ({ name, sign: signOf(logo) }))
const packs: Record<string, Brand[]> = {
  外卖到家: [
    ...near.map(({ name, sign }): Brand => [name, sign, '15元外卖代金券:9.90:15.00|两人外卖套餐:39.90:58.00']),
    ['早安豆浆', 'glass-of-milk', '早餐三件套:8.80:14.00|豆浆十次卡:39.00:60.00'],
    ['深夜烧烤', 'meat-on-bone', '50元外卖代金券:36.00:50.00'],
  ],
  美食: [
    ...near.map(({ name, sign }): Brand => [name, sign, '100元代金券:79.00:100.00|招牌双人餐:88.00:136.00']),
    ['海边小火锅', 'fire', '四人火锅套餐:198.00:318.00'],
    ['豆花庄', 'bowl-with-spoon', '豆花饭单人餐:19.90:28.00'],
  ],
  休娱丽人: [
    ['桃子美发', 'scissors', '洗剪吹一次:39.00:88.00|烫染任选:199.00:398.00'],
    ['南山影院', 'clapper-board', '2D电影票:32.90:60.00'],
    ['静岛按摩', 'person-getting-massage', '肩颈放松60分钟:99.00:198.00'],
    ['麦霸量贩', 'microphone', '下午场三小时:68.00:168.00'],
  ],
  酒店: [
    ['海湾旅舍', 'hotel', '海景双床房一晚:268.00:398.00'],
    ['梧桐山居', 'house-with-garden', '山景大床房含早:328.00:468.00'],
    ['城中小住', 'bed', '钟点房四小时:88.00:128.00'],
  ],
  门票度假: [
    ['滨海湿地', 'duck', '湿地观鸟讲解票:20.00:35.00'],
    ['缆车乐园', 'mountain-cableway', '缆车往返票:68.00:90.00'],
    ['星空露营地', 'camping', '帐篷位周末一晚:158.00:238.00'],
  ],
  美团买药: [
    ['社区大药房', 'pill', '满59减15券:0.10:15.00|家庭常备药箱:69.00:99.00'],
    ['安心口腔', 'tooth', '洁牙一次:59.00:199.00'],
  ],
}
const names = Object.keys(packs)
const coupons = names.flatMap((category, at) =>
  packs[category]!.flatMap(([brandName, sign, offers], brand) =>
    offers.split('|').map((offer, n): MeituanCoupon => {
      const [name = '', sellPrice = '', originalPrice = ''] = offer.split(':')
      const headUrl = picture(`tiles/${sign}.svg?hue=${at * 50 + brand * 20}`)
      return {
        couponPackDetail: {
          skuViewId: `${at}-${brand}-${n}`,
          platform: at === 0 || at === 5 ? 1 : 2,
          bizLine: at,
          headUrl,
          name: `${brandName}｜${name}`,
          sellPrice,
          originalPrice,
        },
        brandInfo: { brandName, brandLogoUrl: headUrl },
      }
    }),
  ),
)
/** Pictures of packs that stand out: `sizes` are width and height. */
const promo = (chosen: (at: number) => boolean, sizes: string) =>
  coupons
    .filter((_, at) => chosen(at))
    .map(({ couponPackDetail: pack }) => {
      const [brand = '', name = ''] = pack.name.split('｜')
      return { ...pack, headUrl: banner(signOf(pack.headUrl), name, brand, sizes) }
    })

const answers: { [Path in string]: (asked: Asked) => unknown } = {
  'taobao/get_goods_list': ({ page_no, page_size, q, sort }): Answer<'getGoodsListApi'> => {
    const found = sampleGoods.filter(({ name, shelf }) => matches(name + shelf, q))
    if (sort) found.sort((one, other) => other.sales - one.sales)
    return { result_list: { map_data: pageOf(found, page_no, page_size).map(toTaobao) }, total_results: found.length }
  },
  'taobao/change_password': ({ url }): Answer<'changePasswordApi'> => ({
    data: { model: `￥${String(url).split('/').at(-1)}Quv￥ 复制打开淘宝，领券下单` },
  }),

  'meituan/get_coupon': ({ pageNo, pageSize, platform, bizLine, searchText }): Answer<'getCouponApi'> => {
    const found = coupons.filter(({ couponPackDetail: pack }) =>
      searchText === undefined
        ? pack.platform === platform && pack.bizLine === (bizLine ?? 0)
        : matches(pack.name, searchText),
    )
    return {
      code: 0,
      data: pageOf(found, pageNo, pageSize),
      hasNext: Number(pageNo) * Number(pageSize) < found.length,
      searchId: 'search-1',
    }
  },
  'meituan/get_banner': (): Answer<'getBannerApi'> => promo((at) => at % 11 === 3, 'w=702&h=224'),
  'meituan/get_recommend': (): Answer<'getRecommendApi'> => promo((at) => at % 13 === 5, 'w=343&h=144'),
  'meituan/get_referral_link': ({ linkType, skuViewId }): Answer<'getReferralLinkApi'> => ({
    data: linkType === 5 ? `复制这段话打开美团，立即抢购 ${skuViewId}` : `pages/coupon/detail?id=${skuViewId}`,
  }),

  'jingdong/get_elite': (): Answer<'getEliteApi'> => channels.map(([title], at) => ({ id: at + 1, title })),
  'jingdong/get_goods_list': ({ pageIndex, pageSize, eliteId }): Answer<'getJdGoodsListApi'> => {
    const found = inChannel(eliteId)
    return { data: pageOf(found, pageIndex, pageSize).map((goods) => toJd(goods)), totalCount: found.length }
  },
  'jingdong/get_banner': (): Answer<'getJdBannerApi'> => ({
    data: sampleGoods
      .filter((_, at) => at % 90 === 7)
      .slice(0, 3)
      .map((goods) => toJdPromo(goods, 'w=702&h=300')),
  }),
  'jingdong/get_recommend': (): Answer<'getJdRecommendApi'> => ({
    data: sampleGoods
      .filter((_, at) => at % 70 === 11)
      .slice(0, 2)
      .map((goods) => toJdPromo(goods, 'w=343&h=144')),
  }),
  'jingdong/change_password': ({ itemId }): Answer<'jdChangePasswordApi'> => ({
    clickURL: `https:${link('jd', String(itemId).split('/').at(-1)!)}`,
  }),
}

export default () =>
  new Hono().post('/coupon/api/:platform/:operation', async (http) => {
    const answer = answers[`${http.req.param('platform')}/${http.req.param('operation')}`]
    return answer
      ? http.json({ code: 200, data: withWholeAddresses(http, answer(await http.req.json<Asked>().catch(() => ({})))) })
      : http.json({ code: 404 }, 404)
  })
