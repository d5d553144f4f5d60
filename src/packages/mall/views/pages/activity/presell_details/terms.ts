// When a presell takes place, when its balance is paid and when it is sent, in words.
import type { PresellProduct } from '@/api/mall/activities'
import { momentText } from '@/infrastructure/utils/time'

const write = (time: string) => momentText(time, 'words')
const span = (from: string, until: string) => (from && until ? `${write(from)}~${write(until)}` : '')

export function termsOf({
  presell_type,
  start_time,
  end_time,
  final_start_time,
  final_end_time,
  delivery_type,
  delivery_day,
}: Omit<PresellProduct, 'product'>) {
  const isInTwo = presell_type === 2
  const sent = (since: string) => (delivery_day === undefined ? '' : `${since}${delivery_day}天内发货`)
  const since = delivery_type === 2 ? '预售结束后' : isInTwo ? '付尾款成功后' : '支付成功后'
  return {
    rows: [
      ['预售活动时间：', span(start_time, end_time)],
      ...(isInTwo ? [['支付尾款时间：', span(final_start_time, final_end_time)]] : []),
      ['预计发货时间：', sent(since)],
    ],
    note:
      isInTwo && final_end_time
        ? [`定金支付时间${write(end_time)}结束`, sent(delivery_type === 1 ? '付尾款后' : '活动结束后')]
            .filter(Boolean)
            .join('，')
        : '',
  }
}

/** The smallest deposit of all SKUs, where they have one. */
export function lowestDeposit({ product }: PresellProduct) {
  const deposits = Object.values(product.sku).flatMap(({ down_price }) => Number(down_price) || [])
  return deposits.length ? `：${Math.min(...deposits)}元起` : ''
}
