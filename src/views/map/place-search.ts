// Places found by a word, from the service behind the map. It answers as AMap does.
import { appConfig } from '@/app/settings'
import { noAnswer } from '@/infrastructure/request/failure'
import { http } from '@/platform/network'
import { toPlace, type Place } from './places'

export interface KnownPlace extends Place {
  /** What people call it, and where that is. */
  name: string
  address: string
}

interface Answer {
  /** Missing from a refusal. */
  pois?: {
    name: string
    /** An empty list for none. */
    address: string | never[]
    cityname: string
    adname: string
    location: string
  }[]
}

export async function findPlaces(keywords: string): Promise<KnownPlace[]> {
  const { body } = await http({ url: appConfig.mapSearchUrl, data: { keywords } }).catch(() => {
    throw noAnswer
  })
  const { pois } = body as Answer
  if (!pois) throw noAnswer
  return pois.map(({ name, address, cityname, adname, location }) => ({
    ...toPlace(location),
    name,
    address: `${cityname}${adname}${address}`,
  }))
}
