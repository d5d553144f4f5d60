// Work that repeats, ends at a deadline or must not run twice at once.
import { computed, onScopeDispose, reactive, ref, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { onHide, onShow } from '@/platform/pages'

/**
 * Runs something every so often, never while the last run is still under way. Starts with `start`, rests while the page
 * is hidden (unless it is to go on `covered`) and ends with the component.
 */
export function usePoll(run: () => unknown, ms: number, { covered = false } = {}) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let wanted = false
  let round = 0

  async function turn(mine: number) {
    // A failure is the run's own business; the next turn comes all the same.
    await Promise.resolve().then(run).catch(() => {})
    if (mine === round) timer = setTimeout(turn, ms, mine)
  }
  function rest() {
    round += 1
    clearTimeout(timer)
  }
  function go(atOnce: boolean) {
    rest()
    if (atOnce) turn(round)
    else timer = setTimeout(turn, ms, round)
  }
  if (!covered) {
    onHide(rest)
    onShow(() => { if (wanted) go(true) })
  }
  const poll = {
    start(atOnce = false) {
      wanted = true
      go(atOnce)
    },
    stop() {
      wanted = false
      rest()
    },
  }
  onScopeDispose(poll.stop)
  return poll
}

/** The time left until a deadline in ms, read from the clock, so that a sleeping phone doesn't stretch it. */
export function useCountdown(deadline: MaybeRefOrGetter<number | undefined>, onEnd?: () => void) {
  const left = ref(0)
  let timer: ReturnType<typeof setTimeout> | undefined
  function tick() {
    clearTimeout(timer)
    left.value = Math.max(0, (toValue(deadline) ?? 0) - Date.now())
    // Wakes just after the shown second changes.
    if (left.value) timer = setTimeout(tick, left.value % 1000 || 1000)
    else onEnd?.()
  }
  watch(() => toValue(deadline), (end) => {
    if (end) return tick()
    clearTimeout(timer)
    left.value = 0
  }, { immediate: true })
  onScopeDispose(() => clearTimeout(timer))

  /** Whole seconds, counted up so that it starts at the full number and ends with 1. */
  const seconds = computed(() => Math.ceil(left.value / 1000))
  const hours = computed(() => Math.floor(seconds.value / 3600))
  const clockOf = (hours: number) => [hours, Math.floor(seconds.value / 60) % 60, seconds.value % 60]
    .map((value) => String(value).padStart(2, '0')).join(':')
  return reactive({
    seconds,
    /** All of it as "HH:MM:SS"; the hours may pass 99. */
    clock: computed(() => clockOf(hours.value)),
    /** The same in two parts: whole days, and the clock of the rest. */
    days: computed(() => Math.floor(hours.value / 24)),
    clockOfDay: computed(() => clockOf(hours.value % 24)),
  })
}

/**
 * Work that must not run twice at once, locked from the tap until its outcome. Buttons that show it: `action-button.vue`.
 * A failure is told to the user by whoever hears of it last, see `app/start.ts`.
 */
export function useAction<Values extends unknown[], Result>(work: (...values: Values) => Promise<Result>) {
  const action = reactive({
    busy: false,
    async run(...values: Values): Promise<Result | undefined> {
      if (action.busy) return undefined
      action.busy = true
      try {
        return await work(...values)
      } finally {
        action.busy = false
      }
    },
  })
  return action
}
