// The rows of the application in their three cards, and what each must hold.
import type { Option } from '@/views/forms/choice-pills.vue'
import { allPapers, filled, right, type FieldRule, type FormField } from '@/views/forms/com-form/rules'
import type { Level } from '@/views/forms/level-picker.vue'
import { creditCode, isMobile } from '@/views/forms/patterns'
import { sendMallPicture } from '@/views/forms/uploads'
import { validityRows, validityRules } from '../../../components/validity-rows'
import type { ApplicationForm } from './application'

export interface Choices {
  categories: Option[]
  types: Option[]
  regions: (parentId: number) => Promise<Level[]>
}

export interface Steps {
  licenceStored: (address: string) => unknown
  cardStored: (address: string, at: number) => unknown
  sms: { label: string; ask: () => unknown }
}

const onePicture = '(图片最多可上传1张图片，格式支持JPG、PNG、JPEG)'
const licence = ['social_deadline', 'social_start', 'social_end'] as const
const card = ['legal_deadline', 'legal_start', 'legal_end'] as const

export const storeRows = (
  form: ApplicationForm,
  { categories, types, regions }: Choices,
  { licenceStored }: Pick<Steps, 'licenceStored'>,
): FormField[] => [
  { name: 'mer_name', label: '门店名称', attr: { placeholder: '请输入门店名称', maxlength: 30 } },
  {
    name: 'merchant_category_id',
    label: '商户分类',
    type: 'choice',
    attr: { options: categories, placeholder: '请选择商户分类' },
  },
  { name: 'mer_type_id', label: '店铺类型', type: 'choice', attr: { options: types } },
  { name: 'salesman_invite_code', label: '商户邀请码', attr: { placeholder: '选填', maxlength: 30 } },
  {
    name: 'licence',
    label: '营业执照',
    note: `(请上传原件或加盖公章的复印件)\n${onePicture}`,
    type: 'papers',
    attr: { places: ['营业执照'], stored: licenceStored },
  },
  { name: 'social_name', label: '企业名称', attr: { placeholder: '请输入企业名称' } },
  { name: 'social_credit_code', label: '统一社会信用码', attr: { placeholder: '请输入统一社会信用码', maxlength: 18 } },
  ...validityRows(form, { label: '社会信用证有效期', names: licence }),
  {
    name: 'business_scope',
    label: '经营范围',
    note: '(请完整填写经营范围)',
    attr: { placeholder: '请输入经营范围', rows: 3 },
  },
  { name: 'front', label: '店铺门头照', note: onePicture, type: 'papers', attr: { places: ['店铺门头照'] } },
  { name: 'region', label: '门店地址', type: 'levels', attr: { placeholder: '请选择省市', load: regions } },
  { name: 'address', label: '门店详细地址', attr: { placeholder: '请输入门店详细地址', rows: 2, maxlength: 200 } },
]

export const personRows = (
  form: ApplicationForm,
  { cardStored, sms }: Pick<Steps, 'cardStored' | 'sms'>,
): FormField[] => [
  {
    name: 'card',
    label: '联系人证件类型（身份证）',
    note: '(图片格式支持JPG、PNG、JPEG)',
    type: 'papers',
    attr: { places: ['身份证人像照', '身份证国徽照'], stored: cardStored },
  },
  { name: 'name', label: '联系人姓名', attr: { placeholder: '请输入联系人姓名' } },
  { name: 'legal_cert_id', label: '联系人身份证号', attr: { placeholder: '请输入联系人身份证号', maxlength: 18 } },
  { name: 'phone', label: '联系人电话', attr: { type: 'number', placeholder: '请输入联系人电话', maxlength: 11 } },
  {
    name: 'code',
    label: '验证码',
    attr: {
      type: 'number',
      placeholder: '请输入验证码',
      maxlength: 6,
      suffixConfig: { showSuffix: true, suffixText: sms.label, suffixHandle: sms.ask },
    },
  },
  ...validityRows(form, { label: '身份证有效期', names: card }),
]

export const otherRows: FormField[] = [
  {
    name: 'others',
    label: '店铺其他相关资质信息',
    note: '(图片最多可上传10张图片，格式支持JPG、PNG、JPEG)',
    type: 'pictures',
    attr: { count: 10, megabytes: 10, send: sendMallPicture },
  },
]

export const applicationRules: Record<string, FieldRule[]> = {
  mer_name: [filled('请输入门店名称')],
  merchant_category_id: [filled('请选择商户分类')],
  mer_type_id: [filled('请选择店铺类型')],
  licence: [allPapers('请上传营业执照')],
  social_name: [filled('请输入企业名称')],
  social_credit_code: [
    filled('请输入统一社会信用码'),
    { message: '统一社会信用码有18位，请核对', trigger: 'blur', pattern: creditCode },
  ],
  ...validityRules(licence, ['请输入社会信用证有效期', '请输入社会信用证有效期']),
  business_scope: [filled('请输入经营范围')],
  front: [allPapers('请上传店铺门头照')],
  region: [filled('请选择门店地址')],
  address: [filled('请输入门店详细地址')],
  card: [allPapers('请上传联系人证件')],
  name: [filled('请输入联系人姓名')],
  legal_cert_id: [filled('请输入联系人身份证号')],
  phone: [filled('请输入联系人电话'), right('请输入正确的手机号码', isMobile)],
  code: [filled('请填写验证码'), { message: '请填写正确的验证码', min: 4 }],
  ...validityRules(card, ['请输入身份证有效期', '请输入身份证有效期']),
}
