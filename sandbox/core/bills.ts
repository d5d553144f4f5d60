// Everything that is to be paid in the sandbox. Who sells something writes a bill, and every cashier takes it.
import { slice, type World } from './world'

export interface Bill {
  title: string
  /** In yuan. */
  amount: number
  state: 'open' | 'paid' | 'cancelled'
  /** How the payer has chosen to pay, as the seller's server names it. */
  method?: string
  onPaid?: () => void
}

/** By a key that names the seller: "earning-7". */
export const bills = slice(() => new Map<string, Bill>())

export function payBill(world: World, name: string) {
  const bill = bills(world).get(name)
  if (bill?.state !== 'open') return false
  bill.state = 'paid'
  bill.onPaid?.()
  return true
}
