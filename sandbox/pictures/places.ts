// The places that scenes play in.
import { cloth, room, stall, table } from './interiors'
import { city, mountains, park, sea } from './landscapes'
import type { Stage } from './weather'

interface Place {
  draw: (stage: Stage) => string
  /** Height of the ground that things stand on, as a part of the picture. */
  floor: number
  /** How large things are: rooms are seen from nearer than landscapes. */
  near: number
  /** Outside whoever walks looks to the right; at a table seen from above things lie around the middle. */
  view: 'outside' | 'inside' | 'above'
}

const place = (draw: Place['draw'], floor: number, near: number, view: Place['view']): Place => ({
  draw,
  floor,
  near,
  view,
})

export const places = {
  mountains: place(mountains, 0.86, 1.12, 'outside'),
  sea: place(sea, 0.88, 1.12, 'outside'),
  city: place(city, 0.93, 1.12, 'outside'),
  park: place(park, 0.87, 1.12, 'outside'),
  table: place(table, 0.84, 1.3, 'inside'),
  room: place(room, 0.87, 1.3, 'inside'),
  stall: place(stall, 0.84, 1.35, 'inside'),
  cloth: place(cloth, 0.5, 1.2, 'above'),
}

export type PlaceName = keyof typeof places
