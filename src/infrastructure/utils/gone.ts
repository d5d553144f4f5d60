// Tells what isn't there any more from what a server has no time for.
import { userCenterApi } from '@/api/content/user'
import { getMallConfigApi } from '@/api/mall/user'
import { isRefusal } from '@/infrastructure/request/failure'

/**
 * For a question that was just refused. A busy server refuses everything, and nobody shall lose their page by that: so it counts only if
 * our servers answer other questions, and refuse this one once more.
 */
export async function isGone(ask: () => Promise<unknown>) {
  const others = [userCenterApi.getConfigDefaultApi(), getMallConfigApi()]
  const answers = await Promise.all(others).then(
    () => true,
    () => false,
  )
  return answers && ask().then(() => false, isRefusal)
}
