// What is to be added to the stock of a SKU, or taken away: the server wants amounts, never a new stock, as goods sell meanwhile.
import type { MerchantProduct, MerchantSku, StockChange } from '@/api/mall/merchant-goods'

export interface StockRow extends Pick<MerchantSku, 'value_id' | 'sku' | 'detail' | 'image' | 'price'> {
  before: number
  taking: boolean
  /** As typed. */
  amount: string
}

export const toStockRow = ({ value_id, sku, detail, image, price, stock }: MerchantSku): StockRow => ({
  value_id,
  sku,
  detail,
  image,
  price,
  before: Number(stock) || 0,
  taking: false,
  amount: '',
})

export const stockAfter = ({ before, taking, amount }: StockRow) => before + Number(amount) * (taking ? -1 : 1)

/** Nobody takes more than there is. */
export function fitAmount(row: StockRow) {
  if (stockAfter(row) < 0) row.amount = String(row.before)
}

/** For several SKUs at once: an amount for each, or the stock that each is to have. With neither nothing changes. */
export interface StockBatch {
  taking: boolean
  amount: string
  target: string
}

export function applyBatch(row: StockRow, { taking, amount, target }: StockBatch) {
  if (target) {
    const more = Number(target) - row.before
    Object.assign(row, { taking: more < 0, amount: String(Math.abs(more)) })
  } else if (amount) Object.assign(row, { taking, amount })
  fitAmount(row)
}

export const changesOf = (rows: readonly StockRow[]) =>
  rows
    .filter(({ amount }) => Number(amount) > 0)
    .map(({ value_id, amount, taking }): StockChange => ({ value_id, stock: Number(amount), type: taking ? 2 : 1 }))

type Held = Pick<MerchantProduct, 'attrValue' | 'sales'>
const sum = (numbers: readonly number[]) => numbers.reduce((all, number) => all + number, 0)

/** Whether changes have been made, by what was held before and is held now. Goods sell meanwhile, so the nearer of both answers counts. */
export function areMade(changes: readonly StockChange[], before: Held, now: Held) {
  const moved = now.attrValue.map(({ stock }, at) => Number(stock) - Number(before.attrValue[at]?.stock))
  const wanted = now.attrValue.map(({ value_id }) => {
    const change = changes.find((one) => one.value_id === value_id)
    return change ? change.stock * (change.type === 1 ? 1 : -1) : 0
  })
  // How much was sold is known for all SKUs together, if at all.
  const [all, asked] = [sum(moved) + (now.sales ?? 0) - (before.sales ?? 0), sum(wanted)]
  if (asked) return Math.abs(all - asked) < Math.abs(all)
  const size = (numbers: readonly number[]) => sum(numbers.map(Math.abs))
  return size(moved.map((number, at) => number - wanted[at]!)) < size(moved)
}
