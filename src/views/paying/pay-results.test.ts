import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import type { Page } from '@/platform/pages'
import { dispatchPayResult, orderPages, type PayEnd } from './pay-results'

async function answered(status: string, config?: unknown, onTop = true) {
  const ended: PayEnd[] = []
  const replace = vi.fn(async () => {})
  await dispatchPayResult(
    { status: 200, message: '来自服务器', data: { status, result: { order_id: 7, pay_key: 'key', config } } },
    { page: { onTop: ref(onTop), replace } as unknown as Page, pages: orderPages, ended: (end) => ended.push(end) },
  )
  return { opened: replace.mock.calls[0] as unknown, ended: ended[0] }
}

const url = 'https://pay.example.com/?a=1&b=2'

test.each([
  ['adapayAlipay', { expend: { pay_info: '', qrcode_url: url } }],
  ['adapayWechat', { expend: { wx_h5_pay_url: url } }],
  ['hfAlipay', { qr_code: url }],
  ['joinpayAlipay', { rc_Result: url }],
  ['yiAlipay', { pay_info: url }],
  ['sand', { cashierUrl: url }],
  ['shengAlipay', { payInfo: url }],
])('%s leads to its cashier, with the whole address', async (status, config) => {
  expect(await answered(status, config)).toEqual({
    opened: [orderPages.cashier, { order_id: 7, url }],
    ended: undefined,
  })
  expect(await answered(status, config, false)).toEqual({ opened: undefined, ended: undefined })
})

test.each([
  ['success', 'paid', '来自服务器'],
  ['balance', 'paid', '来自服务器'],
  ['PAY_ERROR', 'refused', '来自服务器'],
  ['ORDER_EXIST', 'refused', '来自服务器'],
  ['sand', 'cancelled', '取消支付'],
  ['something new', 'cancelled', '取消支付'],
])('%s without an address ends as %s', async (status, outcome, text) => {
  expect((await answered(status)).ended).toMatchObject({ order_id: 7, outcome, text })
})
