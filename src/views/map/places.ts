// Places on the map, in GCJ-02 degrees as everywhere in the app.
export interface Place {
  longitude: number
  latitude: number
}

/** Where maps and searches begin while nobody knows where the user is: the middle of 深圳. */
export const homeTown: Place = { longitude: 114.06, latitude: 22.54 }

/** Servers write a place as longitude and latitude joined by a comma. */
export function toPlace(text: string): Place {
  const [longitude = 0, latitude = 0] = text.split(',').map(Number)
  return { longitude, latitude }
}
export const placeText = ({ longitude, latitude }: Place) => `${longitude},${latitude}`

const earthRadius = 6_371_000
const radians = (degrees: number) => (degrees * Math.PI) / 180

/** Metres as the crow flies. */
export function distance(from: Place, to: Place) {
  const up = Math.sin(radians(to.latitude - from.latitude) / 2) ** 2
  const across = Math.sin(radians(to.longitude - from.longitude) / 2) ** 2
  const a = up + Math.cos(radians(from.latitude)) * Math.cos(radians(to.latitude)) * across
  return 2 * earthRadius * Math.atan2(Math.sqrt(a), Math.sqrt(1 - a))
}
