// Amounts of money, always whole cents.

/** 元 to the cent. */
export const cents = (amount: number) => Math.round(amount * 100 + 1e-6) / 100
export const sum = (amounts: number[]) => cents(amounts.reduce((all, amount) => all + amount, 0))
/** What records come to that have an amount each. */
export const amountOf = (records: readonly { amount: number }[]) => sum(records.map(({ amount }) => amount))

/** Spreads an amount by weight. The parts add up to it, to the cent. */
export function spread(amount: number, weights: number[]) {
  const whole = weights.reduce((all, weight) => all + weight, 0)
  let passed = 0
  return weights.map((weight) => {
    const before = whole ? cents((amount * passed) / whole) : 0
    passed += weight
    return whole ? cents(cents((amount * passed) / whole) - before) : 0
  })
}

/** As the servers write it: "12.00". */
export const yuan = (amount: number) => amount.toFixed(2)
