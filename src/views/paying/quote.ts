// What somebody chooses and what it costs, as one. The choice changes when its price is there, and goes back when the server refuses it.
//
//     const quote = useQuote({ coupon: 0 }, async (choice) => (await checkOrderApi(choice)).data)
//     await quote.change({ coupon: 7 })
//     <button :disabled="!quote.ready">
import { shallowReactive } from 'vue'

export interface QuoteState<Choice extends object, Price> {
  readonly choice: Choice
  readonly price: Price | undefined
  /** The price is that of the choice. Until then nothing may be ordered. */
  readonly ready: boolean
  /**
   * Asks for the price of another choice, or for that of the present one anew. Rejects with the reason of a refusal; by then the
   * earlier choice is back, and `ready` tells whether it can still be had.
   */
  change: (change?: Partial<Choice>) => Promise<void>
}

/** `settle` gives the choice as the server has applied it. */
export function useQuote<Choice extends object, Price>(
  start: Choice,
  ask: (choice: Choice) => Promise<Price>,
  settle: (choice: Choice, price: Price) => Choice = (choice) => choice,
): QuoteState<Choice, Price> {
  let run = 0
  /** The choice of the latest request. */
  let wanted = start
  const quote = shallowReactive({
    choice: start,
    price: undefined as Price | undefined,
    ready: false,
    async change(change?: Partial<Choice>) {
      wanted = { ...wanted, ...change }
      const mine = (run += 1)
      quote.ready = false
      try {
        const price = await ask(wanted)
        if (mine !== run) return
        wanted = settle(wanted, price)
        Object.assign(quote, { choice: wanted, price, ready: true })
      } catch (reason) {
        if (mine !== run) return
        wanted = quote.choice
        // The choice before may be unavailable by now, too.
        if (change && quote.price) await quote.change().catch(() => {})
        throw reason
      }
    },
  })
  return quote
}
