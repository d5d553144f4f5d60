// A chat page's own line to customer service. A break is told once, when the page is in sight, and the user decides whether to go on.
// Phones end the lines of an app that lies behind: those are opened anew without a question.
import { onScopeDispose, ref, watch } from 'vue'
import { readServiceMessage, type MsnType, type ServiceMessage } from '@/api/mall/service'
import { hasServiceApi } from '@/api/mall/user'
import type { Id } from '@/api/shared'
import { appConfig } from '@/app/settings'
import { isRefusal, isUnanswered } from '@/infrastructure/request/failure'
import { Cache } from '@/infrastructure/request/mall-cache'
import { isGone } from '@/infrastructure/utils/gone'
import { findServer, watchCuts } from '@/platform/network'
import { usePage } from '@/platform/pages'
import { openSocket } from '@/platform/socket'
import { dialog } from '@/platform/ui'
import { useShown } from '@/views/page/timing'

interface Place {
  mer_id: Id
  /** For the staff: the buyer. */
  uid?: Id
}
interface Content {
  msn: string | number
  msn_type: MsnType
}

type ReceivedFrame =
  | { type: 'socket_open' }
  | { type: 'chat' | 'reply' | 'send_chat'; data: ServiceMessage }
  | { type: 'err_tip'; data: string }

type SentFrame =
  | { type: 'ping' }
  | { type: 'chat_start' | 'service_chat_start' | 'chat_end' | 'service_chat_end'; data: Place }
  | { type: 'send_chat' | 'service_chat'; data: Place & Content }

interface Options {
  received: (message: ServiceMessage) => void
  /** The talk is open, for the first time or again. */
  opened: () => void
  lost: () => void
}

export function useServiceSocket(place: Place, { received, opened, lost }: Options) {
  const page = usePage()
  const isStaff = place.uid !== undefined
  let socket: ReturnType<typeof openSocket<ReceivedFrame, SentFrame>> | undefined
  let over = false
  const noConnection = '连接失败,是否重新连接'

  function hear(frame: ReceivedFrame) {
    if (frame.type === 'socket_open') {
      socket?.send({ type: isStaff ? 'service_chat_start' : 'chat_start', data: place })
      opened()
    } else if (frame.type === 'err_tip') void dialog({ title: '提示', content: frame.data, showCancel: false })
    else if (['chat', 'reply', 'send_chat'].includes(frame.type) && frame.data) received(readServiceMessage(frame.data))
  }

  /** What the user has not been asked about yet. */
  const broken = ref('')
  let byPhone = false

  function open() {
    let stood = false
    const wasCut = watchCuts()
    // The mall's session may have been renewed since the last time. The token is no part of any log.
    socket = openSocket(`${appConfig.serviceSocket}&token=${Cache.get('LOGIN_STATUS_TOKEN') ?? ''}`, {
      heartbeat: { frame: { type: 'ping' }, ms: 10_000 },
      received: hear,
      opened() {
        stood = true
      },
      lost() {
        socket = undefined
        lost()
        byPhone = stood && wasCut()
        broken.value = stood ? '连接断开，是否重新连接' : noConnection
      },
    })
  }

  /** Asks first whether anybody serves: that renews a session which has run out, too. */
  async function connect() {
    const ask = () => hasServiceApi(place.mer_id)
    try {
      await ask()
      if (!over && !socket) open()
    } catch (failure) {
      const isBusy = isRefusal(failure) && !(await isGone(ask))
      if (!isUnanswered(failure) && !isBusy) throw failure
      broken.value = noConnection
    }
  }

  const shown = useShown()
  let isAsking = false
  watch([shown, broken], async () => {
    const content = broken.value
    if (!shown.value || !content || isAsking) return
    isAsking = true
    const goesOn = (byPhone && (await findServer())) || (await page.ask({ title: '提示', content }))
    isAsking = byPhone = false
    if (over) return
    broken.value = ''
    if (goesOn)
      connect().catch(() => {
        broken.value = noConnection
      })
    else page.back()
  })

  onScopeDispose(() => {
    over = true
    socket?.close({ type: isStaff ? 'service_chat_end' : 'chat_end', data: place })
  })

  return {
    connect,
    /** False when there is no connection: what was to be said must stay where it is. */
    send: (msn: string | number, msn_type: MsnType) =>
      socket?.send({ type: isStaff ? 'service_chat' : 'send_chat', data: { msn, msn_type, ...place } }) ?? false,
  }
}
