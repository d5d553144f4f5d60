// The ways in which an order leaves its seller: what each asks for, and what the mall is told.
import type { getDeliveryConfigApi, MerchantParcel, Shipment } from '@/api/mall/merchant-orders'
import type { Check } from '@/views/forms/checks'
import type { FormField } from '@/views/forms/com-form/rules'
import { isMobile } from '@/views/forms/patterns'
import { areApart, toSent } from './parcels'

/**
 * Carries an order from the choice of a shipping way to the request that reports it. One flat form
 * holds the fields of all five ways, and delivery_type decides which rows are shown, which checks
 * apply and which fields are sent. Values typed for one way can stay in the form while another is
 * chosen, so each function switches on the type instead of looking at what is filled in.
 * toShipment validates nothing itself: shipmentChecks has to pass first.
 */
export interface ShipmentForm {
  delivery_type: Shipment['delivery_type']
  parcels: MerchantParcel[]
  /** The seller's own courier. */
  courier: string
  courier_phone: string
  /** An electronic waybill: its company, its template and who sends it. */
  company: string
  temp_id: string
  from_name: string
  from_tel: string
  from_addr: string
  /** A courier of the city. */
  station_id: string
  cargo_weight: string
  mark: string
  remark: string
}

/**
 * A spread of this is shallow, so the copies share this one parcels array. Give a form a new array
 * instead of pushing to it.
 */
export const emptyShipment: ShipmentForm = {
  delivery_type: 1,
  parcels: [],
  courier: '',
  courier_phone: '',
  company: '',
  temp_id: '',
  from_name: '',
  from_tel: '',
  from_addr: '',
  station_id: '',
  cargo_weight: '',
  mark: '',
  remark: '',
}

interface Seller {
  isStation: boolean
  config?: Awaited<ReturnType<typeof getDeliveryConfigApi>>['data']
}

/** What can be chosen from. Goods that are no things need nothing to bring them; post stations can only send or bring. */
export function shipmentWays(
  isVirtual: boolean,
  { isStation, config }: Seller,
): { value: ShipmentForm['delivery_type']; text: string }[] {
  // Virtual goods of a store get this single way, whatever config says. A station goes on to the
  // list below even with virtual goods.
  if (isVirtual && !isStation) return [{ value: 3, text: '虚拟发货' }]
  return [
    { value: 1, text: '发货' },
    { value: 2, text: '送货' },
    ...(isStation ? [] : [{ value: 3 as const, text: '无需物流' }]),
    ...(config?.tovex_serve_dump === 1 ? [{ value: 4 as const, text: '电子面单' }] : []),
    ...(config?.delivery_status === 1 ? [{ value: 5 as const, text: '同城配送' }] : []),
  ]
}

type Options = { text: string; value: string }[]
/**
 * Without options there is no row at all, which is why the result is an array to be spread.
 */
const choice = (
  name: keyof ShipmentForm,
  label: string,
  options: Options,
  placeholder: string,
  title = placeholder,
): FormField[] => (options.length ? [{ name, label, type: 'choice', attr: { options, placeholder, title } }] : [])
/**
 * attr is spread last, so it can add to the placeholder or replace it.
 */
const text = (name: keyof ShipmentForm, label: string, attr?: FormField['attr']): FormField => ({
  name,
  label,
  attr: { placeholder: `填写${label}`, ...attr },
})

/** The rows of each way. Parcels have forms of their own. */
export function shipmentRows(
  type: ShipmentForm['delivery_type'],
  { companies, templates, points }: Record<'companies' | 'templates' | 'points', Options>,
): FormField[] {
  switch (type) {
    case 1:
      return []
    case 2:
      return [
        text('courier', '送货人姓名', { maxlength: 10 }),
        text('courier_phone', '送货人电话', { type: 'number', maxlength: 11 }),
        text('remark', '发货备注'),
      ]
    case 3:
      return [text('remark', '发货备注')]
    case 4:
      return [
        ...choice('company', '快递公司', companies, '选择快递', '选择物流'),
        ...choice('temp_id', '电子面单', templates, '选择电子面单'),
        text('from_name', '寄件人姓名'),
        text('from_tel', '寄件人电话', { type: 'number', maxlength: 11 }),
        text('from_addr', '寄件人地址'),
        text('remark', '发货备注'),
      ]
    case 5:
      // The pattern has to accept a weight that is still being typed: an empty field, 12, 12. and
      // 12.75 pass, but .5, 1234 and 1.234 do not.
      return [
        ...choice('station_id', '发货点', points, '选择发货点'),
        text('cargo_weight', '包裹重量', { allow: /^(?:\d{0,3}|\d{1,3}\.\d{0,2})$/ }),
        text('mark', '配送备注'),
      ]
  }
}

/**
 * Pairs of a condition and the message for when it is falsy. Their order matters to a reader that
 * reports the first failure.
 */
export function shipmentChecks(form: ShipmentForm): Check[] {
  switch (form.delivery_type) {
    case 1:
      // The length comes first because every() is true of an empty list: without it, parcels that
      // have not loaded would pass the next two checks.
      return [
        [form.parcels.length, '正在加载快递公司，请稍候'],
        [form.parcels.every(({ delivery_id }) => delivery_id.trim()), '请填写快递单号'],
        [form.parcels.every((parcel) => parcel.delivery_name), '请选择快递公司'],
        [areApart(form.parcels), '快递单号重复，请核对'],
      ]
    case 2:
      // An empty number is caught before a malformed one, so that each gets its own message.
      return [
        [form.courier.trim(), '请填写送货人姓名'],
        [form.courier_phone, '请填写送货人手机号码'],
        [isMobile(form.courier_phone), '请填写正确的手机号码'],
      ]
    case 3:
      return []
    case 4:
      return [
        [form.from_name.trim(), '请填写寄件人姓名'],
        [form.from_tel, '请填写寄件人手机号码'],
        [isMobile(form.from_tel), '请填写正确的手机号码'],
        [form.from_addr.trim(), '请填写寄件人地址'],
        [form.temp_id, '请选择电子面单'],
      ]
    case 5:
      return [[form.station_id, '请选择发货点']]
  }
}

export function toShipment({
  delivery_type,
  parcels,
  courier,
  courier_phone,
  company,
  remark,
  ...form
}: ShipmentForm): Shipment {
  // company becomes delivery_name for each way that does not replace it below.
  const common: Shipment = { delivery_type, delivery_name: company, remark, is_split: 0, split: [] }
  const { from_name, from_tel, from_addr, temp_id, station_id, cargo_weight, mark } = form
  switch (delivery_type) {
    case 1:
      // The undefined must follow the spread to displace the form's remark.
      return { ...common, remark: undefined, delivery_info: parcels.map(toSent) }
    case 2:
      // The courier travels in the fields of a parcel: the name as delivery_name, the phone number
      // as delivery_id.
      return { ...common, delivery_name: courier, delivery_id: courier_phone }
    case 3:
      return common
    case 4:
      return { ...common, from_name, from_tel, from_addr, temp_id }
    case 5:
      // Number() tidies what the pattern lets through: "12." is sent as "12", "1.50" as "1.5" and
      // an empty weight as "0". The note for this way is mark, so remark is withheld.
      return { ...common, remark: undefined, station_id, cargo_weight: String(Number(cargo_weight)), mark }
  }
}
