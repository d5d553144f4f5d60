// Titles of invoices: the rows of their form, what must be right, and which title goes with the order that is being made.
import type { InvoiceTitle } from '@/api/mall/user'
import { storage } from '@/platform/storage'
import type { Check } from '@/views/forms/checks'
import type { FormField } from '@/views/forms/com-form/rules'

/** What was stored otherwise is no list of titles. */
function held() {
  const titles = storage.get('invoice_Data')
  return Array.isArray(titles) ? titles : []
}

/** By store. */
export const chosenInvoices = (): Record<number, InvoiceTitle> =>
  Object.fromEntries(held().map((title) => [title.mer_id, title]))

/** Without `title` the store writes no invoice; without `mer_id` none of them does. */
export function chooseInvoice(mer_id?: number, title?: InvoiceTitle) {
  const others = mer_id === undefined ? [] : held().filter((other) => Number(other.mer_id) !== mer_id)
  storage.set('invoice_Data', title ? [{ ...title, mer_id }, ...others] : others)
}

export const emptyTitle = (): InvoiceTitle => ({
  receipt_type: 1,
  receipt_title_type: 1,
  receipt_title: '',
  duty_paragraph: '',
  email: '',
  bank_name: '',
  bank_code: '',
  address: '',
  tel: '',
})

export const isCompany = ({ receipt_title_type }: Pick<InvoiceTitle, 'receipt_title_type'>) => receipt_title_type === 2
/** In a word. */
export const typeName = ({ receipt_type }: Pick<InvoiceTitle, 'receipt_type'>) =>
  receipt_type === 1 ? '普通发票' : '专用发票'
const isSpecial = (title: InvoiceTitle) => isCompany(title) && title.receipt_type === 2

const kinds = [
  { value: 1, text: '增值税电子普通发票' },
  { value: 2, text: '增值税专用发票' },
]

/** `wasSpecial`: special invoices can only be kept, not chosen anew. */
export const invoiceRows = (title: InvoiceTitle, wasSpecial: boolean): FormField[] => [
  {
    name: 'receipt_type',
    label: '发票类型',
    type: 'choice',
    attr: { options: wasSpecial && isCompany(title) ? kinds : kinds.slice(0, 1) },
  },
  {
    name: 'receipt_title_type',
    label: '抬头类型',
    type: 'choice',
    attr: {
      options: [
        { value: 1, text: '个人' },
        { value: 2, text: '企业' },
      ],
    },
  },
  {
    name: 'receipt_title',
    label: '发票抬头',
    attr: { placeholder: isCompany(title) ? '需要开具发票的企业名称' : '需要开具发票的姓名' },
  },
  ...(isCompany(title)
    ? [{ name: 'duty_paragraph', label: '税号', attr: { placeholder: '纳税人识别号', maxlength: 20 } }]
    : []),
  { name: 'email', label: '邮箱', attr: { type: 'email', placeholder: '您的联系邮箱' } },
  ...(isSpecial(title)
    ? [
        { name: 'bank_name', label: '开户银行', attr: { placeholder: '您的开户银行', maxlength: 50 } },
        { name: 'bank_code', label: '银行账号', attr: { placeholder: '您的银行账号' } },
        { name: 'address', label: '企业地址', attr: { placeholder: '您所在的企业地址', maxlength: 30 } },
        { name: 'tel', label: '企业电话', attr: { placeholder: '您的企业电话' } },
      ]
    : []),
]

/**
 * Of a company and its bank, which only special invoices name. Its account is no card, and has no check digit. A title can be kept without
 * an address, but no invoice is written for it.
 */
export const bankChecks = (title: InvoiceTitle, verb: '填写' | '输入'): Check[] =>
  isSpecial(title)
    ? [
        [title.bank_name, `请${verb}开户行`],
        [title.bank_code, `请${verb}银行账号`],
        ...(verb === '填写'
          ? ([
              [title.address, '请填写企业地址'],
              [title.tel, '请填写企业电话'],
            ] satisfies Check[])
          : []),
        [/^(?:\d[ -]?){8,30}$/.test(title.bank_code), '请输入正确的银行账号'],
        [/^(?:\d{3,4}-?)?\d{7,8}$/.test(title.tel), '请输入正确的电话号码'],
      ]
    : []
