// App-wide events. Listeners are called at once and in the order in which they subscribed.
import { getCurrentScope, onScopeDispose } from 'vue'

/**
 * Who may say what to pages that don't know each other: payload by name. Whoever owns an event declares it beside the code:
 *
 *     declare module '@/platform/events' {
 *       interface AppEvents { 'crop-success': [result: CropResult] }
 *     }
 */
export interface AppEvents {}

type Name = keyof AppEvents
type Listener<Key extends Name> = (...payload: AppEvents[Key]) => void

const listeners = new Map<Name, Set<Listener<never>>>()

export function emit<Key extends Name>(name: Key, ...payload: AppEvents[Key]) {
  for (const listener of [...(listeners.get(name) ?? [])]) {
    try {
      ;(listener as unknown as Listener<Key>)(...payload)
    } catch (error) {
      console.error(`a listener of "${name}" failed`, error)
    }
  }
}

/** Inside a component the subscription ends with it; elsewhere the returned function ends it. */
export function on<Key extends Name>(name: Key, listener: Listener<Key>) {
  const all = listeners.get(name) ?? new Set()
  listeners.set(name, all.add(listener as Listener<never>))
  const stop = () => void all.delete(listener as Listener<never>)
  if (getCurrentScope()) onScopeDispose(stop)
  return stop
}
