// The coupon server, which relays the answers of outside shopping platforms. It knows no users.
import { appConfig } from '@/app/settings'
import { http } from '@/platform/network'
import { topPage } from '@/platform/pages'
import { toast } from '@/platform/ui'
import { describe, type Description, type Operation } from './catalogue'
import { fit, type Shape } from './fit'

/** Always arrives. Without `data` there was no answer. */
export interface CouponEnvelope<Data = unknown> {
  code?: number
  data?: Data
}

async function request<Data>(path: string, data: object | undefined, shape: Shape): Promise<CouponEnvelope<Data>> {
  const isRenewal = topPage()?.life.isRenewing()
  const reply = await http({ url: `${appConfig.couponUrl}api/${path}`, method: 'POST', data }).catch(() => undefined)
  if (!reply) return {}
  const envelope = typeof reply.body === 'object' && reply.body ? (reply.body as CouponEnvelope<Data>) : {}
  if (envelope.code === 200) return { ...envelope, data: fit(envelope.data, shape) as Data }
  if (!isRenewal) toast('系统繁忙，请稍后重试')
  // The empty list in a refusal would pass for an answer.
  return { ...envelope, data: undefined }
}

export const CouponHttp = {
  ask: <Data, Params = void>(
    path: string,
    description?: Description,
    shape: Shape = 0,
  ): Operation<CouponEnvelope<Data>, Params> =>
    describe('coupon', true, (at, data) => request(at, data, shape), path, description),
}
