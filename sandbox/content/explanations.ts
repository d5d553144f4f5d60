// Explanations that pages ask for by a tag, some with the prices or the record that they are about. A new one gets a row here.
import type { packetApi } from '@/api/earning/packet'
import type { Explanation } from '@/api/earning/shared'
import { answer, operations, refuse, type Call } from '../core/server'
import { rules } from '../world/texts/rules'
import { leastPrices } from './earning/packets'

const explanations: Record<string, (call: Call) => Explanation> = {
  treasure_activity: () => rules.treasure_activity!,
  red_packet_explain: () => ({ ...rules.red_packet_explain!, dict_data: leastPrices }),
  experience_rights_explain: () => rules.experience_rights_explain!,
  experience_earnings_explain: () => rules.experience_earnings_explain!,
}

export default operations({
  'GET knowledge/explain': answer<typeof packetApi.explainConfigApi>((call) => {
    const explain = explanations[call.data.tag]
    if (!explain) throw refuse(500, '内容不存在')
    return explain(call)
  }),
})
