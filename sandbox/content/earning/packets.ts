// Red packets that people have sent. Who is near enough sees them on the map, wherever that is.
import { chance, slice } from '../../core/world'
import { accounts } from '../../world/people'

export interface Packet {
  id: number
  /** `user_code`, as for all people here. */
  sender: string
  /** Those of members lie at a place, the others float. */
  placed: boolean
  drawnBy: Set<string>
}

export const packets = slice((world): Packet[] => accounts(world)
  .filter(({ nickname }) => chance(`${nickname} sends a packet`) < .4)
  .map(({ user_code, member_level }, at) => ({ id: 301 + at, sender: user_code, placed: member_level > 0 && at % 2 === 0, drawnBy: new Set() })))
