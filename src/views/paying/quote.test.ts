import { expect, test } from 'vitest'
import { wait } from '@/platform/wait'
import { useQuote } from './quote'

interface Choice {
  coupon: number
  points: boolean
}

/** A server that answers when it is told to. */
function counter() {
  const asked: { choice: Choice; answer: (price: number) => void; refuse: (reason: string) => void }[] = []
  const quote = useQuote<Choice, number>(
    { coupon: 0, points: false },
    (choice) =>
      new Promise((answer, refuse) => {
        asked.push({ choice, answer, refuse })
      }),
  )
  return { quote, asked }
}
const later = () => wait(0)

test('choice and price change together, and a refused choice goes back', async () => {
  const { quote, asked } = counter()
  const first = quote.change()
  expect(quote.ready).toBe(false)
  asked[0]!.answer(100)
  await first
  expect(quote).toMatchObject({ price: 100, ready: true })

  const refused = quote.change({ coupon: 7 })
  expect(quote).toMatchObject({ choice: { coupon: 0 }, ready: false })
  asked[1]!.refuse('优惠券已过期')
  await later()
  expect(asked[2]!.choice.coupon).toBe(0)
  asked[2]!.answer(90)
  await expect(refused).rejects.toBe('优惠券已过期')
  expect(quote).toMatchObject({ choice: { coupon: 0 }, price: 90, ready: true })
})

test('when the earlier choice is gone too, nothing can be ordered', async () => {
  const { quote, asked } = counter()
  void quote.change()
  asked[0]!.answer(100)
  await later()
  const refused = quote.change({ points: true })
  asked[1]!.refuse('库存不足')
  await later()
  asked[2]!.refuse('库存不足')
  await expect(refused).rejects.toBe('库存不足')
  expect(quote.ready).toBe(false)
})

test('a late answer to an earlier choice changes nothing, and no choice is lost on the way', async () => {
  const { quote, asked } = counter()
  void quote.change({ coupon: 7 })
  void quote.change({ points: true })
  expect(asked[1]!.choice).toEqual({ coupon: 7, points: true })
  asked[1]!.answer(80)
  await later()
  asked[0]!.answer(95)
  await later()
  expect(quote).toMatchObject({ price: 80, choice: { coupon: 7, points: true }, ready: true })
})
