// What publishers pay: the reward of every place, and the platform's fee on it.

/** Percent. */
export const serviceCharge = 10

/** To the cent: rounded to a tenth of one first, which is then cut off. */
export const amountFor = (price: number, places: number) =>
  Math.floor(Math.round((Math.round(price * 100) * places * (100 + serviceCharge)) / 10) / 10) / 100
