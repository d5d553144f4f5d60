// A row of cards that moves on by itself, one card at a time, and from its end back to the beginning.
import { useTemplateRef } from 'vue'
import { usePoll } from '@/views/page/timing'

/** `name` is the row's template ref. */
export function useStroll(name: string, mayMove = () => true) {
  const row = useTemplateRef<HTMLElement>(name)
  usePoll(() => {
    const { firstElementChild: first, scrollLeft, scrollWidth, clientWidth } = row.value ?? {}
    if (!first || !mayMove() || row.value!.matches(':active, :focus-within')) return
    const step = first.getBoundingClientRect().width + parseFloat(getComputedStyle(row.value!).columnGap || '0')
    row.value!.scrollTo({ left: scrollLeft! + clientWidth! + 1 < scrollWidth! ? scrollLeft! + step : 0, behavior: 'smooth' })
  }, 3000).start()
}
