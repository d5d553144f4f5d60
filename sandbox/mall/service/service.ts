// Customer service as the app asks for it. What is said meanwhile comes over the websocket.
import type {
  getServiceHistoryApi,
  getServiceListApi,
  getServiceUserListApi,
  getStaffHistoryApi,
} from '@/api/mall/service'
import type { hasServiceApi } from '@/api/mall/user'
import { answer, mallPaged, operations, type Call } from '../../core/server'
import { storeBy } from '../../trade/records'
import { operate, staffedStore } from '../../trade/rights'
import { personBy } from '../../world/people'
import { talkOf, talks, toConversation, toMessage, type Side, type Talk } from './talks'

function conversations({ world, data }: Call, side: Side, fits: (talk: Talk) => boolean) {
  // Merely opening a talk creates it, so empty ones are left out; the sorting also needs a last
  // message in each. The filter has made a new array, so sorting by the latest message doesn't
  // reorder the shared one.
  const own = talks(world)
    .filter((talk) => talk.said.length && fits(talk))
    .sort((one, other) => other.said.at(-1)!.at - one.said.at(-1)!.at)
  return mallPaged(own, data, (talk) => toConversation(world, talk, side))
}

/** The store in the path, for its staff; the mall itself for its operators. */
export function servedStore(call: Call) {
  // A mer_id of 0 means the mall. operate is called for its check alone, and 0 is then the store
  // that the mall's talks are kept under.
  if (Number(call.params.mer_id)) return staffedStore(call).id
  operate(call)
  return 0
}

export default operations({
  'GET has_service/:id': answer<typeof hasServiceApi>(({ world, params }) => {
    if (Number(params.id)) storeBy(world, params.id)
  }),
  'GET service/list': answer<typeof getServiceListApi>((call) =>
    conversations(call, 'buyer', ({ buyer }) => buyer === call.me.user_code),
  ),
  'GET service/user_list/:mer_id': answer<typeof getServiceUserListApi>((call) => {
    const store = servedStore(call)
    return conversations(call, 'staff', (talk) => talk.store === store)
  }),
  'GET service/history/:mer_id': answer<typeof getServiceHistoryApi>(({ world, me, params, data }) => {
    const talk = talkOf(world, Number(params.mer_id), me.user_code)
    // Pages count from the newest message, but each is shown oldest first, hence the two
    // reversals. Of 50 messages at 20 a page, the first page holds 31 to 50 in that order.
    // toReversed copies, so the talk itself keeps its order.
    const { list, count } = mallPaged(talk.said.toReversed(), data)
    return { list: list.reverse().map((said) => toMessage(world, talk, said)), count }
  }),
  'GET service/mer_history/:mer_id/:uid': answer<typeof getStaffHistoryApi>((call) => {
    const { world, params, data } = call
    const talk = talkOf(world, servedStore(call), personBy(world, 'mall_uid', params.uid)?.user_code ?? '')
    // Staff page by message and not by page number, so messages that arrive meanwhile don't shift
    // anything. With numbers 1 to 50, last_id 31 and limit 20 they get 11 to 30; without last_id,
    // the latest 20. count stays the length of the whole talk.
    const older = talk.said.filter(({ id }) => !data.last_id || id < Number(data.last_id))
    return {
      list: older.slice(-Number(data.limit)).map((said) => toMessage(world, talk, said)),
      count: talk.said.length,
    }
  }),
})
