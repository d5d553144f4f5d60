// The alliance that the user belongs to.
import { getMyUnionApi, type Alliance } from '@/api/mall/alliances'

/** `own` is false for an alliance that the user has joined; then `create_time` tells when. */
export interface KnownAlliance extends Alliance {
  own: boolean
}

/** A joined alliance comes before the user's own. */
export async function loadAlliance(): Promise<KnownAlliance | undefined> {
  const {
    union,
    join_union: { userUnion, create_time = '' },
  } = (await getMyUnionApi()).data
  if (userUnion) return { ...userUnion, create_time, own: false }
  return union?.union_id ? { ...(union as Alliance), own: true } : undefined
}
