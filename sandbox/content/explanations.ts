// Explanations that pages ask for by a tag, some with the prices or the record that they are about. A new one gets a row here.
import type { packetApi } from '@/api/earning/packet'
import type { Explanation } from '@/api/earning/shared'
import { answer, operations, refuse, type Call } from '../core/server'
import { rules } from '../world/texts/rules'

const explanations: Record<string, (call: Call) => Explanation> = {
  treasure_activity: () => rules.treasure_activity!,
}

export default operations({
  'GET knowledge/explain': answer<typeof packetApi.explainConfigApi>((call) => {
    const explain = explanations[call.data.tag]
    if (!explain) throw refuse(500, '内容不存在')
    return explain(call)
  }),
})
