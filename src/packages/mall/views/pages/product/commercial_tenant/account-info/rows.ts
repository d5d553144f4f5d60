// The rows of the account that payments are split into, and what each must hold.
import { allPapers, filled, right, type FieldRule } from '@/views/forms/com-form/rules'
import type { FormCard } from '@/views/forms/form-cards.vue'
import { creditCode, isMerchantPhone } from '@/views/forms/patterns'
import type { RegionLevel } from '../../../../components/provider-regions'
import { validityRows, validityRules } from '../../../../components/validity-rows'
import type { AccountForm } from './account'

/**
 * What the rows call when something is stored, chosen or tapped. The rows only describe the form;
 * the work is left to whoever hands these in.
 */
interface Steps {
  licenceStored: (image: string) => unknown
  /**
   * `at` is the picture's place in the row: 0 for the side with the face, 1 for the side with the
   * emblem, the order in which `AccountForm` keeps them.
   */
  cardStored: (image: string, at: number) => unknown
  bankCardStored: (image: string) => unknown
  typeChosen: () => unknown
  /**
   * One opener serves two rows, and `what` says whose list is wanted.
   */
  choose: (what: 'industry' | 'bank') => unknown
  /** Opens the list of branch numbers. */
  lookUpBranch: () => unknown
}

/**
 * Each loads the regions beneath a parent. The company's address goes down to the district, the
 * bank's only to the city, and `toSent` reads three levels of the one and two of the other.
 */
interface Regions {
  company: (parentId: number) => Promise<RegionLevel[]>
  bank: (parentId: number) => Promise<RegionLevel[]>
}

export const merchantTypes = [
  { value: 11, text: '个体工商户' },
  { value: 12, text: '企业' },
]
/**
 * The value decides which rows there are: the bank's licence, the picture of the card and the
 * branch number appear for 1 alone.
 */
const accountTypes = [
  { value: 1, text: '对公' },
  { value: 2, text: '对私' },
]

const formats = '格式支持jpg、png、jpeg'
/**
 * The order counts: first the field that says whether there is an end, then the start, then the
 * end. Rows and rules both take their names from here, so they can't drift apart.
 */
const licence = ['license_validity_type', 'social_start', 'social_end'] as const
const card = ['legal_cert_validity_type', 'legal_start', 'legal_end'] as const

/**
 * Builds the cards from the form as it stands, so they have to be built again when the account
 * type changes. A row's `name` is the form field that it fills and also the key of its rules in
 * `accountRules`; rename one and the others must follow. A new form starts with account type 1 and
 * therefore shows all the bank rows at first.
 */
