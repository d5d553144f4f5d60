// What players have won, and the counter where they redeem it.
import type { huntApi } from '@/api/earning/hunt'
import type { WinTreasure } from '@/api/earning/hunt-records'
import { answer, operations, paged, refuse } from '../../core/server'
import { timeText, type World } from '../../core/world'
import { storeBy } from '../../trade/records'
import { personOrGone } from '../../world/people'
import { codePicture } from '../../world/pictures'
import { originOf, prizeToRedeem, redeem, statusOf } from './prizes'
import { activityBy, findBy, hunt, placementBy, treasureBy, type Find } from './records'

/** Who gives a prize, as its player sees it. */
function giverOf(world: World, find: Find): Pick<WinTreasure, 'type' | 'win_treasure_sponsor' | 'game'> {
  // The prize's source decides between three shapes: won in a game, given by a store, or given by
  // a person. All of them carry the activity's name, and the result is spread into the prize by
  // prizeAsSent.
  const { store, activity } = originOf(world, find)
  const { name } = activityBy(world, activity)
  // A function, so that the store is looked up only in the branches that have one; a personal gift
  // has no store to find.
  const shop = () => {
    const { name: mer_name, address: mer_address, longitude: long, latitude: lat } = storeBy(world, store)
    return { mer_name, mer_address, long, lat }
  }
  // Games have to be ruled out first: only the remaining sources are read for a placement further
  // down.
  if ('game' in find.source) return { type: 'game', game: { merchant: shop(), activity: { name } } }
  if (store)
    return { type: 'treasure', win_treasure_sponsor: { cate: 'merchant', merchant: shop(), activity: { name } } }
  return {
    type: 'treasure',
    win_treasure_sponsor: {
      cate: 'personal',
      user: playerOf(world, placementBy(world, find.source.placement).sponsor),
      activity: { name },
    },
  }
}

export function playerOf(world: World, user_code: string) {
  const { nickname, avatar } = personOrGone(world, user_code)
  return { user_name: nickname, avatar }
}

/**
 * Name, type and price are read from the treasure at the time of asking, so its record must
 * outlast its deletion by the sponsor.
 */
function prizeAsSent(world: World, find: Find): WinTreasure {
  const { type, name, price } = treasureBy(world, find.treasure)
  return {
    id: find.id,
    ...giverOf(world, find),
    win_treasure_type: type,
    treasure: { name, unit_price: String(price) },
    status: statusOf(world, find),
    created_at: timeText(find.found_at),
    write_off_at: timeText(find.redeemed?.at),
    failure_at: timeText(find.until),
  }
}

export default operations({
  'GET hunt/treasure/myList': answer<typeof huntApi.treasureMyListApi>(({ world, me, data }) => {
    const { status = '' } = data
    // The status is worked out by statusOf for each find at every request, so the filter compares
    // with the current result, not with a stored field.
    const own = hunt(world).finds.filter(
      (find) => find.player === me.user_code && (status === '' || statusOf(world, find) === Number(status)),
    )
    return paged(own, data, (find) => prizeAsSent(world, find))
  }),
  'GET hunt/treasure/getQrCode': answer<typeof huntApi.getQrCodeApi>((call) => {
    const { world, me, data } = call
    const find = findBy(world, data.id)
    // Somebody else's find is refused before its code is put into a picture.
    if (find.player !== me.user_code) throw refuse(500, '宝藏不存在')
    return {
      ...prizeAsSent(world, find),
      qrcode_url: new URL(codePicture(`bzhx:${find.code}`), call.http.req.url).href,
    }
  }),
  'GET hunt/treasure/getChargeOffInfo': answer<typeof huntApi.getChargeOffInfoApi>(({ world, me, data }) => {
    // This shows the prize and its player to whoever stands at the counter; the separate chargeOff
    // call takes the same code and does the redeeming.
    const find = prizeToRedeem(world, me, data.verify_code)
    return { ...prizeAsSent(world, find), user: playerOf(world, find.player) }
  }),
  'POST hunt/treasure/chargeOff': answer<typeof huntApi.chargeOffApi>(({ world, me, data }) => {
    redeem(world, me, data.verify_code)
  }),
})
