// The rows and rules of a new bank card. Its forms differ in what their servers call the fields.
import { filled, type FieldRule, type FormField } from './com-form/rules'
import { mobilePattern } from './patterns'

type Field = 'holder' | 'number' | 'mobile' | 'identity' | 'bank' | 'branch'

const identityNumber = /^[1-9]\d{5}(18|19|20)\d{2}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/

export function bankCardForm(names: Record<Field, string>) {
  const fields: FormField[] = [
    { name: names.holder, label: '持卡人姓名', attr: { placeholder: '请输入持卡人姓名', maxlength: 10 } },
    {
      name: names.number,
      label: '银行卡卡号',
      attr: { type: 'number', placeholder: '请输入银行卡卡号', maxlength: 50 },
    },
    {
      name: names.mobile,
      label: '银行预留手机号',
      attr: { type: 'number', placeholder: '请输入银行预留手机号', maxlength: 50 },
    },
    { name: names.identity, label: '身份证号码', attr: { placeholder: '请输入身份证号码', maxlength: 50 } },
    {
      name: names.bank,
      type: 'picker1',
      label: '开户行名称',
      attr: { placeholder: '请选择开户行', title: '请选择你的开户行' },
    },
    { name: names.branch, label: '开户行支行名称', attr: { placeholder: '请输入银行卡开户行支行名称', maxlength: 50 } },
  ]
  const rules: Record<string, FieldRule[]> = {
    [names.holder]: [filled('请输入持卡人姓名')],
    [names.number]: [filled('请输入银行卡号')],
    [names.mobile]: [
      { required: true, type: 'number', message: '请输入银行预留手机号', trigger: 'blur' },
      { pattern: mobilePattern, message: '手机号码不正确', trigger: 'blur' },
    ],
    [names.identity]: [
      filled('身份证号不能为空'),
      { pattern: identityNumber, message: '请填写正确的身份证号码', trigger: 'blur' },
    ],
    [names.branch]: [filled('请输入银行卡开户行支行名称')],
  }
  return { fields, rules }
}
