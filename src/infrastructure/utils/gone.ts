// Tells what isn't there any more from what a server has no time for.
import { userCenterApi } from '@/api/content/user'
import { getMallConfigApi } from '@/api/mall/user'
import { isRefusal } from '@/infrastructure/request/failure'
import { wait } from '@/platform/wait'

/**
 * For a question that was just refused. A busy server refuses everything, and nobody shall lose their page by that: so it counts only if
 * our servers answer other questions, and refuse this one once more. One part of a server may fail for a moment, so that comes later.
 */
export async function isGone(ask: () => Promise<unknown>) {
  const others = [userCenterApi.getConfigDefaultApi(), getMallConfigApi()]
  const answers = await Promise.all(others).then(
    () => true,
    () => false,
  )
  if (!answers) return false
  await wait(1000)
  return ask().then(() => false, isRefusal)
}
