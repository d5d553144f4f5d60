// Pieces of an order's lines that are chosen: which lines, and how many of each. All that is open is chosen at first.
import { computed, reactive, watch } from 'vue'
import type { SoldLine } from '@/api/mall/merchant-orders'
import { useTicks } from '@/views/goods/ticks'

/** How many pieces of each line are still to be handed over, sent or given back. */
export const openPieces = (lines: readonly SoldLine[] = []) => lines.map(({ refund_num }) => refund_num)

export function usePieces(lines: () => readonly SoldLine[]) {
  const open = computed(() => lines().filter(({ refund_num }) => refund_num > 0))
  const ticks = useTicks(() => open.value.map(({ order_product_id }) => order_product_id))
  const counts = reactive(new Map<number, number>())
  // What was chosen outlasts a look at how the lines stand by now, as far as it is still open.
  watch(
    open,
    (now, before = []) => {
      const isNew = (id: number) => before.every(({ order_product_id }) => order_product_id !== id)
      for (const { order_product_id: id, refund_num } of now) {
        if (isNew(id)) ticks.set([id], true)
        counts.set(id, isNew(id) ? refund_num : Math.min(refund_num, counts.get(id)!))
      }
    },
    { immediate: true },
  )

  return reactive({
    ticks,
    chooseAll() {
      ticks.all = true
      for (const { order_product_id, refund_num } of open.value) counts.set(order_product_id, refund_num)
    },
    numberOf: ({ order_product_id }: SoldLine) => counts.get(order_product_id) ?? 0,
    /** One more or less, between one and all that are open. */
    step({ order_product_id: id, refund_num }: SoldLine, up: boolean) {
      counts.set(id, Math.min(refund_num, Math.max(1, counts.get(id)! + (up ? 1 : -1))))
    },
    /** Nothing that is open is left out. */
    isAll: computed(() =>
      open.value.every(({ order_product_id: id, refund_num }) => ticks.isOn([id]) && counts.get(id) === refund_num),
    ),
    chosen: computed(() => ticks.chosen.map((id) => ({ id, number: counts.get(id)! }))),
  })
}

export type PiecesState = ReturnType<typeof usePieces>
