// The shortcuts of the start page: at once as they were last seen, then as the server has them.
import { computed, reactive, ref, toRefs, watch } from 'vue'
import type { UserEntry } from '@/api/content/home'
import { isReviewMode } from '@/infrastructure/utils/review-mode'
import { onRenewal, usePage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { useHomeStore } from '@/store/modules/home'
import { useMainStore } from '@/store/modules/main'
import { useMineStore } from '@/store/modules/mine'
import { fixedEntries } from './fixed-entries'

/** Longer than this nobody looks at a skeleton: then the fixed shortcuts must do. */
const patienceMs = 3000
/** Twice as long after each further failure, up to a limit: some of them are told to the user. */
const firstRetryMs = 10_000
const lastRetryMs = 600_000

const isLoggedIn = () => Boolean(storage.get('isLogin'))

function heldEntries() {
  const held = storage.get('user_entries')
  return held?.is_login === isLoggedIn() && Array.isArray(held.list) ? held.list.filter((row) => row?.id) : []
}

export function useEntries() {
  const page = usePage()
  const home = useHomeStore()
  const mine = useMineStore()
  const main = useMainStore()

  const rows = ref<UserEntry[]>(heldEntries())
  const state = reactive({
    loggedIn: isLoggedIn(),
    /** Nothing until it is known. */
    review: undefined as boolean | undefined,
    loading: false,
    failed: false,
    impatient: false,
  })

  function keep(list: UserEntry[]) {
    rows.value = list
    storage.set('user_entries', { is_login: state.loggedIn, list })
  }

  async function decideReview() {
    state.review = await isReviewMode()
  }

  /** What the server doesn't have yet: until then it tells how they were before. */
  let unsaved: UserEntry[] | undefined

  let run = 0
  let retryMs = firstRetryMs
  async function load() {
    const current = ++run
    const before = unsaved ? undefined : rows.value
    state.loading = true
    const hurry = setTimeout(() => {
      state.impatient = true
    }, patienceMs)
    try {
      const [{ is_login, list }] = await Promise.all([home.userEntriesList(), decideReview()])
      if (current !== run) return
      // Their user has sorted them meanwhile.
      if (rows.value !== before) return void inTurn(load)
      state.loggedIn = is_login
      keep(list)
      state.failed = false
      retryMs = firstRetryMs
      if (is_login) storage.set('is_push_message', false)
    } catch {
      if (current !== run) return
      state.failed = true
      page.later(retryMs, () => {
        if (current === run) void load()
      })
      retryMs = Math.min(retryMs * 2, lastRetryMs)
    } finally {
      clearTimeout(hurry)
      if (current === run) Object.assign(state, { loading: false, impatient: false })
    }
  }

  // Somebody else's shortcuts go at once.
  watch(
    () => `${mine.isLogin} ${main.token}`,
    () => {
      state.loggedIn = isLoggedIn()
      rows.value = heldEntries()
      unsaved = undefined
      void load()
    },
    { immediate: true },
  )

  /** Changes reach the server in the order in which they were made. What it refuses is put right by a load after them. */
  let last: Promise<unknown> = Promise.resolve()
  const inTurn = (change: () => Promise<unknown>) => (last = last.catch(() => {}).then(change))
  onRenewal(() => void inTurn(load))
  function change(list: UserEntry[], save: () => Promise<unknown>) {
    keep(list)
    unsaved = list
    return inTurn(() =>
      save().finally(() => {
        if (unsaved === list) unsaved = undefined
      }),
    )
  }

  /** The fixed shortcuts stand in during a review, and while there is nothing better. */
  const fixed = computed(() => Boolean(state.review || (!rows.value.length && (state.failed || state.impatient))))

  return reactive({
    ...toRefs(state),
    fixed,
    shown: computed(() => (fixed.value ? fixedEntries : rows.value)),
    waiting: computed(() => state.loading && !fixed.value && !rows.value.length),
    load,
    decideReview,
    remove(row: UserEntry) {
      return change(
        rows.value.filter((one) => one !== row),
        () => home.userEntriesDelete({ id: row.id }),
      )
    },
    move(from: number, to: number) {
      const list = [...rows.value]
      list.splice(to, 0, ...list.splice(from, 1))
      return change(list, () => home.userEntriesSort({ ids: list.map(({ id }) => id) }))
    },
  })
}
