// What a post station is about to buy: which goods, and how many of each SKU. Both outlast a search for something else.
import { computed, reactive } from 'vue'
import type { PurchaseLine } from '@/api/mall/checkout'
import type { LibraryProduct } from '@/api/mall/stations'

/** One SKU of the goods, as the sheet for the numbers shows it. */
export interface StockRow {
  key: string
  picture: string
  name: string
  stock: number
  number: number
}

/** What can be had: whole pieces, and no more than there are. */
export const withinStock = (number: unknown, stock: number) => Math.max(0, Math.min(stock, Math.trunc(Number(number)) || 0))

const keyOf = ({ product_id, unique }: LibraryProduct['attrValue'][number]) => `${product_id} ${unique}`

export function useStockChoice() {
  /** In the order in which they were ticked. */
  const goods = reactive(new Map<number, LibraryProduct>())
  const numbers = reactive(new Map<string, number>())

  const rowsOf = (products: Iterable<LibraryProduct>): StockRow[] => [...products].flatMap(({ store_name, attrValue }) => attrValue.map((sku) => ({
    key: keyOf(sku), picture: sku.image, name: store_name + (sku.sku && `(${sku.sku.replace(',', '*')})`), stock: sku.stock, number: numbers.get(keyOf(sku)) ?? 0,
  })))
  const hasAll = (products: readonly LibraryProduct[]) => products.length > 0 && products.every(({ product_id }) => goods.has(product_id))

  return reactive({
    rowsOf,
    rows: computed(() => rowsOf(goods.values())),
    has: ({ product_id }: LibraryProduct) => goods.has(product_id),
    hasAll,
    toggle(product: LibraryProduct) {
      if (!goods.delete(product.product_id)) goods.set(product.product_id, product)
    },
    /** These and no others, or none at all. */
    toggleAll(products: readonly LibraryProduct[]) {
      const isOn = hasAll(products)
      goods.clear()
      if (!isOn) for (const product of products) goods.set(product.product_id, product)
    },
    setNumbers(rows: readonly StockRow[]) {
      for (const { key, number } of rows) numbers.set(key, number)
    },
    /** For the checkout. */
    lines: computed((): PurchaseLine[] => [...goods.values()].flatMap(({ attrValue }) => attrValue.flatMap((sku) => {
      const cart_num = numbers.get(keyOf(sku)) ?? 0
      return cart_num ? [{ product_id: sku.product_id, cart_num, product_attr_unique: sku.unique, product_type: sku.type }] : []
    }))),
  })
}
