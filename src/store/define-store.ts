// Pinia's stores, but for one user each: whoever comes next finds them as at a first start.
import { defineStore as define, getActivePinia } from 'pinia'
import { effectScope, unref } from 'vue'

type Values = Record<string, unknown>

/** What makes the first state of each store. */
const makers = new Map<string, () => object>()

export const defineStore = ((id: string, store: (() => object) | { state: () => object }) => {
  makers.set(id, typeof store === 'function' ? store : store.state)
  return define(id, store as never)
}) as typeof define

function firstState(id: string): Values {
  const scope = effectScope(true)
  const made = scope.run(makers.get(id)!) as Values
  scope.stop()
  return made
}

/** All stores begin anew. The returned function brings the old values back, but for those set since unless it is to be `all`. */
export function renewStores() {
  const states: Record<string, Values> = getActivePinia()?.state.value ?? {}
  const held = Object.entries(states).map(([id, state]) => {
    const old = { ...state }
    const first = firstState(id)
    for (const name of Object.keys(old)) state[name] = unref(first[name])
    return { state, old, renewed: { ...state } }
  })
  return ({ all = false } = {}) => {
    for (const { state, old, renewed } of held) {
      for (const name of Object.keys(old)) if (all || state[name] === renewed[name]) state[name] = old[name]
    }
  }
}
