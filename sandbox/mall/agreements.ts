// The mall's own explanations, each under the name that it was asked for.
import type { getPresellAgreeApi } from '@/api/mall/activities'
import { answer, operations } from '../core/server'
import { deny } from '../trade/records'
import { rules } from '../world/texts/rules'

export default operations({
  'GET agreement/:key': ({ params }) => {
    const text = rules[params.key!]
    if (!text) throw deny('内容不存在')
    return { [params.key!]: text.content }
  },
  'GET store/product/presell/agree': answer<typeof getPresellAgreeApi>(() => ({
    sys_product_presell_agree: rules.sys_product_presell_agree!.content,
  })),
})
