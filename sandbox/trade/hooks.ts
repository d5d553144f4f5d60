// What others do when something happens in the trade, each from a file of their own:
//
//     when('received', (world, order) => { … })
import type { World } from '../core/world'
import type { Group, Order, Product, Refund, RefundState, Stage } from './records'
import type { Room } from './rooms'

type Events = { [stage in Stage]: Order } & { [state in RefundState as `refund ${state}`]: Refund } & {
  /** A world begins. Sample records are made here, by planning what people did. */
  opened: undefined
  /** The orders of a checkout are paid, before they go on. */
  paid: Group
  /** A seller has sent goods for review. */
  submitted: Product
  /** One more person of the sample world sits in a team room. */
  seated: Room
}

const steps = new Map<string, ((world: World, what: never) => void)[]>()

export function when<Event extends keyof Events>(event: Event, step: (world: World, what: Events[Event]) => void) {
  steps.set(event, [...(steps.get(event) ?? []), step])
}

export function tell<Event extends keyof Events>(event: Event, world: World, what: Events[Event]) {
  for (const step of steps.get(event) ?? []) step(world, what as never)
}
