// What a post station is about to buy: which goods, and how many of each SKU. Both outlast a search for something else.
import { computed, reactive } from 'vue'
import type { PurchaseLine } from '@/api/mall/checkout'
import type { LibraryProduct } from '@/api/mall/stations'

type Sku = LibraryProduct['attrValue'][number]

/** A SKU as the sheet for the numbers shows it. */
export interface LibrarySkuRow extends Sku {
  title: string
  specs_text: string
  buy_num: number
}

/** What can be had: whole pieces, and no more than there are. */
export const withinStock = (number: unknown, stock: number) =>
  Math.max(0, Math.min(stock, Math.trunc(Number(number)) || 0))

export const skuKey = ({ product_id, unique }: Sku) => `${product_id} ${unique}`

export function useStockChoice() {
  /** In the order in which they were ticked. */
  const goods = reactive(new Map<number, LibraryProduct>())
  const numbers = reactive(new Map<string, number>())

  const rowsOf = (products: Iterable<LibraryProduct>): LibrarySkuRow[] =>
    [...products].flatMap(({ store_name, attrValue }) =>
      attrValue.map((sku) => ({
        ...sku,
        title: store_name,
        specs_text: sku.sku && `(${sku.sku.replace(',', '*')})`,
        buy_num: withinStock(numbers.get(skuKey(sku)), sku.stock),
      })),
    )
  const hasAll = (products: readonly LibraryProduct[]) =>
    products.length > 0 && products.every(({ product_id }) => goods.has(product_id))
  const rows = computed(() => rowsOf(goods.values()))

  return reactive({
    rowsOf,
    rows,
    has: ({ product_id }: LibraryProduct) => goods.has(product_id),
    hasAll,
    /** What is ticked besides these. */
    without: (products: readonly LibraryProduct[]) =>
      [...goods.values()].filter(({ product_id }) => products.every((other) => other.product_id !== product_id)),
    toggle(product: LibraryProduct) {
      if (!goods.delete(product.product_id)) goods.set(product.product_id, product)
    },
    /** These and no others, or none at all. */
    toggleAll(products: readonly LibraryProduct[]) {
      const isOn = hasAll(products)
      goods.clear()
      if (!isOn) for (const product of products) goods.set(product.product_id, product)
    },
    setNumbers(counted: readonly LibrarySkuRow[]) {
      for (const row of counted) numbers.set(skuKey(row), row.buy_num)
    },
    /** As the mall has them by now: others buy as well. */
    renew(products: readonly LibraryProduct[]) {
      for (const product of products) if (goods.has(product.product_id)) goods.set(product.product_id, product)
    },
    clear() {
      goods.clear()
      numbers.clear()
    },
    /** For the checkout. */
    lines: computed((): PurchaseLine[] =>
      rows.value
        .filter(({ buy_num }) => buy_num)
        .map(({ product_id, buy_num, unique, type }) => ({
          product_id,
          cart_num: buy_num,
          product_attr_unique: unique,
          product_type: type,
        })),
    ),
  })
}
