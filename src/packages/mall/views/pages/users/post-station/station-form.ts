// What a post station tells buyers, as its manager writes it.
import type { WelfarePost } from '@/api/mall/stations'
import { allPapers, filled, type FieldRule, type FormField } from '@/views/forms/com-form/rules'

export interface StationForm extends Pick<
  WelfarePost,
  'name' | 'user_name' | 'mobile' | 'is_open' | 'location' | 'open_day' | 'address' | 'open_time'
> {
  /** One picture. */
  logo: string[]
}

export const emptyStation = (): StationForm => ({
  name: '',
  logo: [],
  user_name: '',
  mobile: '',
  is_open: 2,
  location: '',
  open_day: [],
  address: '',
  open_time: '',
})

export const toForm = ({
  name,
  logo,
  user_name,
  mobile,
  is_open,
  location,
  open_day,
  address,
  open_time,
}: WelfarePost): StationForm => ({
  name,
  logo: [logo].filter(Boolean),
  user_name,
  mobile,
  is_open,
  location,
  open_day,
  address,
  open_time,
})

export const toSent = ({ logo: [logo = ''], open_day, ...form }: StationForm) =>
  ({ ...form, logo, open_day: JSON.stringify(open_day), charge: '', phone: '' }) as const

/** Nobody can open a station that buyers would not find. */
export const isComplete = (form: StationForm) =>
  (['name', 'user_name', 'mobile', 'address', 'open_time', 'location'] as const).every((key) => form[key]) &&
  Boolean(form.logo[0]) &&
  form.open_day.length > 0

const days = ['周一', '周二', '周三', '周四', '周五', '周六', '周日'].map((text, at) => ({ text, value: at + 1 }))

export const stationRows = (
  { location }: StationForm,
  steps: { findPlace: () => unknown; openHours: () => unknown },
): FormField[] => [
  { name: 'name', label: '驿站名称', attr: { placeholder: '请输入驿站名称', maxlength: 16 } },
  { name: 'logo', label: '驿站logo', type: 'papers', attr: { places: ['驿站logo'] } },
  { name: 'user_name', label: '驿站负责人', attr: { placeholder: '请输入负责人姓名' } },
  { name: 'mobile', label: '负责人手机号', attr: { type: 'number', placeholder: '请输入负责人手机号', maxlength: 11 } },
  {
    name: 'location',
    label: '店铺定位',
    type: 'tap',
    attr: { placeholder: '暂无定位', text: location.replace(',', '，'), open: steps.findPlace },
  },
  { name: 'address', label: '核销详细地址', attr: { placeholder: '请输入到店核销地址', rows: 2 } },
  { name: 'open_day', label: '营业日期', type: 'choice', attr: { options: days, many: true } },
  { name: 'open_time', label: '营业时间', type: 'tap', attr: { placeholder: '请选择营业时间', open: steps.openHours } },
]

export const stationRules: Record<string, FieldRule[]> = {
  name: [filled('请填写驿站名称')],
  logo: [allPapers('请上传驿站logo')],
  user_name: [filled('请填写驿站负责人')],
  mobile: [
    { required: true, message: '请填写正确的手机号', trigger: 'blur', pattern: /^(?:(?:\+|00)86)?1[3-9]\d{9}$/ },
  ],
  location: [filled('请获取店铺定位')],
  address: [filled('请填写核销详细地址')],
  open_day: [filled('请选择营业日期')],
  open_time: [filled('请选择营业时间')],
}
