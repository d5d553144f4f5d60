// Goods that a store sells together: what is chosen of each, what is taken along, and what it comes to.
import { reactive } from 'vue'
import type { DiscountPackage } from '@/api/mall/products'
import type { Amount } from '@/api/shared'
import { add, sub } from '@/infrastructure/utils/decimals'
import {
  applySkuKey,
  chooseKey,
  emptyChoice,
  selectDefaultSku,
  type SkuChoice,
  type SkuGoods,
  type SkuKey,
} from '@/views/goods/skus'

/** One of the goods in a package. */
export interface PackagePart {
  product_id: number
  name: string
  image: string
  goods: SkuGoods
  /** Taken along. */
  checked: boolean
  /** What its sheet shows. */
  choice: SkuChoice
  /** What is bought: the last choice that was in stock. */
  attr: SkuKey
  unique: string
  price: Amount
  ot_price?: Amount
}

export type ShownPackage = Omit<DiscountPackage, 'discountsProduct'> & { parts: PackagePart[] }

function settle(part: PackagePart) {
  const { key, productSelect } = part.choice
  if (productSelect.stock > 0) {
    Object.assign(part, {
      attr: key,
      unique: productSelect.unique,
      price: productSelect.price,
      ot_price: productSelect.ot_price,
    })
  }
}

export function chooseForPackage(part: PackagePart, key: SkuKey) {
  applySkuKey(key, part.goods, part.choice)
  settle(part)
}

/** The sheet starts with what would be bought, whatever was looked at last. */
export function openChoice(part: PackagePart) {
  chooseKey(part.choice.productAttr, part.attr)
  applySkuKey(part.attr, part.goods, part.choice)
  part.choice.cartAttr = true
}

export const toShown = ({ discountsProduct, ...one }: DiscountPackage): ShownPackage =>
  reactive({
    ...one,
    parts: discountsProduct.map(({ product_id, store_name, image, product }) => {
      const goods = { ...product, stock: 0, unique: '' }
      const part: PackagePart = {
        product_id,
        name: store_name,
        image,
        goods,
        checked: true,
        choice: emptyChoice(),
        attr: '',
        unique: '',
        price: product.price,
        ot_price: product.ot_price,
      }
      selectDefaultSku(goods, part.choice)
      settle(part)
      return part
    }),
  })

export function sumOf({ parts }: ShownPackage) {
  const taken = parts.filter(({ checked }) => checked)
  return {
    checked_num: taken.length,
    total_price: taken.reduce((sum, { price }) => add(sum, price), 0),
    checked_save_money: taken.reduce((sum, { price, ot_price }) => add(sum, sub(ot_price, price)), 0).toFixed(2),
  }
}
