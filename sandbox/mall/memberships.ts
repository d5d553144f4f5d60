// The paid membership: what it costs, what it brings, and how it begins.
import type { buySvipApi, getSvipPackagesApi, getSvipProductsApi, getSvipViewApi } from '@/api/mall/memberships'
import { yuan } from '../core/amounts'
import { bills, payBill } from '../core/bills'
import { answer, mallPaged, operations, saying } from '../core/server'
import { day, slice } from '../core/world'
import { isMember } from '../trade/coupons'
import { priceOf, productsForSale } from '../trade/products'
import { memberPrice } from '../trade/quotes'
import { byId, deny, newId, trade } from '../trade/records'
import { picture } from '../world/pictures'
import { startPayment } from './checkout/payment'
import { toBrief } from './shopping/as-sent'

const packages = [
  { id: 1, name: '体验会员', days: 7, price: 0, before: 9.9, trial: true },
  { id: 2, name: '月度会员', days: 30, price: 19.9, before: 30, trial: false },
  { id: 3, name: '季度会员', days: 90, price: 49.9, before: 90, trial: false },
  { id: 4, name: '年度会员', days: 365, price: 168, before: 360, trial: false },
]
const usual = packages[1]!

/** Who has had their trial, by `user_code`. */
const trials = slice(() => new Set<string>())

const page = (path: string) => `/packages/mall/views/pages/${path}`
const interests = [
  ['会员价', '多数商品便宜 5%', 'price-tag', 'columnGoods/goods_list/index'],
  ['专享券', '满 200 减 50', 'admission-tickets', 'activity/collect_coupons/index'],
  ['专属客服', '优先为你解答', 'headphone', 'chat/customer_list/index'],
  ['热销榜单', '抢先看好物', 'trophy', 'activity/rank/index'],
  ['优选专区', '严选品质好货', 'gem-stone', 'columnGoods/preference/index'],
  ['爆品专区', '限量商品优先买', 'fire', 'columnGoods/explosiveGoods/index'],
].map(([name, info, art, link], at) => ({
  id: at + 1,
  name: name!,
  info: info!,
  pic: picture(`things/${art}.svg`),
  link: page(link!),
}))

export default operations({
  'GET svip/user_info': answer<typeof getSvipViewApi>(({ world, me }) => ({
    interests,
    user: me && { avatar: me.avatar, nickname: me.nickname, is_svip: isMember(world, me.user_code) ? 1 : 0 },
  })),
  'GET svip/pay_lst': answer<typeof getSvipPackagesApi>(({ world, me }) => ({
    list: packages
      .filter(({ trial }) => !trial || !trials(world).has(me.user_code))
      .map(({ id, name, price, before, trial }) => ({
        group_data_id: id,
        value: { svip_name: name, price: yuan(price), cost_price: yuan(before), svip_type: trial ? 1 : 2 },
      })),
    def: { group_data_id: usual.id, price: yuan(usual.price), svip_type: 2 },
  })),
  'GET svip/product_lst': answer<typeof getSvipProductsApi>(({ world, data }) => {
    const goods = productsForSale(world).filter(({ station, kind }) => !station && kind === 'goods')
    return mallPaged(goods, data, (product) => ({
      ...toBrief(product),
      is_svip_price: yuan(memberPrice(priceOf(product))),
    }))
  }),
  'POST svip/pay/:id': answer<typeof buySvipApi>((call) => {
    const { world, me, params, data } = call
    const { user_code } = me
    const chosen = byId(packages, params.id, '会员套餐不存在')
    if (chosen.trial && trials(world).has(user_code)) throw deny('每人只能体验一次')
    const id = newId(world)
    const { memberships } = trade(world)
    // Who renews in time loses no day.
    const onPaid = () => {
      const ends = memberships.filter(({ person }) => person === user_code).map(({ until }) => until)
      const from = Math.max(world.now(), ...ends)
      memberships.push({ person: user_code, from, until: from + chosen.days * day })
    }
    bills(world).set(`mall-${id}`, { title: chosen.name, amount: chosen.price, state: 'open', onPaid })
    if (chosen.price) return startPayment(call, id, String(data.pay_type))
    trials(world).add(user_code)
    payBill(world, `mall-${id}`)
    return saying('开通成功', { status: 'success', result: { order_id: id } })
  }),
})
