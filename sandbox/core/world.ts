// The sandbox's one world: a clock, what is going to happen, and the state that the subjects of all servers keep in it.

export interface World {
  /** Milliseconds, like Date.now(), but tests may move it. */
  now: () => number
  advance: (ms: number) => void
  /** Runs `step` at a moment of this clock. For a moment in the past it runs with the clock set back to it. */
  plan: (at: number, step: () => void) => void
  /** Runs all steps that are due, the oldest first. Every request begins with this. */
  catchUp: () => void
  readonly slices: Map<object, unknown>
}

export function createWorld(): World {
  let ahead = 0
  /** The moment of the step that is running, which `now` gives meanwhile. */
  let moment: number | undefined
  const agenda: { at: number; step: () => void }[] = []
  const now = () => moment ?? Date.now() + ahead

  function catchUp() {
    if (moment !== undefined) return
    const end = now()
    try {
      while (agenda[0] && agenda[0].at <= end) {
        const { at, step } = agenda.shift()!
        moment = at
        // A failing step must not fail the request that happens to run it.
        try {
          step()
        } catch (fault) {
          console.error('sandbox: a planned step failed', fault)
        }
      }
    } finally {
      moment = undefined
    }
  }

  return {
    now,
    catchUp,
    advance: (ms) => {
      ahead += ms
      catchUp()
    },
    plan: (at, step) => {
      agenda.splice(agenda.findLastIndex((other) => other.at <= at) + 1, 0, { at, step })
    },
    slices: new Map(),
  }
}

/**
 * A piece of state with one owner. It comes into being when somebody first looks at it:
 *
 *     export const follows = slice((world) => people(world).map(…))
 *     follows(world).push(…)
 *
 * `begin` runs right after its creation, and may already read it.
 */
export function slice<State>(create: (world: World) => State, begin?: (world: World) => void) {
  const state = (world: World): State => {
    if (!world.slices.has(state)) {
      world.slices.set(state, create(world))
      begin?.(world)
    }
    return world.slices.get(state) as State
  }
  return state
}

/** Ids for new records: `const nextId = counter((world) => …)` begins after that number. */
export function counter(last: (world: World) => number) {
  const state = slice((world) => ({ id: last(world) }))
  return (world: World) => (state(world).id += 1)
}

export const minute = 60_000
export const hour = 60 * minute
export const day = 24 * hour

/** Whole Unix seconds. */
export const seconds = (world: World) => Math.floor(world.now() / 1000)

/** The servers' way to write a time: "2024-03-10 12:00:00". Empty for what hasn't happened. */
export function timeText(ms: number | undefined) {
  if (!ms) return ''
  const date = new Date(ms - new Date(ms).getTimezoneOffset() * 60_000)
  return date.toISOString().slice(0, 19).replace('T', ' ')
}

/** "2024-03-10" */
export const dateText = (ms: number) => timeText(ms).slice(0, 10)

/** The same number between 0 and 1 for the same text, so that the sample world looks alike at every start. */
export function chance(seed: string) {
  let hash = 2166136261
  for (const letter of seed) hash = Math.imul(hash ^ letter.codePointAt(0)!, 16777619)
  hash = Math.imul(hash ^ (hash >>> 15), 2246822507)
  return ((hash ^ (hash >>> 13)) >>> 0) / 2 ** 32
}

export const pick = <Item>(items: readonly Item[], seed: string) => items[Math.floor(chance(seed) * items.length)]!

export const between = (from: number, to: number, seed: string) => from + (to - from) * chance(seed)

/** Each item finds its place by its own seed, so that one more changes nothing between the others. */
export const shuffled = <Item>(items: readonly Item[], seedOf: (item: Item) => string) =>
  [...items].sort((one, other) => chance(seedOf(one)) - chance(seedOf(other)))

/** Takes these out of a list, as far as they are in it. */
export function drop<Item>(all: Item[], ...gone: Item[]) {
  for (const one of gone) if (all.includes(one)) all.splice(all.indexOf(one), 1)
}
