// Goods that the user likes or has looked at, stores that the user follows.
import type {
  batchCreateRelationApi,
  batchDeleteRelationApi,
  createRelationApi,
  deleteHistoryApi,
  deleteRelationApi,
  getFavouriteGoodsApi,
  getFollowedStoresApi,
  getHistoryApi,
  logVisitApi,
} from '@/api/mall/products'
import type { ProductKind } from '@/api/mall/shared'
import { answer, mallPaged, operations, saying, type Call } from '../../core/server'
import { dateText, timeText, type World } from '../../core/world'
import { favourites, setFavourite, visit, visits } from '../../trade/favourites'
import { isOnShelf, shelfOf } from '../../trade/products'
import { goodsBehind } from '../../trade/quotes'
import { productBy, storeBy, trade } from '../../trade/records'
import { storeCard } from '../stores/as-sent'
import { productCard, toBrief } from './as-sent'

const ownOf = ({ world, viewer }: Call, kind: 'goods' | 'store') =>
  favourites(world).filter((one) => one.kind === kind && one.person === viewer?.user_code)

function known(world: World, id: number) {
  const product = productBy(world, id)
  return { ...productCard(world, product), spu_id: id, status: isOnShelf(product) ? (1 as const) : (0 as const) }
}

function relate(on: boolean) {
  return ({ world, me, data }: Call) => {
    // An activity is liked for its goods.
    const isStore = Number(data.type) === 10
    const ids = [data.type_id]
      .flat()
      .map((id) => goodsBehind(world, { kind: Number(data.type) as ProductKind, id: Number(id) }))
    setFavourite(world, me.user_code, isStore ? 'store' : 'goods', ids, on)
    return saying(isStore ? (on ? '关注成功' : '已取消关注') : on ? '收藏成功' : '取消收藏成功')
  }
}

export default operations({
  'POST user/relation/create': answer<typeof createRelationApi>(relate(true)),
  'POST user/relation/delete': answer<typeof deleteRelationApi>(relate(false)),
  'POST user/relation/batch/create': answer<typeof batchCreateRelationApi>(relate(true)),
  'POST user/relation/batch/delete': answer<typeof batchDeleteRelationApi>(relate(false)),
  'GET user/relation/product/lst': answer<typeof getFavouriteGoodsApi>((call) =>
    mallPaged(ownOf(call, 'goods'), call.data, ({ id }) => ({ type_id: id, spu: known(call.world, id) })),
  ),
  'GET user/relation/merchant/lst': answer<typeof getFollowedStoresApi>((call) => {
    const { world, data } = call
    return mallPaged(ownOf(call, 'store'), data, ({ id }) => {
      const store = storeBy(world, id)
      const shown = shelfOf(world, id).slice(0, 4)
      return {
        type_id: id,
        merchant: {
          ...storeCard(world, store),
          is_del: 0,
          mer_state: store.open ? 1 : 0,
          status: 1,
          showProduct: shown.map((product) => ({ ...toBrief(product), border_pic: '' })),
        },
      }
    })
  }),

  'POST common/visit': answer<typeof logVisitApi>(({ world, viewer, data }) => {
    const id = Number(/goods_details\/index\?(?:.*&)?id=(\d+)/.exec(String(data.page))?.[1])
    if (viewer && trade(world).products.some((product) => product.id === id)) visit(world, viewer.user_code, id)
  }),
  'GET user/history': answer<typeof getHistoryApi>(({ world, me, data }) => {
    const own = visits(world).filter(({ person }) => person === me.user_code)
    const days = [...new Set(own.map(({ at }) => dateText(at)))]
    const { list } = mallPaged(days, data, (date) => ({
      date,
      list: own
        .filter(({ at }) => timeText(at).startsWith(date))
        .map(({ id, product }) => ({ user_history_id: id, spu: known(world, product) })),
    }))
    return { list, count: own.length }
  }),
  'POST user/history/batch/delete': answer<typeof deleteHistoryApi>(({ world, me, data }) => {
    const ids = [data.history_id].flat().map(Number)
    const all = visits(world)
    const kept = all.filter(({ id, person }) => person !== me.user_code || !ids.includes(id))
    all.splice(0, all.length, ...kept)
    return saying('删除成功')
  }),
})
