// A row of cards that scrolls by itself, one card at a time, in a loop: some cards are repeated beyond both ends, and a row that gets there jumps
// back to the same cards in its middle.
import { computed, useTemplateRef, watch } from 'vue'
import { useShown } from '@/views/page/timing'

/** `name` is the row's template ref. No more cards than can be seen at once stay where they are. */
export function useStroll<Card>(name: string, own: () => readonly Card[], seen: number) {
  const row = useTemplateRef<HTMLElement>(name)
  /** How many cards are repeated at either end: one more than is visible, for those that are partly visible at the edges. */
  const again = computed(() => (own().length > seen ? seen + 1 : 0))
  const cards = computed(() =>
    again.value ? [...own().slice(-again.value), ...own(), ...own().slice(0, again.value)] : own(),
  )

  /** From one card to the next, in px. */
  function step({ firstElementChild: first, lastElementChild: last, children }: HTMLElement) {
    return ((last as HTMLElement).offsetLeft - (first as HTMLElement).offsetLeft) / (children.length - 1)
  }
  /** The place in the row of the card in view. */
  const at = () => (again.value && row.value ? Math.round(row.value.scrollLeft / step(row.value)) || 0 : 0)

  function settle() {
    if (!again.value || !row.value) return
    const beyond = at() < again.value ? 1 : at() >= again.value + own().length ? -1 : 0
    if (beyond) row.value.scrollLeft += beyond * own().length * step(row.value)
  }
  function move() {
    if (!again.value || !row.value || row.value.matches(':active, :focus-within')) return
    // Not every phone tells when a finger's movement has ended.
    settle()
    row.value.scrollTo({ left: (at() + 1) * step(row.value), behavior: 'smooth' })
  }
  watch(
    [row, again],
    ([element]) => {
      if (element && again.value) element.scrollLeft = again.value * step(element)
    },
    { flush: 'post' },
  )
  watch(useShown(), (shown, _, onCleanup) => {
    const timer = shown ? setInterval(move, 3000) : undefined
    onCleanup(() => clearInterval(timer))
  })

  return {
    cards,
    /** For the end of each movement. */
    settle,
    /** Which of its own cards is in view. */
    current: () => (at() - again.value + own().length) % own().length,
  }
}
