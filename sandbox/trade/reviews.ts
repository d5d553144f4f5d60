// What buyers say about what they have bought.
import { slice, type World } from '../core/world'
import { goOn } from './orders'
import { byId, deny, trade, type Order } from './records'
import { sampleReviews } from './sample-reviews'

export interface Review {
  product: number
  person: string
  /** 1 to 5. */
  stars: number
  text: string
  pictures: string[]
  /** The values of the SKU. */
  sku: string
  /** What the store says to it. */
  answer: string
  at: number
}

/** The newest first. */
export const reviews = slice((world) => sampleReviews(world.now()).sort((one, other) => other.at - one.at))
/** Goods of a post station have the reviews of the store's product that they were bought as. */
export function reviewsOf(world: World, product: number) {
  const origin = trade(world).products.find(({ id }) => id === product)?.origin
  return reviews(world).filter((review) => review.product === product || review.product === origin)
}

/** Share of good reviews, in percent. */
export const goodShare = (all: Review[]) =>
  all.length ? Math.round((100 * all.filter(({ stars }) => stars > 3).length) / all.length) : 100

/** Lines of an order that wait for a review. */
export const reviewable = (order: Order) =>
  order.stage === 'received' ? order.lines.filter(({ reviewed, open }) => !reviewed && open > 0) : []

/** With the last line reviewed the order comes to its end. */
export function review(world: World, order: Order, lineId: number, said: Pick<Review, 'text' | 'stars' | 'pictures'>) {
  const line = byId(reviewable(order), lineId, '该商品不能评价')
  if (!said.text.trim()) throw deny('请填写评价内容')
  line.reviewed = true
  reviews(world).unshift({
    ...said,
    product: line.product,
    person: order.buyer,
    sku: line.values.join(','),
    answer: '',
    at: world.now(),
  })
  goOn(world, order)
}
