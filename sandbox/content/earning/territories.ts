// Territories: districts that people own, put a notice board up in and sell again.
import { cents } from '../../core/amounts'
import { refuse } from '../../core/server'
import { between, counter, day, slice, type World } from '../../core/world'
import { pay } from '../../trade/wallets'
import { buyer, codeOf, merchant, type Person } from '../../world/people'
import { picture } from '../../world/pictures'
import { regionsBelow } from '../../world/regions'

interface Territory {
  /** Code of the district. */
  area: string
  /** `user_code`, as for all people here. */
  owner?: string
  /** What it was last bought for, or costs at first, in yuan. */
  value: number
  /** Picture on its notice board. */
  board: string
}

export interface Sale {
  id: number
  area: string
  seller: string
  price: number
  /** What the seller had paid. */
  cost: number
  /** The bank card that the money goes to: bank and last digits. */
  card: string
  begun: number
  sold?: number
  /** Withdrawn, or taken off the seller's list. */
  gone: boolean
}

/** Some provinces have no cities, and some cities no districts. */
export const areaName = (code: string) =>
  [code.slice(0, 4), code.slice(0, 2)]
    .flatMap((above) => regionsBelow(Number(above)))
    .find(({ id }) => String(id) === code || `${id}00` === code)?.name

const board = (things: string, text: string, note: string) =>
  picture(`banners/${things}.svg?${new URLSearchParams({ text, note })}`)
const owned: Territory[] = [
  {
    area: '440304',
    owner: merchant.user_code,
    value: 399,
    board: board('potted-plant+wrapped-gift', '福田欢迎你', '禾木生活馆周六茶会，领地居民免费'),
  },
  {
    area: '440305',
    owner: codeOf('程屿'),
    value: 459,
    board: board('sunset+camera', '南山日落时刻表', '今天 18:42，深圳湾见'),
  },
  {
    area: '440308',
    owner: merchant.user_code,
    value: 199,
    board: board('water-wave+beach-with-umbrella', '盐田看海', ''),
  },
  { area: '440303', owner: codeOf('南风'), value: 348, board: '' },
  { area: '440309', owner: buyer.user_code, value: 199, board: '' },
]
const known = slice(() => new Map(owned.map((territory) => [territory.area, { ...territory }])))

export const sales = slice((world): Sale[] => {
  const card = '招商银行（尾号6226）'
  return [
    {
      id: 2,
      area: '440308',
      seller: merchant.user_code,
      price: 228,
      cost: 199,
      card,
      begun: world.now() - 2 * day,
      gone: false,
    },
    {
      id: 1,
      area: '440303',
      seller: merchant.user_code,
      price: 348,
      cost: 299,
      card,
      begun: world.now() - 30 * day,
      sold: world.now() - 21 * day,
      gone: false,
    },
  ]
})

export const nextSale = counter((world) => sales(world)[0]!.id)

/** Any district of the country. */
export function territoryAt(world: World, area: unknown) {
  const code = String(area)
  const found = known(world).get(code)
  if (found) return found
  if (!areaName(code)) throw refuse(500, '该区域暂未开放')
  const fresh: Territory = { area: code, value: 99 + Math.round(between(0, 15, `value of ${code}`)) * 20, board: '' }
  known(world).set(code, fresh)
  return fresh
}

/** Territories of one person. */
export const territoriesOf = (world: World, user_code: string) =>
  [...known(world).values()].filter(({ owner }) => owner === user_code)
export const openSale = (world: World, area: string) =>
  sales(world).find((sale) => sale.area === area && !sale.sold && !sale.gone)

/** What somebody who doesn't own it would pay. */
export const priceOf = (world: World, { area, value }: Territory) => openSale(world, area)?.price ?? value

/** Why this person can't buy it. Empty when they can. */
export function refusalOf(world: World, { area, owner }: Territory, person: Person) {
  if (owner === person.user_code) return '你已经是这里的领主'
  return owner && !openSale(world, area) ? '该领地已有领主，暂未出售' : ''
}

/** Somebody has paid for it. Who comes second has the money back. */
export function handOver(world: World, territory: Territory, person: Person, paid: number) {
  if (refusalOf(world, territory, person) || priceOf(world, territory) !== paid) {
    return pay(world, person.user_code, 'yuan', paid, {
      cause: `territory ${territory.area} at ${world.now()}`,
      title: '领地购买未成功退回',
    })
  }
  const sale = openSale(world, territory.area)
  if (sale) sale.sold = world.now()
  Object.assign(territory, { owner: person.user_code, value: paid, board: '' })
}

/** The platform keeps a fifth of the profit. */
export const payoutOf = ({ price, cost }: Sale) => cents(price - Math.max(0, price - cost) * 0.2)
export const dearest = (value: number) => cents(value * 1.2)
