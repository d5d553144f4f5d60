// Messages that were sent over a connection and that the server hasn't repeated yet. A dead connection swallows them in silence. So what the
// history lacks after a reconnection is sent again, and goes back into the field if that fails, too.
import type { TalkFrame } from '@/infrastructure/utils/web-socket'
import { on } from '@/platform/events'
import { usePage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { toast } from '@/platform/ui'
import type { useGroupSocket } from './group-socket'
import { useTyped } from './typed'

/** A message as the server repeats it to everybody. */
interface Heard {
  msg_id: number
  msg_type: string
  content: string
  sender_id: string
  is_revoke?: number
}

interface Waiting {
  frame: TalkFrame
  /** The newest message at the time of sending: the own one comes after it. */
  after: number
  tries: number
  /** Of a text: whether it has arrived, see `useTyped`. */
  ended?: (hasArrived: boolean) => void
}

/** How long the server may take to repeat a message, in ms. */
const patience = 8000
const most = 2

/** `chat`: whose text it is, see `useTyped`. */
export function useOutbox(
  chat: string,
  socket: () => Pick<ReturnType<typeof useGroupSocket>, 'lost' | 'send' | 'renew' | 'settle'>,
) {
  const page = usePage()
  const { underway } = useTyped(chat)
  const { user_code: me } = storage.get('userInfo') ?? {}
  let waiting: Waiting[] = []
  let newest = 0
  /**
   * After a reconnection nothing is sent while the history is awaited: it may hold what is waiting, and the order must stay. If it can't
   * be had, only what may have arrived goes on waiting for it.
   */
  let history: 'awaited' | 'known' | 'missing' = 'awaited'
  let timer: ReturnType<typeof setTimeout> | undefined

  function changed() {
    clearTimeout(timer)
    if (waiting.length || history === 'awaited') timer = setTimeout(() => socket().renew(), patience)
    socket().settle()
  }

  function out(one: Waiting) {
    if (history === 'awaited' || (history === 'missing' && one.tries) || !socket().send(one.frame)) return false
    one.after = newest
    one.tries += 1
    return true
  }
  function drop(one: Waiting, hasArrived = true) {
    waiting = waiting.filter((other) => other !== one)
    one.ended?.(hasArrived)
  }
  // Whoever comes back after a lost session has them in the field.
  on('user-came', () => {
    waiting = waiting.filter(({ ended }) => !ended)
  })

  function hear({ msg_id, msg_type, content, sender_id, is_revoke }: Heard, isOld = false) {
    // What the server tells this user alone may have no number.
    if (msg_id > newest) newest = msg_id
    if (sender_id !== me || is_revoke === 1) return
    const own = waiting.filter(({ frame, after, tries }) => tries && msg_id > after && frame.data.msg_type === msg_type)
    // The server may have changed some words. What was sent without a history is told from older messages by nothing else.
    const heard = own.find(({ frame }) => frame.data.content === content) ?? own.find(({ after }) => after || !isOld)
    if (!heard) return
    drop(heard)
    for (const one of waiting) one.after = Math.max(one.after, msg_id)
  }

  return {
    some: () => waiting.length > 0,
    /**
     * What is said while the chat is still loading goes out after that. Without a connection a text isn't taken, and the user knows
     * why; what was uploaded for it waits.
     */
    say(frame: TalkFrame) {
      const one: Waiting = { frame, after: 0, tries: 0 }
      const isText = frame.data.msg_type === 'text'
      const isLost = !out(one) && socket().lost
      const isTaken = !isLost || !isText
      if (isTaken) {
        if (isText) one.ended = underway(frame.data.content)
        waiting.push(one)
      }
      // Who has left the chat during the upload has no connection by now, and gets a new one.
      if (isLost && page.onTop.value) toast(isTaken ? '连接已断开，恢复后自动发送' : '连接已断开，请稍后再发')
      changed()
      return isTaken
    },
    hear(record: Heard) {
      hear(record)
      changed()
    },
    /** The server didn't want the first one, or wants none any more, and has told why. */
    refused({ all = false } = {}) {
      for (const one of waiting.slice(0, all ? undefined : 1)) drop(one, false)
      changed()
    },
    /** There is a new connection, or another try to load its history: `asked` brings undefined if it could not be had. */
    async opened(asked: Promise<readonly { record?: Heard }[] | undefined>) {
      if (waiting.length || history === 'missing') history = 'awaited'
      const messages = await asked
      for (const { record } of messages ?? []) if (record) hear(record, true)
      if (history === 'awaited') {
        history = messages ? 'known' : 'missing'
        for (const one of waiting) {
          if (!messages || one.tries < most) out(one)
          else {
            drop(one, false)
            toast('消息没有发出，请重新发送')
          }
        }
      }
      changed()
    },
  }
}
