// What the page of an invoice says about it and about its order.
import type { InvoiceApplication } from '@/api/mall/orders'
import { money } from '@/infrastructure/utils/numbers'
import { factRows, type Fact } from '@/views/orders/fact-rows.vue'
import { wishesOf } from '@/views/orders/wishes'
import { isCompany, typeName } from '@/views/paying/invoices'
import { paymentName } from '@/views/paying/pay-methods'

export function invoiceFactsOf(invoice: InvoiceApplication, open: (address: string) => unknown): Fact[] {
  const { receipt_info: title, status, status_time, create_time, invoice_url } = invoice
  const isIssued = status === 1
  return [
    ...factRows(
      ['发票类型', typeName(title)],
      ['发票内容', title.duty_paragraph, isCompany(title)],
      ['抬头类型', isCompany(title) ? '企业' : '个人'],
      ['抬头名称', title.receipt_title],
      ['开票时间', status_time, isIssued],
      ['申请时间', create_time],
    ),
    ...(isIssued && invoice_url ? [{ name: '发票查看地址：', value: invoice_url, open: () => open(invoice_url) }] : []),
  ]
}

export const orderFactsOf = (order: InvoiceApplication['storeOrder']): Fact[] => [
  { name: '订单编号：', value: order.order_sn, copies: true },
  ...factRows(
    ['下单时间', order.create_time],
    ['支付状态', '已支付'],
    ['支付时间', order.pay_time, order.pay_time],
    ['商品总额', money(order.total_price)],
    ['实际支付', money(order.pay_price)],
    ['优惠券抵扣', money(order.coupon_price), Number(order.coupon_price) > 0],
    ['积分抵扣', money(order.integral_price), Number(order.integral_price) > 0],
    ['会员优惠', money(order.svip_discount), Number(order.svip_discount) > 0],
    ['支付方式', paymentName(order.pay_type)],
  ),
  ...wishesOf(order),
]
