// Customer service while it happens. Each connection belongs to the one talk that its page has open.
import type { MsnType } from '@/api/mall/service'
import { Refusal } from '../core/server'
import { socket } from '../core/sockets'
import { enter, markRead, present, say, talkOf, type Side } from '../mall/service/talks'
import { storeBy } from '../trade/records'
import { serves } from '../trade/rights'
import { operator, personBy } from '../world/people'

/**
 * Comes from the page as it is, so the ids are turned into numbers or looked up before use.
 */
interface Sent {
  mer_id?: unknown
  uid?: unknown
  msn?: unknown
  msn_type?: MsnType
}

export default socket('service', 'mall', ({ world, person, send, onFrame, onClose }) => {
  const { user_code } = person
  const open = present(world)
  // What this connection has put into `open`. The same object is needed to take it out again.
  let entry: Parameters<typeof open.add>[0] | undefined

  const leave = () => {
    if (entry) open.delete(entry)
  }

  // A buyer reaches only their own talk with a store. Staff name the buyer by uid and must serve
  // that store; for store 0 only the operator counts as staff. Otherwise there is no talk, and the
  // frame is dropped without a reply.
  function talkIn({ mer_id, uid }: Sent, side: Side) {
    const store = Number(mer_id)
    if (side === 'buyer') return talkOf(world, store, user_code)
    const isStaff = store ? serves(storeBy(world, store), user_code) : user_code === operator.user_code
    const buyer = personBy(world, 'mall_uid', uid)
    return isStaff && buyer ? talkOf(world, store, buyer.user_code) : undefined
  }

  onFrame(({ type, data }) => {
    const sent = (data ?? {}) as Sent
    // 'service_send_chat' is 'send_chat' from the staff's side; without the prefix it is the
    // buyer's.
    const side = String(type).startsWith('service_') ? 'staff' : 'buyer'
    const what = String(type).replace('service_', '')
    try {
      const talk = ['chat_start', 'send_chat', 'chat'].includes(what) ? talkIn(sent, side) : undefined
      if (what === 'chat_end') leave()
      if (!talk) return
      if (what === 'chat_start') {
        // The former talk is left first, so one connection is never present in two.
        leave()
        entry = { talk, side, send }
        open.add(entry)
        markRead(talk, side)
        if (side === 'buyer') enter(world, talk)
      } else say(world, talk, side, person, sent.msn_type!, String(sent.msn ?? ''))
    } catch (refusal) {
      if (!(refusal instanceof Refusal)) throw refusal
      send({ type: 'err_tip', data: refusal.message })
    }
  })
  // A lost connection sends no 'chat_end', so closing has to clear the entry as well.
  onClose(leave)
  send({ type: 'socket_open' })
})
