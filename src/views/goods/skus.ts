// The rules of choosing what to buy: which SKU comes first, what a choice costs, how many pieces it takes.
//
// A page that sells something keeps one `SkuChoice` and hands it to the sheet; `useSkuChoice` does both for ordinary goods.
import { reactive } from 'vue'
import type { Amount } from '@/api/shared'
import type { ProductAttribute, ProductDetail, ProductSku, SoldGoods } from '@/api/mall/shared'
import { toast } from '@/platform/ui'

/** The chosen values of all groups, in their order, joined by commas. Empty for goods with nothing to choose. */
export type SkuKey = string

/** What a page shows of the choice, and buys. */
export interface ProductSelect {
  store_name: string
  image: string
  price: Amount
  ot_price?: Amount
  svip_price?: Amount
  /** 0: can't be bought. */
  stock: number
  /** Empty when the choice can't be bought. */
  unique: string
  /** A text while somebody types it. */
  cart_num: number | string
  ticket?: Amount
  consume_points?: Amount
  super_integral?: Amount
  // Of activities: what is left in all, how many are on offer, the deposit
  product_stock?: number
  quota_show?: number
  down_price?: Amount
}

export interface SkuChoice {
  /** The sheet is open. */
  cartAttr: boolean
  /** The goods' own groups: what is chosen stands in them as `index`. */
  productAttr: ProductAttribute[]
  productSelect: ProductSelect
  key: SkuKey
  /** The chosen SKU, even while it is sold out: a notice of its arrival is for this one. */
  unique: string
  /** Pieces go in such steps. */
  step: number
}

/** What the rules read of goods. */
export type SkuGoods = Pick<
  SoldGoods,
  'store_name' | 'image' | 'price' | 'ot_price' | 'stock' | 'unique' | 'attr' | 'sku' | 'once_min_count'
> &
  Pick<Partial<ProductDetail>, 'svip_price' | 'once_max_count' | 'pay_limit'>

export const emptyChoice = (): SkuChoice => ({
  cartAttr: false,
  productAttr: [],
  key: '',
  unique: '',
  step: 1,
  productSelect: { store_name: '', image: '', price: 0, stock: 0, unique: '', cart_num: 0 },
})

/** Some lists of SKUs come without their map. */
export const skuMap = (rows: readonly ProductSku[]) =>
  Object.fromEntries(rows.map((row) => [row.sku, row])) as Record<SkuKey, ProductSku>

/** A group without a choice adds nothing, so that the key names no SKU. */
export const keyOf = (groups: readonly ProductAttribute[]): SkuKey =>
  groups.flatMap(({ attr_values, index }) => attr_values.filter((value) => value === index)).join(',')

/** Takes a value of a group. */
export function chooseValue(groups: readonly ProductAttribute[], group: number, value: number): SkuKey {
  groups[group]!.index = groups[group]!.attr_values[value]
  return keyOf(groups)
}

export function chooseKey(groups: readonly ProductAttribute[], key: SkuKey) {
  const values = key ? key.split(',') : []
  groups.forEach((group, at) => {
    group.index = values[at]
  })
}

/** The first in the map's own order, whole numbers before all others: servers count on it. */
const keyInStock = ({ attr, sku }: SkuGoods): SkuKey =>
  attr.length ? (Object.keys(sku).find((key) => sku[key]!.stock) ?? '') : ''

/** Shows and prices a key. One that names no SKU, or a sold-out one, leaves nothing to buy. */
export function applySkuKey(key: SkuKey, goods: SkuGoods, choice: SkuChoice) {
  const row = goods.sku[key]
  const isSingle = !goods.attr.length
  const source = row ?? goods
  const stock = (row || isSingle ? source.stock : 0) ?? 0
  choice.key = key
  if (row || isSingle) choice.unique = source.unique
  if (row) choice.step = Math.max(1, row.step_num ?? 1)
  Object.assign(choice.productSelect, {
    store_name: goods.store_name,
    image: source.image || goods.image,
    price: source.price,
    ot_price: source.ot_price,
    svip_price: source.svip_price,
    down_price: row?.down_price,
    stock,
    unique: stock > 0 ? source.unique : '',
    cart_num: stock > 0 ? goods.once_min_count || 1 : 0,
  })
  if (row && stock > 0) {
    const { ticket, consume_points, super_integral } = row
    Object.assign(choice.productSelect, { ticket, consume_points, super_integral })
  }
}

/** What is offered first. */
export function selectDefaultSku(goods: SkuGoods, choice: SkuChoice) {
  const key = keyInStock(goods)
  Object.assign(choice, { ...emptyChoice(), cartAttr: choice.cartAttr, productAttr: goods.attr })
  chooseKey(choice.productAttr, key)
  applySkuKey(key, goods, choice)
}

/**
 * After the goods were loaded anew: what is chosen stays, at its present price, for as long as it can be bought. Whoever is choosing just
 * now sees that it is sold out, and gets nothing else in its place.
 */
export function renewSku(goods: SkuGoods, choice: SkuChoice) {
  const {
    key,
    productSelect: { unique, cart_num },
  } = choice
  const { stock } = (goods.attr.length ? goods.sku[key] : goods) ?? {}
  if (!choice.cartAttr && (!unique || !stock)) return selectDefaultSku(goods, choice)
  choice.productAttr = goods.attr
  chooseKey(choice.productAttr, key)
  applySkuKey(key, goods, choice)
  choice.productSelect.cart_num = Math.min(Number(cart_num) || 1, choice.productSelect.stock)
}

/** One step up or down. Says why when a limit holds it back. */
export function stepCartNum(up: boolean, goods: SkuGoods, choice: SkuChoice): string | undefined {
  const select = choice.productSelect
  const row = goods.sku[choice.key] ?? (goods.attr.length ? undefined : select)
  if (!row) return
  const { once_min_count: least = 0, once_max_count: most = 0, pay_limit } = goods
  const now = Number(select.cart_num)
  if (up) {
    select.cart_num = Math.min(now + choice.step, row.stock || 0)
    if (!most || !pay_limit || select.cart_num <= most) return
    select.cart_num = most
    return `单次购买件数不能超过${most}件！`
  }
  select.cart_num = Math.max(now - choice.step, 1)
  if (select.cart_num >= least) return
  select.cart_num = least
  return `单次购买件数不能少于${least}件！`
}

/** A typed number goes up to the next one that the steps reach. */
export function toStep(typed: number | string, least?: number, step?: number) {
  if (!least || !step || (Number(typed) - least) % step === 0) return typed
  return least + step * Math.ceil((Number(typed) - least) / step)
}

/** Why the choice can't be bought, if so. */
export const refusalOf = (goods: SkuGoods, { key, productSelect }: SkuChoice) =>
  goods.attr.length && !goods.sku[key]?.stock
    ? '产品库存不足，请选择其它'
    : Number(productSelect.cart_num)
      ? undefined
      : '购买个数不能为0！'

/** The choice on the page of one product, with what its sheet reports. */
export function useSkuChoice(goods: () => SkuGoods) {
  const choice = reactive(emptyChoice())
  return {
    choice,
    renewSku: () => renewSku(goods(), choice),
    applySkuKey: (key: SkuKey) => applySkuKey(key, goods(), choice),
    stepCartNum(up: boolean) {
      const reason = stepCartNum(up, goods(), choice)
      if (reason) toast(reason)
    },
    refusal: () => refusalOf(goods(), choice),
  }
}