export const accountCards = (form: AccountForm, regions: Regions, steps: Steps): FormCard[] => [
  {
    title: '营业信息',
    rows: [
      {
        name: 'merchant_type',
        label: '商户类型',
        type: 'choice',
        attr: { options: merchantTypes, changed: steps.typeChosen },
      },
      {
        name: 'business_type_name',
        label: '所属行业类型',
        type: 'tap',
        attr: { open: () => steps.choose('industry') },
      },
      {
        name: 'licence',
        label: '营业执照',
        note: `(请上传原件或加盖公章的复印件)\n${formats}`,
        type: 'papers',
        attr: { places: ['营业执照'], stored: steps.licenceStored },
      },
      { name: 'name', label: '企业名称', attr: { placeholder: '请输入企业名称', maxlength: 50 } },
      {
        name: 'social_credit_code',
        label: '统一社会信用码',
        attr: { placeholder: '请输入统一社会信用码', maxlength: 18 },
      },
      ...validityRows(form, { label: '社会信用证有效期', names: licence, hints: ['请选择开始日期', '请选择结束日期'] }),
      {
        name: 'business_scope',
        label: '经营范围',
        note: '(请完整填写经营范围)',
        attr: { placeholder: '经营范围', rows: 3 },
      },
    ],
  },
  {
    title: '法人信息',
    rows: [
      {
        name: 'card',
        label: '法人身份证人像照',
        note: formats,
        type: 'papers',
        attr: { places: ['身份证反面（人脸面）', '身份证正面（国徽面）'], stored: steps.cardStored },
      },
      { name: 'legal_person', label: '法人姓名', attr: { placeholder: '请输入法人姓名', maxlength: 20 } },
      {
        name: 'legal_mp',
        label: '法人手机号',
        attr: { placeholder: '请输入法人手机号', type: 'number', maxlength: 11 },
      },
      { name: 'legal_cert_id', label: '法人身份证', attr: { placeholder: '请输入法人身份证', maxlength: 20 } },
      ...validityRows(form, { label: '身份证有效期', names: card, hints: ['开始日期', '结束日期'] }),
      {
        name: 'company',
        label: '企业地址',
        type: 'levels',
        attr: { placeholder: '请选择省市区', load: regions.company },
      },
      { name: 'address', label: '企业详细地址', attr: { placeholder: '请输入企业详细地址', maxlength: 256 } },
    ],
  },
  {
    title: '结算账户',
    rows: [
      { name: 'bank_acct_type', label: '分账类型', type: 'choice', attr: { options: accountTypes } },
      ...(form.bank_acct_type === 1
        ? [
            {
              name: 'bank_licence',
              label: '开户银行许可证照',
              note: `(需加盖公章)\n${formats}`,
              type: 'papers',
              attr: { places: ['开户银行许可证照'] },
            },
            {
              name: 'bank_card',
              label: '银行卡',
              note: `（可自动识别银行卡信息）\n${formats}`,
              type: 'papers',
              attr: { places: ['银行卡'], stored: steps.bankCardStored },
            },
          ]
        : []),
      {
        name: 'bank_name',
        label: '开户银行',
        type: 'tap',
        attr: { placeholder: '请选择开户银行', open: () => steps.choose('bank') },
      },
      { name: 'card_no', label: '银行卡号', attr: { placeholder: '请输入银行卡号', type: 'number', maxlength: 40 } },
      { name: 'bank', label: '银行地址', type: 'levels', attr: { placeholder: '请选择省市', load: regions.bank } },
      ...(form.bank_acct_type === 1
        ? [
            {
              name: 'branch_code',
              label: '银行账户联行号',
              attr: {
                placeholder: '请输入银行账户联行号',
                maxlength: 64,
                suffixConfig: { showSuffix: true, suffixText: '查询', suffixHandle: steps.lookUpBranch },
              },
            },
          ]
        : []),
    ],
  },
]

/**
 * Rules by the name of their row. The merchant type is a number, so it brings its own validator:
 * 11 passes, while a missing value or 0 hands the rule back with its message. The credit code is
 * compared with its pattern on leaving the field, not while it is being typed. `allPapers` gets
 * one message for each place, in the order of the row's `places`, so the card has two. The picture
 * of the bank card has no rule here. `bank_licence` and `branch_code` are listed whatever the
 * account type, though their rows come and go.
 */
export const accountRules: Record<string, FieldRule[]> = {
  merchant_type: [
    { ...filled('请选择商户类型'), validator: (rule, type: number, done) => done(type ? undefined : rule) },
  ],
  business_type_name: [filled('请选择所属行业类型')],
  licence: [allPapers('请上传营业执照')],
  name: [filled('请输入企业名称')],
  social_credit_code: [
    filled('请输入统一社会信用码'),
    { message: '统一社会信用码有18位，请核对', trigger: 'blur', pattern: creditCode },
  ],
  ...validityRules(licence, ['请选择社会信用的开始时间', '请选择社会信用的结束时间']),
  business_scope: [filled('请输入经营范围')],
  card: [allPapers('请上传法人身份证反面照', '请上传法人身份证正面照')],
  legal_person: [filled('请输入法人姓名')],
  legal_mp: [filled('请输入法人手机号'), right('请输入正确的法人手机号', isMerchantPhone)],
  legal_cert_id: [filled('请输入法人身份证')],
  ...validityRules(card, ['请选择身份证开始时间', '请选择身份证结束时间']),
  company: [filled('请选择企业地址省市')],
  address: [filled('请输入企业详细地址')],
  bank_licence: [allPapers('请上传开户银行许可证照')],
  bank_name: [filled('请选择开户银行')],
  card_no: [filled('请输入银行卡号')],
  bank: [filled('请选择银行地址省市')],
  branch_code: [filled('请输入银行账户联行号')],
}
