// Territories as the app sees them: to look at, buy, decorate and sell.
import type { territoryApi } from '@/api/earning/territory'
import { yuan } from '../../core/amounts'
import { answer, operations, paged, refuse, type Call } from '../../core/server'
import { day, timeText } from '../../core/world'
import { personBy } from '../../world/people'
import { createOrder } from '../earning-orders'
import { ownCard } from './bank-cards'
import {
  areaName,
  dearest,
  handOver,
  nextSale,
  openSale,
  payoutOf,
  priceOf,
  refusalOf,
  sales,
  territoriesOf,
  territoryAt,
  type Sale,
} from './territories'

/**
 * The gate for decorating and selling. It hands back the territory itself, and the setting
 * operation writes the new board straight onto it.
 */
function ownTerritory(call: Call) {
  const territory = territoryAt(call.world, call.data.area_code)
  if (territory.owner !== call.me.user_code) throw refuse(500, '你不是这里的领主')
  return territory
}

/**
 * gone marks both a withdrawn offer and a sold one that was deleted from the list. The record
 * itself stays in sales, where the check for a first sale still finds it.
 */
const ownSales = ({ world, me }: Call) => sales(world).filter(({ seller, gone }) => seller === me.user_code && !gone)

/** The three steps of a sale; those to come have no time yet. */
function planOf(now: number, { begun, sold, card }: Sale) {
  // Nothing is stored for the payout; it follows from the clock at each look. Sold at noon on the
  // 10th, the sale counts as paid out just after noon on the 12th, and that noon is the time
  // shown.
  const paidOut = sold && sold + 2 * day < now ? sold + 2 * day : undefined
  return [
    { time: timeText(begun), remark: '已发布出售' },
    { time: timeText(sold), remark: sold ? '已售出' : '等待买家购买' },
    {
      time: timeText(paidOut),
      remark: paidOut ? `已打款至${card}` : sold ? '平台审核中，1-3个工作日内完成' : '平台审核并打款',
    },
  ]
}

export default operations({
  'GET landlord/detail': answer<typeof territoryApi.landlordDetailApi>(({ world, viewer, data }) => {
    // It uses viewer, which may be missing, so that the page also opens for somebody who is not
    // signed in.
    const territory = territoryAt(world, data.area_code)
    const { area, owner, value, board } = territory
    const landlord = personBy(world, 'user_code', owner)
    // Without the first test a territory without an owner would belong to a visitor without an
    // account, as both sides would be undefined.
    const is_belong = owner !== undefined && owner === viewer?.user_code
    // Any earlier sale of the area counts, even one withdrawn or deleted, so an area is first sold
    // only if it has no owner and no sale on record.
    const isFirst = !owner && !sales(world).some((sale) => sale.area === area)
    // The owner sees the territory's value, others the price they would pay. The cost price is
    // filled only for a first sale: a value of 101 gives 151.5, rounded up to 152.
    return {
      area_code: area,
      area_name: areaName(area)!,
      board,
      status: landlord ? 1 : 0,
      is_belong,
      price: yuan(is_belong ? value : priceOf(world, territory)),
      user: { avatar: landlord?.avatar ?? '', nickname: landlord?.nickname ?? '' },
      cost_price: isFirst ? yuan(Math.ceil(value * 1.5)) : 0,
      is_first_sell: isFirst,
    }
  }),
  'GET landlord/list': answer<typeof territoryApi.landlordListApi>((call) => {
    const { world, me, data } = call
    const row = (area: string, price: number, board: string) => ({
      area_code: area,
      area_name: areaName(area)!,
      price: yuan(price),
      board,
    })
    const status = Number(data.status)
    // Status 3 reads the sales, since a sold territory is no longer among one's own; it shows the
    // sale's price and no board. Status 2 gives the owned ones with an open offer, any other
    // status those without, and both show the value, not the asking price.
    return paged(
      status === 3
        ? ownSales(call)
            .filter(({ sold }) => sold)
            .map(({ area, price }) => row(area, price, ''))
        : territoriesOf(world, me.user_code)
            .filter(({ area }) => Boolean(openSale(world, area)) === (status === 2))
            .map(({ area, value, board }) => row(area, value, board)),
      data,
    )
  }),
  'POST landlord/createOrder': answer<typeof territoryApi.landlordCreateOrderApi>((call) => {
    const { world, me } = call
    const territory = territoryAt(world, call.data.area_code)
    const refusal = refusalOf(world, territory, me)
    if (refusal) throw refuse(500, refusal)
    // Fixed once, so the buyer pays and handOver records the same amount even if the territory's
    // price changes before payment.
    const amount = priceOf(world, territory)
    return createOrder(call, {
      title: `${areaName(territory.area)}领地`,
      amount,
      subject: `landlord ${territory.area}`,
      onPaid: () => handOver(world, territory, me, amount),
    })
  }),
  'POST landlord/setting': answer<typeof territoryApi.landlordSettingApi>((call) => {
    ownTerritory(call).board = String(call.data.board ?? '')
  }),

  'POST landlord/sell': answer<typeof territoryApi.landlordSellApi>((call) => {
    const { world, me, data } = call
    const { area, value } = ownTerritory(call)
    if (openSale(world, area)) throw refuse(500, '该领地正在出售中')
    const price = Number(data.sell_price)
    // The negation also refuses NaN, which a missing or unreadable price becomes.
    if (!(price >= value)) throw refuse(500, '不能低于最低出售价格')
    if (price > dearest(value)) throw refuse(500, '不能高于最低出售价格的20%')
    // Bank and last four digits are copied into the sale as text, so the plan can name the card
    // later without looking it up. A number ending in 1234 is shown as 尾号1234.
    const { bank, number } = ownCard(call, data.remit_bank_id)
    // New sales go to the front, so a search by area meets the latest offer first. The cost keeps
    // the value as it was when the offer began.
    sales(world).unshift({
      id: nextSale(world),
      area,
      seller: me.user_code,
      price,
      cost: value,
      card: `${bank}（尾号${number.slice(-4)}）`,
      begun: world.now(),
      gone: false,
    })
  }),
  'GET landlord/sellDetail': answer<typeof territoryApi.landlordsellDetaillApi>((call) => {
    const sale = ownSales(call).find(({ area }) => area === call.data.area_code)
    if (!sale) throw refuse(500, '没有出售记录')
    return {
      id: sale.id,
      sell_price: yuan(sale.price),
      remit_price: yuan(payoutOf(sale)),
      sell_plan: planOf(call.world.now(), sale),
    }
  }),
  'POST landlord/withdrewSell': answer<typeof territoryApi.landlordWithdrewSellApi>((call) => {
    const sale = ownSales(call).find(({ id }) => String(id) === String(call.data.id))
    if (!sale) throw refuse(500, '没有出售记录')
    if (sale.sold) throw refuse(500, '领地已售出，无法撤回')
    sale.gone = true
  }),
  /** Only what is sold can go from the list. */
  'DELETE landlord/del': answer<typeof territoryApi.landlordDelApi>((call) => {
    // The test for sold belongs inside the search: an area bought back and offered again has a
    // newer, open sale in front, which would otherwise hide the sold one.
    const sold = ownSales(call).find(({ area, sold }) => sold && area === call.data.area_code)
    if (!sold) throw refuse(500, '没有出售记录')
    sold.gone = true
  }),
})
