// An entry whose time is over is settled by the server once somebody asks for it: a missed one ends, an unreviewed one passes.
import { tellFailure } from '@/infrastructure/request/failure'
import { useRewardStore } from '@/store/modules/reward'

/** Where the server's clock is behind ours the same entry comes back as overdue: it may be asked for again after this. */
const pause = 60_000
const asked = new Map<number, number>()

/** True when the server has been asked, whatever came of it, so that there is something new to load. */
export async function settleEntry(reward_user_id: number) {
  if (Date.now() - (asked.get(reward_user_id) ?? 0) < pause) return false
  asked.set(reward_user_id, Date.now())
  await useRewardStore().rewardExecute({ reward_user_id }).catch(tellFailure)
  return true
}
