// The alliance that the user belongs to.
import { getMyUnionApi, type Alliance } from '@/api/mall/alliances'

/** With one that the user has joined the day comes beside it. */
export interface KnownAlliance extends Alliance { own: boolean }

/** The one that they have joined goes before their own. */
export async function loadAlliance(): Promise<KnownAlliance | undefined> {
  const { union, join_union: { userUnion, create_time = '' } } = (await getMyUnionApi()).data
  if (userUnion) return { ...userUnion, create_time, own: false }
  return union?.union_id ? { ...union as Alliance, own: true } : undefined
}
