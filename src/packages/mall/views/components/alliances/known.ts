// The alliance that the user belongs to.
import { getMyUnionApi, type Alliance } from '@/api/mall/alliances'

/** `create_time`: when the user has founded it, or joined it. */
export interface KnownAlliance extends Pick<Alliance, 'union_name' | 'user' | 'create_time'> {
  union_id?: number
  /** Founded by the user, and not joined. */
  own: boolean
}

/** A joined alliance comes before the user's own. */
export async function loadAlliance(): Promise<KnownAlliance | undefined> {
  const { union, join_union } = (await getMyUnionApi()).data
  if (join_union) return { ...join_union.userUnion, create_time: join_union.create_time, own: false }
  return union && { ...union, own: true }
}
