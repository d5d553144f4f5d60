// What lies in the buyer's cart: marks, numbers and what the marked lines cost.
import { computed, reactive, ref, watch } from 'vue'
import {
  changeCartApi,
  deleteCartApi,
  getCartCountApi,
  getCartListApi,
  type CartLine,
  type CartStore,
  type GoneLine,
} from '@/api/mall/checkout'
import { isRefusal } from '@/infrastructure/request/failure'
import { add, mul } from '@/infrastructure/utils/decimals'
import { on } from '@/platform/events'
import { storage } from '@/platform/storage'
import { useRecord } from '@/views/lists/record'

declare module '@/platform/storage' {
  interface StorageValues {
    /** Lines of the cart that its owner has left out of the next order. */
    cart_left: number[]
  }
}

export interface Line extends CartLine {
  /** Goes into the order. */
  check: boolean
}
export interface Store extends Omit<CartStore, 'list'> {
  list: Line[]
}

export function useCart() {
  const count = ref<number>()
  /** Numbers that the server has yet to accept, by line. They show at once. */
  const wanted = reactive(new Map<number, number>())
  const changes = new Set<Promise<void>>()

  /** Marks stay as the buyer has set them, also after the cart was left. New lines are marked. */
  const record = useRecord(async () => {
    const { list, fail } = (await getCartListApi()).data
    const left = storage.get('cart_left') ?? []
    const marked = (line: CartLine): Line => ({ ...line, check: !left.includes(line.cart_id) })
    return { stores: list.map((store): Store => ({ ...store, list: store.list.map(marked) })), fail }
  })
  const stores = computed(() => record.data?.stores ?? [])
  const lines = computed(() => stores.value.flatMap(({ list }) => list))
  const chosen = computed(() => lines.value.filter(({ check }) => check))
  const unmarked = computed(() => lines.value.filter(({ check }) => !check).map(({ cart_id }) => cart_id))
  watch(
    () => unmarked.value.join(),
    () => storage.set('cart_left', unmarked.value),
  )
  const numberOf = ({ cart_id, cart_num }: CartLine) => wanted.get(cart_id) ?? cart_num

  const isWhole = ({ list }: Store) => list.every(({ check }) => check)
  const mark = (list: readonly Line[], check: boolean) =>
    list.forEach((line) => {
      line.check = check
    })
  const all = computed({ get: () => stores.value.every(isWhole), set: (check) => mark(lines.value, check) })

  async function loadCount() {
    count.value = (await getCartCountApi()).data[0]?.count ?? 0
  }

  /** Sends one number after the other and ends with the last one wanted, or with the last one that was accepted. */
  async function send(id: number, before: number, most: number) {
    let isAccepted = false
    try {
      for (let number = wanted.get(id)!; number !== before; number = wanted.get(id)!) {
        try {
          await changeCartApi(id, { cart_num: number })
        } catch (failure) {
          // The merchant may have lowered the most that is sold at once. Not everybody is held to it, so one less is tried first.
          if (!isRefusal(failure) || number > before || !most || most >= number) throw failure
          wanted.set(id, most)
          continue
        }
        count.value = (count.value ?? 0) + number - before
        before = number
        const line = lines.value.find(({ cart_id }) => cart_id === id)
        if (line) line.cart_num = number
      }
      isAccepted = true
    } finally {
      wanted.delete(id)
      // A list that was loading meanwhile may hold the old number; after a lost answer the server may hold the new one.
      if (record.loading || !isAccepted) void record.load()
    }
  }
  async function step(line: Line, up: boolean) {
    const now = numberOf(line)
    const { once_min_count: least = 1, once_max_count: most = 0 } = line.product
    const stock = line.productAttr.stock ?? 0
    // There may be less than what lies in the cart by now.
    const number = up ? Math.min(Math.max(now + 1, least), stock) : Math.max(Math.min(now - 1, stock), 1)
    if (number === now) return
    const isUnderWay = wanted.has(line.cart_id)
    wanted.set(line.cart_id, number)
    if (isUnderWay) return
    const change = send(line.cart_id, line.cart_num, most)
    changes.add(change)
    await change.finally(() => changes.delete(change))
  }

  // What its own page has just shown holds here too.
  on('changeAutoPro', ({ product_id, price }) => {
    for (const line of lines.value) if (line.product_id === product_id) line.product.price = price
  })

  return {
    record,
    stores,
    fail: computed(() => record.data?.fail ?? []),
    count,
    chosen,
    all,
    isWhole,
    mark,
    numberOf,
    step,
    loadCount,
    /** Numbers of one line at a time are sent; an order waits for them. Whether all were accepted. */
    settled: async () => (await Promise.allSettled(changes)).every(({ status }) => status === 'fulfilled'),
    total: computed(() => chosen.value.reduce((sum, line) => add(sum, mul(line.productAttr.price, numberOf(line))), 0)),
    pieces: computed(() => chosen.value.reduce((sum, line) => sum + numberOf(line), 0)),
    async remove(gone: readonly GoneLine[]) {
      const { message } = await deleteCartApi({ cart_id: gone.map(({ cart_id }) => cart_id) })
      return message
    },
  }
}
