// People's own records, as they and others see them.
import { operations } from '../core/server'
import type { Person } from '../world/people'
import { personById } from './follows'

/** Without what only the server knows. */
export function profile({ password: _, ...person }: Person) {
  return { user_id: person.id, ...person }
}

export default operations({
  'GET user/baseInfo': (call) => profile(call.data.user_id ? personById(call, call.data.user_id) : call.me),
})
