// Explanations that pages ask for by a tag, some with the prices or the record that they are about. A new one gets a row here.
import type { packetApi } from '@/api/earning/packet'
import type { Explanation } from '@/api/earning/shared'
import { answer, operations, refuse, type Call } from '../core/server'
import { timeText } from '../core/world'
import { escape } from '../pictures/paint'
import { storeBy } from '../trade/records'
import { rules } from '../world/texts/rules'
import { leastPrices } from './earning/packets'
import { originOf } from './hunt/prizes'
import { findBy, treasureBy } from './hunt/records'

/** How the winner of a treasure gets it. */
function explainTreasure({ world, me, data }: Call) {
  // The id in the request is that of a find, meaning one person's win, not that of the treasure
  // itself.
  const find = findBy(world, data.id)
  // Somebody else's find is answered as if it didn't exist.
  if (find.player !== me.user_code) throw refuse(500, '宝藏不存在')
  const { name, describe, remark } = treasureBy(world, find.treasure)
  const { store } = originOf(world, find)
  // A treasure that doesn't come from a shop has no place or opening hours to name, so these lines
  // are missing altogether.
  const where = store
    ? [
        `兑换地点：${storeBy(world, store).name}，${storeBy(world, store).address}`,
        `营业时间：${storeBy(world, store).hours}`,
      ]
    : []
  // An empty description or remark is dropped here, otherwise it would leave an empty paragraph.
  const lines = [describe, remark, ...where, `有效期至：${timeText(find.until)}`].filter(Boolean)
  // The answer is HTML, so each text is escaped before the tags are put around it. Escaping the
  // joined result would destroy the tags.
  return { content: `<h3>${escape(name)}</h3>${lines.map((line) => `<p>${escape(line)}</p>`).join('')}` }
}

/**
 * The key is the tag that a page sends. Each value is a function, so its text is put together only
 * when asked for.
 */
const explanations: Record<string, (call: Call) => Explanation> = {
  treasure_explain: explainTreasure,
  treasure_activity: () => rules.treasure_activity!,
  // The prices go into a new object, which leaves the shared rule text unchanged.
  red_packet_explain: () => ({ ...rules.red_packet_explain!, dict_data: leastPrices }),
  experience_rights_explain: () => rules.experience_rights_explain!,
  experience_earnings_explain: () => rules.experience_earnings_explain!,
}

export default operations({
  'GET knowledge/explain': answer<typeof packetApi.explainConfigApi>((call) => {
    // A tag without a row ends in a refusal.
    const explain = explanations[call.data.tag]
    if (!explain) throw refuse(500, '内容不存在')
    return explain(call)
  }),
})
