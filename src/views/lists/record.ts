// The one record of a server that a page is about. Until it is there <list-foot> has the skeleton, and the way to try again:
//
//     const shop = useRecord(async () => (await api.getShop({ id: query.id })).data)
//     <shop-card v-if="shop.data" :shop="shop.data" />
//     <list-foot v-else :list="shop" />
//
// `ask` only asks. Its answer may be outdated when it comes, or find nobody there any more. What it is to set off, such as a
// countdown or a first choice, stands in `arrived`: it runs for the answers that count, before they show. When there is no such record, or
// no longer, `refused` leads away, once the reason has been read. A page that is about nothing else takes `usePageRecord`, which leads back.
//
// Nobody is led away by a server that is busy and refuses everything: what has been shown stays, and the rest can be asked for again.
//
// Where taps ask for something else, such as a month or a word to search for, that question is a value, see `useRecordOf`.
//
// Whoever decides about a record decides about what they have read: `decide` reads it again first.
//
//     await application.decide(applicationRows, () => auditApplicationApi({ … }))
//
// When something on the page was refused or got no answer, the record is asked for again by itself. Then, and while it is polled,
// `arrived` runs only if it has changed: what it has chosen before is the user's choice by now.
import { computed, getCurrentScope, onScopeDispose, reactive, ref, toValue, watch, type Ref } from 'vue'
import { isRefusal, isUnanswered, logMistake, noAnswer, tellFailure } from '@/infrastructure/request/failure'
import { LoginNeeded } from '@/infrastructure/request/session'
import { on } from '@/platform/events'
import { onRenewal, usePage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import type { Failed } from './paged-list'

export interface RecordState<Data> {
  /** Pages set it to what they have changed of it: what was asked for before no longer counts then. */
  data: Data | undefined
  readonly loading: boolean
  readonly failed: Failed
  /** Why, as the server says it. */
  readonly reason: string
  readonly empty: boolean
  /** It has come, or could not be had, once. What stands below it waits for that, and stays from then on. */
  readonly begun: boolean
  /** Brings it up to date. What is held stays until the new one is there. */
  load: () => Promise<void>
  /** The same on return: `onShow(shop.refresh)`. The first answer, which is still on its way when a page opens, is up to date. */
  refresh: () => Promise<void>
  /** The same for `usePoll`, which asks again by itself: nobody is told each time that nothing has come yet. */
  poll: () => Promise<void>
  /** What is held goes, and comes anew. */
  reset: () => Promise<void>
  /**
   * Does `work` if the record still reads as the user sees it. What has changed meanwhile is shown instead, and nothing is decided.
   * `read` gives what they go by: a number of visitors, for example, may be another one by then.
   */
  decide: <Reply>(read: (data: Data) => unknown, work: () => Promise<Reply>) => Promise<Reply>
  /** For <list-foot>. */
  readonly next: () => Promise<void>
}

/** Servers write an empty array, or null, for a record that there isn't. */
const isThere = (answer: unknown) =>
  typeof answer === 'object' ? Object.keys(answer ?? {}).length > 0 : answer !== undefined

export function useRecord<Data>(
  ask: () => Promise<Data>,
  arrived?: (data: Data) => unknown,
  refused?: () => unknown,
): RecordState<Data> {
  const data = ref() as Ref<Data | undefined>
  const state = reactive({ loading: false, failed: false as Failed, reason: '', empty: false, begun: false })
  let run = 0
  const user = () => storage.get('userInfo')?.user_code
  let readBy: string | undefined
  let lastFailure: unknown
  /** A new look at it is under way, also when a poll or a renewal has overtaken that. */
  let isLook = false
  const noteRequest = onRenewal(() => void request(true))
  /** What is asked or refused by now no longer counts. */
  function forget() {
    run += 1
    lastFailure = undefined
    isLook = false
  }
  if (getCurrentScope()) onScopeDispose(forget)

  /** It takes a while. What is refused meanwhile, such as a second tap, changes nothing about it. */
  async function leaveIfGone(isTold: boolean) {
    if (!refused) return
    const { isGone } = await import('@/infrastructure/utils/gone')
    if (!(await isGone(ask)) || !isRefusal(lastFailure)) return
    // Nobody's page goes without a word.
    if (!isTold) tellFailure(lastFailure)
    // Another look may be under way.
    lastFailure = undefined
    void refused()
  }

  async function request(polls: boolean) {
    run += 1
    const mine = run
    const { renews, isSilent } = noteRequest()
    isLook ||= !polls && !renews
    Object.assign(state, { loading: true, failed: false, reason: '' })
    try {
      const answer = await ask()
      if (mine !== run) return
      readBy = user()
      lastFailure = undefined
      // What is the same stays itself: one of its rows may be the user's choice.
      if (isLook || JSON.stringify(answer) !== JSON.stringify(data.value)) {
        isLook = false
        arrived?.(answer)
        data.value = isThere(answer) ? answer : undefined
      }
      Object.assign(state, { loading: false, empty: !data.value, begun: true })
    } catch (error) {
      if (mine !== run) return
      isLook = false
      const failed = error instanceof LoginNeeded ? 'as a guest' : true
      Object.assign(state, { loading: false, failed, reason: isRefusal(error) ? error : '', empty: false, begun: true })
      if (error instanceof Error) logMistake('record', error)
      // The server's reason: goods that are sold out, a post that is gone. A poll doesn't repeat it.
      else if (isRefusal(error)) {
        const isNews = !polls || error !== lastFailure
        // What was tapped has told a reason of its own.
        if (isNews && !isSilent) tellFailure(error)
        if (isNews) void leaveIfGone(!isSilent)
      }
      // Nobody reads of a failure where something has worked, and only the look at it afterwards hasn't.
      else if (!polls && !data.value) tellFailure(isUnanswered(error) ? noAnswer : error)
      lastFailure = error
    }
  }
  const load = () => request(false)
  void load()
  // The same user has logged in again, and keeps what they have typed.
  on('user-came', () => {
    if (!data.value || readBy !== user()) void load()
  })

  const held = computed({
    get: () => data.value,
    set(changed) {
      forget()
      Object.assign(state, { loading: false, begun: true })
      data.value = changed
    },
  })

  return reactive({
    data: held,
    load,
    refresh: async () => {
      if (data.value || !state.loading) await load()
    },
    next: load,
    poll: () => request(true),
    reset() {
      data.value = undefined
      state.empty = false
      return load()
    },
    async decide(read: (data: Data) => unknown, work: () => Promise<unknown>) {
      const seen = JSON.stringify(read(data.value!))
      const now = await ask()
      if (JSON.stringify(read(now)) === seen) return work()
      held.value = now
      throw '内容刚有变化，请看过后再决定'
    },
    loading: computed(() => state.loading),
    failed: computed(() => state.failed),
    reason: computed(() => state.reason),
    empty: computed(() => state.empty),
    begun: computed(() => state.begun),
  }) as RecordState<Data>
}

/** The same for what its page can't be without: once that is gone it leads back, or wherever `lead` leads. */
export function usePageRecord<Data>(ask: () => Promise<Data>, lead?: () => unknown) {
  const page = usePage()
  return useRecord(ask, undefined, lead ?? (() => page.leave(1500, page.back)))
}

/**
 * The same where the user asks for one thing after the other. With each new question what belonged to the last one goes:
 *
 *     const sums = useRecordOf(month, async (month) => (await api.getSums({ month })).data)
 *     <month-picker v-model="month" />
 */
export function useRecordOf<Question, Data>(
  question: Ref<Question> | (() => Question),
  ask: (question: Question) => Promise<Data>,
) {
  const record = useRecord(() => ask(toValue(question)))
  watch(question, record.reset)
  return record
}
