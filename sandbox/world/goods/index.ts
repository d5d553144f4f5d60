// The goods of the sample world: written by shop in the tables beside this file, the rest made here.
import { cents } from '../../core/amounts'
import { between, chance } from '../../core/world'
import { picture } from '../pictures'
import { sampleShops, type Category, type Shop } from '../shops'
import { food } from './food'
import { home } from './home'
import { life } from './life'
import type { Promised } from './promises'

/**
 * Name, picture, price in 元, what the shop says about it, and what can be chosen:
 * "颜色: 雾霾蓝, 曜石黑 | 版本: 标准版, 长续航版+60", where +60 is the difference in price.
 */
export type GoodsRow = [name: string, picture: string, price: number, pitch: string, choices?: string]

export type Shelves = Record<
  string,
  {
    unit: string
    promises: Promised[]
    /** Paragraphs that close every description of the shop. */
    care: string[]
    shelves: Record<string, GoodsRow[]>
  }
>

export interface Sku {
  /** One value of every specification. */
  values: string[]
  price: number
  original_price: number
  stock: number
  picture: string
}

export interface Goods {
  product_id: number
  mer_id: number
  name: string
  category: Category
  /** The shelf in the shop, second level below the category. */
  shelf: string
  /** 元, as all amounts here. With specifications: the lowest. */
  price: number
  original_price: number
  stock: number
  sales: number
  unit: string
  pictures: string[]
  /** Paragraphs. */
  about: string[]
  specs: { name: string; values: string[] }[]
  /** Every combination of the specifications; empty when there is nothing to choose. */
  skus: Sku[]
  tags: string[]
}

/** Colours that the picture host can dye goods in. */
const dyes: Record<string, string> = {
  雾霾蓝: 'haze',
  曜石黑: 'black',
  奶油白: 'white',
  薄荷绿: 'mint',
  藏青: 'navy',
  墨绿: 'green',
  焦糖棕: 'brown',
  燕麦色: 'sand',
  浅粉: 'pink',
  豆沙粉: 'pink',
  番茄红: 'red',
  亮橙: 'orange',
  银灰: 'grey',
  丹宁蓝: 'blue',
}

function choicesOf(text: string) {
  return text
    .split(' | ')
    .filter(Boolean)
    .map((choice) => {
      const [name, values] = choice.split(': ') as [string, string]
      return {
        name,
        values: values
          .split(', ')
          .map((value) => ({ value: value.split('+')[0]!, more: Number(value.split('+')[1] ?? 0) })),
      }
    })
}

function makeGoods(shop: Shop, shelf: string, row: GoodsRow, of: Shelves[string], product_id: number): Goods {
  const [name, image, price, pitch, choices = ''] = row
  const specs = choicesOf(choices)
  const dear = between(1.25, 1.9, `${name}was`)
  const was = (now: number) => (now < 30 ? cents(Math.ceil(now * dear) - 0.1) : Math.ceil((now * dear) / 10) * 10 - 1)
  const dyed = (values: string[]) => {
    const dye = values.map((value) => dyes[value]).find(Boolean)
    return dye ? `${image}~${dye}` : image
  }
  const combinations = specs.reduce<{ value: string; more: number }[][]>(
    (all, { values }) => all.flatMap((before) => values.map((value) => [...before, value])),
    [[]],
  )
  const skus = !specs.length
    ? []
    : combinations.map((chosen): Sku => {
        const values = chosen.map(({ value }) => value)
        const now = cents(chosen.reduce((sum, { more }) => sum + more, price))
        return {
          values,
          price: now,
          original_price: was(now),
          picture: picture(`goods/${dyed(values)}.svg`),
          // Now and then one is sold out.
          stock: chance(`${name}${values}`) < 0.06 ? 0 : Math.floor(between(4, 160, `${values}${name}`)),
        }
      })
  const main = dyed(specs.flatMap(({ values }) => values[0]!.value))
  const sales = Math.floor(12 + 26_000 * chance(`${name}sold`) ** 8)
  const shots = 3 + Math.floor(chance(`${name}shots`) * 3)
  return {
    product_id,
    mer_id: shop.mer_id,
    name,
    category: shop.category,
    shelf,
    price,
    original_price: was(price),
    stock: skus.length ? skus.reduce((sum, { stock }) => sum + stock, 0) : Math.floor(between(20, 900, name)),
    sales,
    unit: of.unit,
    pictures: Array.from({ length: shots }, (_, shot) => picture(`goods/${main}${shot ? `-${shot + 1}` : ''}.svg`)),
    about: [pitch, ...of.care],
    specs: specs.map((spec) => ({ name: spec.name, values: spec.values.map(({ value }) => value) })),
    skus,
    tags: [...(sales > 3000 ? ['热卖'] : []), ...(price >= 39 ? ['包邮'] : []), ...of.promises],
  }
}

const tables: Shelves = { ...food, ...home, ...life }

/** As they are at first; what is sold and changed stands in the trade. Every shop numbers its own. */
export const sampleGoods: readonly Goods[] = sampleShops.flatMap((shop) => {
  const table = tables[shop.name]!
  return Object.entries(table.shelves)
    .flatMap(([shelf, rows]) => rows.map((row) => ({ shelf, row })))
    .map(({ shelf, row }, at) => makeGoods(shop, shelf, row, table, shop.mer_id * 100 + at + 1))
})

/** The `product_id` of goods by how their name begins. */
export function goodsNamed(beginning: string) {
  const found = sampleGoods.find(({ name }) => name.startsWith(beginning))
  if (!found) throw new Error(`no goods are called ${beginning}`)
  return found.product_id
}
