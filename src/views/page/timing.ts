// Polls and countdowns, which rest while their page is hidden, and work that must not run twice at once.
import { computed, onScopeDispose, reactive, ref, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { onHide, onShow } from '@/platform/pages'

/** For what may wait until the next frame is on the screen. */
export const afterPaint = (step: () => void) => {
  requestAnimationFrame(() => {
    setTimeout(step)
  })
}

/** Whether the page is on the screen: neither covered by another one nor in the background. */
export function useShown() {
  const shown = ref(false)
  onShow(() => {
    shown.value = true
  })
  onHide(() => {
    shown.value = false
  })
  return shown
}

/**
 * Runs something every so often, never while the last run is still under way. Starts with `start`, rests while the page
 * is hidden (unless it is to go on `covered`), goes on at once when it shows again and ends with the component.
 *
 * What is wanted at once waits for no run that hangs: a new one takes its place. What comes late can ask whether its run is the newest.
 */
export function usePoll(run: (isNewest: () => boolean) => unknown, ms: number, { covered = false } = {}) {
  const shown = covered ? ref(true) : useShown()
  let timer: ReturnType<typeof setTimeout> | undefined
  let wanted = false
  /** Identifies the present run. */
  let running: object | undefined

  async function turn() {
    const mine = (running = {})
    // A failing run doesn't end the polling.
    await Promise.resolve(() => mine === running)
      .then(run)
      .catch(() => {})
    if (mine !== running) return
    running = undefined
    plan(false)
  }
  function plan(atOnce: boolean) {
    clearTimeout(timer)
    if (wanted && shown.value && (atOnce || !running)) timer = setTimeout(turn, atOnce ? 0 : ms)
  }
  watch(shown, () => plan(true), { flush: 'sync' })
  const poll = {
    start(atOnce = false) {
      wanted = true
      plan(atOnce)
    },
    stop() {
      wanted = false
      running = undefined
      clearTimeout(timer)
    },
  }
  onScopeDispose(poll.stop)
  return poll
}

/** Countdowns that are due in the same quarter of a second share one timer: a list of them is redrawn once a second instead of once a row. */
const sleepers = new Map<number, Set<() => void>>()
function wakeAt(time: number, wake: () => void) {
  const moment = Math.ceil(time / 250) * 250
  const group = sleepers.get(moment) ?? new Set()
  if (!sleepers.has(moment)) {
    sleepers.set(moment, group)
    setTimeout(() => {
      if (sleepers.get(moment) === group) sleepers.delete(moment)
      group.forEach((each) => each())
    }, moment - Date.now())
  }
  group.add(wake)
  return () => {
    group.delete(wake)
    if (!group.size) sleepers.delete(moment)
  }
}

/**
 * The time left until a deadline in ms, read from the clock, so that a sleeping phone doesn't stretch it. A deadline that
 * passes while the page is hidden is told when it shows again. The phone's clock may be wrong, so `onEnd` asks the server how things
 * stand, and ends nothing by itself.
 */
export function useCountdown(deadline: MaybeRefOrGetter<number | undefined>, onEnd?: () => void) {
  const shown = useShown()
  const left = ref(0)
  let told: number | undefined
  let rest = () => {}
  function tick() {
    rest()
    const end = toValue(deadline)
    // A time that can't be read is none.
    left.value = Math.max(0, (end || 0) - Date.now())
    if (!end || !shown.value) return
    // Wakes just after the shown second changes.
    if (left.value) rest = wakeAt(Date.now() + (left.value % 1000 || 1000), tick)
    else if (told !== end) {
      told = end
      onEnd?.()
    }
  }
  watch([() => toValue(deadline), shown], tick, { immediate: true })
  onScopeDispose(() => rest())

  /** Whole seconds, counted up so that it starts at the full number and ends with 1. */
  const seconds = computed(() => Math.ceil(left.value / 1000))
  const hours = computed(() => Math.floor(seconds.value / 3600))
  const clockOf = (hours: number) =>
    [hours, Math.floor(seconds.value / 60) % 60, seconds.value % 60]
      .map((value) => String(value).padStart(2, '0'))
      .join(':')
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
