// Parcels as their sender writes them down: by which company, under which number.
import type { MerchantParcel } from '@/api/mall/merchant-orders'
import { getExpressListApi, type ExpressCompany } from '@/api/mall/orders'
import type { FormField } from '@/views/forms/com-form/rules'
import { trackingNumber } from '@/views/forms/patterns'

export const emptyParcel = (): MerchantParcel => ({ delivery_name: '', delivery_id: '', remark: '' })

export const loadCompanies = async () => (await getExpressListApi({ page: 1, limit: 1000 })).data.list

/** The mall takes companies by their codes and gives them back by their names. */
export const codeOf = (companies: readonly ExpressCompany[], name: string) =>
  companies.find(({ label }) => label === name)?.value ?? name

export const toSent = (parcel: MerchantParcel) => ({ ...parcel, delivery_id: trackingNumber(parcel.delivery_id) })

/** The mall knows the parcels of an order by their numbers: of two alike only the first could be corrected. */
export function areApart(written: readonly MerchantParcel[], others: readonly MerchantParcel[] = []) {
  const numbers = [...written, ...others].map((parcel) => toSent(parcel).delivery_id)
  return written.every((_, at) => !numbers.includes(numbers[at]!, at + 1))
}

export const parcelRows = (companies: readonly ExpressCompany[]): FormField[] => [
  {
    name: 'delivery_name',
    label: '快递公司',
    type: 'choice',
    attr: {
      options: companies.map(({ label, value }) => ({ text: label, value })),
      placeholder: '选择快递',
      title: '选择物流',
    },
  },
  { name: 'delivery_id', label: '快递单号', attr: { placeholder: '填写快递单号', maxlength: 40 } },
  { name: 'remark', label: '发货备注', attr: { placeholder: '填写发货备注', maxlength: 100 } },
]
