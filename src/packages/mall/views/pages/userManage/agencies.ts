// The kinds of agents that a store can have, and what each is responsible for.
import {
  deleteShareBenefitAgencyApi,
  type AgencyCategory,
  type CityArea,
  type ShareBenefitAgency,
} from '@/api/mall/store-customers'
import type { Id } from '@/api/shared'
import { dialog, toast } from '@/platform/ui'

interface Kind {
  name: string
  /** In the list of agents. */
  type: string
  /** What they look after, where it is no region. */
  place?: string
  /** How deep their region lies. */
  levels: 0 | 1 | 2 | 3
}

export const agencyKinds: Record<AgencyCategory, Kind> = {
  province: { name: '省级代理', type: '省代', levels: 1 },
  city: { name: '市级代理', type: '市代', levels: 2 },
  area: { name: '区县级代理', type: '区代', levels: 3 },
  post: { name: 'Nebri驿站代理', type: 'Nebri驿站代', place: 'Nebri驿站', levels: 0 },
  selection: { name: '选品官代理', type: '选品官代', place: '选品官', levels: 0 },
}

const pathOf = (area?: CityArea): string => (area ? pathOf(area.parent) + area.name : '')
export const agencyRegionLabel = ({ category, cityArea }: ShareBenefitAgency) =>
  agencyKinds[category]?.place ?? pathOf(cityArea)

/** Whether somebody has lost an agency now. */
export async function dismiss(mer_id: Id, { uid, id: agency_id }: ShareBenefitAgency) {
  if (!(await dialog({ title: '取消代理', content: '是否取消代理?', cancelText: '取消', confirmText: '确定' })))
    return false
  const { message } = await deleteShareBenefitAgencyApi({ mer_id, uid, agency_id })
  toast(message)
  return true
}
