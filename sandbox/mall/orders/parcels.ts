// Where parcels are, and who brings them.
import type { ExpressCompany, getExpressCompaniesApi, getExpressListApi, TraceStep } from '@/api/mall/orders'
import { answer, mallPaged, operations } from '../../core/server'
import { hour, timeText, type World } from '../../core/world'
import type { Refund } from '../../trade/records'

type Route = [after: number, text: (city: string, goods: string) => string][]
/** Hours after the sending. */
const route: Route = [
  [0, (_, goods) => `${goods}已发货，包裹等待揽收`],
  [3, () => '【深圳市】快递员已揽收'],
  [9, () => '【深圳市】已到达华南转运中心'],
  [13, (city) => `【深圳市】已离开华南转运中心，发往${city}`],
  [26, (city) => `【${city}】已到达城市营业部`],
  [32, (city) => `【${city}】快递员正在派送，请保持电话畅通`],
  [35, (city) => `【${city}】包裹已送达，请查收`],
]

/** The store's own courier goes straight to the buyer. */
const ride: Route = [[0, (_, goods) => `${goods}已出发，配送员正在送来`]]

interface Trip {
  sent_at: number
  /** When the receiver has taken it. */
  arrived?: number
  city?: string
  goods?: string
  byCourier?: boolean
}

/** The newest step first. */
export function traceOf(world: World, { sent_at, arrived, city, goods = '', byCourier }: Trip): TraceStep[] {
  const steps = (byCourier ? ride : route).map(([after, text]) => ({
    at: sent_at + after * hour,
    status: text(city || '深圳市', goods),
  }))
  const until = arrived ?? world.now()
  return [...steps.filter(({ at }) => at <= until), ...(arrived ? [{ at: arrived, status: '已签收，感谢使用' }] : [])]
    .reverse()
    .map(({ at, status }) => ({ status, time: timeText(at) }))
}

/** The same for goods that go back. */
export const traceBack = (world: World, { parcel, history }: Refund) =>
  parcel ? traceOf(world, { ...parcel, arrived: history.find(({ state }) => state === 'paid')?.at }) : []

const companies: ExpressCompany[] = Object.entries({
  SF: '顺丰速运',
  ZTO: '中通快递',
  YTO: '圆通速递',
  JD: '京东物流',
  STO: '申通快递',
  YD: '韵达速递',
  EMS: '邮政EMS',
  DBL: '德邦快递',
  JTSD: '极兔速递',
  YZPY: '邮政快递包裹',
}).map(([value, label]) => ({ value, label }))

/** Sellers name a company by its code, buyers by its name. */
export const companyName = (name: string) => companies.find(({ value }) => value === name)?.label ?? name

export default operations({
  'GET common/express': answer<typeof getExpressCompaniesApi>(() => companies),
  'GET common/expressList': answer<typeof getExpressListApi>(({ data }) =>
    mallPaged(
      companies.filter(({ label }) => label.includes(data.keyword ?? '')),
      data,
    ),
  ),
})
