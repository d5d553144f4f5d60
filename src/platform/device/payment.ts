// The payment channels of the phone: Alipay and WeChat as apps. Web cashiers are pages and don't come here.
import { appConfig } from '@/app/settings'
import { http } from '@/platform/network'
import { DeviceError } from './outcome'
import { attempt, playOnSheet } from './played'
import { unlessSilent } from './silence'
import { hasPlugin, system } from './system'
import { withWechat } from './wechat'

export type PayChannel = 'alipay' | 'wxpay'

/** As the server gives it: a text for Alipay, a record for WeChat. */
export type PayOrder = string | Record<string, unknown>

/** No plugin has Alipay's kit; a phone project brings a small one of its own with this single call. */
interface AlipayKit {
  pay: (order: { orderInfo: string }) => Promise<{ resultStatus: string }>
}

let alipay: AlipayKit | undefined

/** Its web cashiers work without the kit. */
export const hasAlipay = () => !system.native || hasPlugin('Alipay')

async function payByAlipay(orderInfo: string) {
  if (!hasAlipay()) throw new DeviceError('missing', '此版本暂不支持支付宝')
  const { registerPlugin } = await import('@capacitor/core')
  const kit = (alipay ??= registerPlugin<AlipayKit>('Alipay'))
  const answer = kit.pay({ orderInfo }).then(({ resultStatus }) => {
    if (resultStatus !== '9000')
      throw new DeviceError(resultStatus === '6001' ? 'cancelled' : 'failed', undefined, resultStatus)
  })
  return unlessSilent(answer)
}

function payByWechat(order: PayOrder) {
  const record = (typeof order === 'string' ? JSON.parse(order) : order) as Record<string, unknown>
  // Servers write these names in small letters, with and without a capital inside.
  const value = (name: string) => String(Object.entries(record).find(([key]) => key.toLowerCase() === name)?.[1] ?? '')
  return withWechat((kit) =>
    kit.sendPaymentRequest({
      partnerId: value('partnerid'),
      prepayId: value('prepayid'),
      nonceStr: value('noncestr'),
      timeStamp: value('timestamp'),
      package: value('package'),
      sign: value('sign'),
    }),
  )
}

/** Alipay's words for an outcome that it doesn't know, as the `cause` of a failure. */
export const unclear: unknown[] = ['8000', '6004']

const names = { alipay: '支付宝', wxpay: '微信' }

/** What the app says of a payment is a hint; whether an order is paid its server knows. */
export const pay = (channel: PayChannel, order: PayOrder) =>
  attempt('pay', async () => {
    if (system.native) return channel === 'alipay' ? payByAlipay(String(order)) : payByWechat(order)
    await playOnSheet(`用${names[channel]}支付`, { failed: '支付失败', missing: `手机上没有${names[channel]}` })
    const { status } = await http({ url: `${appConfig.cashierUrl}/app`, method: 'POST', data: { channel, order } })
    if (status !== 200) throw new DeviceError('failed')
  })
