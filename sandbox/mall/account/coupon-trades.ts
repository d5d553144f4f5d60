// Who trades exchange coupons, who holds the most of them, and what the chain says of it.
import type {
  exchangeTicketsApi,
  getAllTradesApi,
  getChainRecordsApi,
  getCouponGiftsApi,
  getExchangeTradesApi,
  getGiftTradesApi,
  getOwnProofApi,
  getTradeProofApi,
} from '@/api/mall/coupon-market'
import type { getTicketRankingApi } from '@/api/mall/wallet'
import { yuan } from '../../core/amounts'
import { answer, mallPaged, operations, saying, type Call } from '../../core/server'
import { day, timeText, type World } from '../../core/world'
import { watchMarket } from '../../trade/coupon-crowd'
import { couponRate, exchangeCoupons, rateText } from '../../trade/coupon-market'
import { chainHash, couponHolders, couponTrades, isOnChain, type CouponTrade } from '../../trade/coupon-trades'
import { deny } from '../../trade/records'
import { codePicture } from '../../world/pictures'
import { checkPayPassword } from '../pay-passwords'

const categories = { gift: 1, exchange: 2 }

const rowOf = ({ at, rate, coupons, money }: CouponTrade) => ({
  create_time: timeText(at),
  rate: rateText(rate),
  conversion_num: coupons,
  money: yuan(money),
})

const feed =
  (kind?: CouponTrade['kind']) =>
  ({ world, data }: Call) => {
    watchMarket(world)
    const found = couponTrades(world).filter((one) => {
      const time = timeText(one.at)
      return (
        (!kind || one.kind === kind) &&
        (!data.begin_time || time > data.begin_time) &&
        (!data.last_time || time < data.last_time)
      )
    })
    // Those that have just come follow on from the ones that the caller has.
    const rows = data.begin_time ? found.slice(-Number(data.limit)) : found.slice(0, Number(data.limit))
    return {
      list: rows.map((one) => ({
        ...rowOf(one),
        id: one.number,
        is_rise: one.rate >= couponRate(world, one.at - day),
        uid: one.uid,
        is_ant_chain: isOnChain(world, one),
        category: categories[one.kind],
      })),
    }
  }

const tradesOf = ({ world, me }: Call) => couponTrades(world).filter(({ uid }) => uid === me.mall_uid)

function proof(world: World, found: CouponTrade | undefined) {
  if (!found) throw deny('没有找到这条记录')
  if (!isOnChain(world, found)) throw deny('正在上链中')
  const tx_hash = chainHash(found)
  const image = codePicture(`antchain:${tx_hash}`)
  return { image, image_url: image, tx_hash }
}

export default operations({
  'GET ticket/lst': answer<typeof getAllTradesApi>(feed()),
  'GET ticket/give/all': answer<typeof getGiftTradesApi>(feed('gift')),
  'GET ticket/out/list': answer<typeof getExchangeTradesApi>(feed('exchange')),
  'GET ticket/user/give/detail': answer<typeof getCouponGiftsApi>((call) => {
    const { list, count } = mallPaged(
      tradesOf(call).filter(({ kind }) => kind === 'gift'),
      call.data,
    )
    return { paging_info: { count }, list: list.map(rowOf) }
  }),
  'GET ticket/user/ant/chain/list': answer<typeof getChainRecordsApi>((call) =>
    mallPaged(
      tradesOf(call).filter((one) => isOnChain(call.world, one)),
      call.data,
      ({ id, at, title, coupons }) => ({
        id,
        ticket_time: timeText(at),
        type_text: title,
        ticket_num: coupons,
      }),
    ),
  ),
  'GET ticket/user/ant/chain/:id': answer<typeof getOwnProofApi>((call) =>
    proof(
      call.world,
      tradesOf(call).find(({ id }) => id === Number(call.params.id)),
    ),
  ),
  'GET ticket/user/ant/chain/give/out/:id': answer<typeof getTradeProofApi>(({ world, params, data }) =>
    proof(
      world,
      couponTrades(world).find(
        ({ kind, number }) => number === Number(params.id) && categories[kind] === Number(data.category),
      ),
    ),
  ),
  /** Members see the board from its top, everybody else from place 50. */
  'GET ticket/ranking/list': answer<typeof getTicketRankingApi>(({ world, me, data }) => {
    const all = couponHolders(world)
    const rows = all.map(({ nickname, avatar, coupons }) => ({ nickname, avatar, ticket: coupons }))
    const own = all.findIndex(({ uid }) => uid === me.mall_uid)
    return {
      list: mallPaged(rows, data).list,
      range: rows.slice(199, 209),
      ident: me.member_level > 0,
      user_rank: {
        nickname: me.nickname,
        avatar: me.avatar,
        ticket: rows[own]?.ticket ?? 0,
        rank: own + 1 || rows.length + 1,
      },
    }
  }),
  'POST ticket/user/price/exchange': answer<typeof exchangeTicketsApi>(({ world, me, data }) => {
    checkPayPassword(world, me, data.pay_pwd)
    exchangeCoupons(world, me.user_code, data.ticket_num)
    return saying('兑换成功')
  }),
})
