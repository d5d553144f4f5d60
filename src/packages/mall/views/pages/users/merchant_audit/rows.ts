// An application for a store as the salesman reads it, in the order in which it was written.
import type { ApplicationDetails } from '@/api/mall/salesman'
import { isForGood, shownDay } from '@/infrastructure/utils/merchant-forms'
import type { AuditRow } from '../components/audit-rows.vue'

const picturesNote = '(图片最多可上传1张图片，格式支持JPG、PNG、JPEG)'

function validityText(begin: string, end: string) {
  const from = shownDay(begin) || '--'
  return isForGood(end) ? `长期有效（${from} 起）` : `${from} 至 ${shownDay(end) || '--'}`
}

const must = (rows: AuditRow[]) => rows.map((row) => ({ ...row, required: true }))

export function applicationRows(sent: ApplicationDetails): { title: string; rows: AuditRow[] }[] {
  const { images, legal_image, mer_avatar, other_qualifications, prov_name = '', area_name = '' } = sent
  const [name, category, type, ...store] = must([
    { name: '门店名称', value: sent.mer_name },
    { name: '商户分类', value: sent.category_name },
    { name: '店铺类型', value: sent.type_name },
    { name: '请上传营业执照', note: picturesNote, pictures: images.slice(0, 1), papers: true },
    { name: '企业名称', value: sent.social_name },
    { name: '统一社会信用码', value: sent.social_credit_code },
    { name: '社会信用证有效期', value: validityText(sent.social_credit_code_begin, sent.social_credit_code_expires) },
    { name: '经营范围', value: sent.business_scope, long: true },
    { name: '店铺门头照', note: picturesNote, pictures: mer_avatar ? [mer_avatar] : [], papers: true },
    { name: '门店地址', value: prov_name + area_name },
    { name: '门店详细地址', value: sent.address, long: true },
  ]) as [AuditRow, AuditRow, AuditRow, ...AuditRow[]]
  return [
    {
      title: '门店信息',
      rows: [name, category, type, { name: '商户邀请码', value: sent.salesman_invite_code }, ...store],
    },
    {
      title: '个人信息',
      rows: must([
        // One side of a card proves nothing.
        {
          name: '联系人证件类型（身份证）',
          note: '(图片格式支持JPG、PNG、JPEG)',
          pictures: legal_image.length === 2 ? legal_image : [],
          papers: true,
        },
        { name: '联系人姓名', value: sent.name },
        { name: '联系人身份证号', value: sent.legal_cert_id },
        { name: '联系人电话', value: sent.phone },
        { name: '身份证有效期', value: validityText(sent.legal_cert_id_begin, sent.legal_cert_id_expires) },
      ]),
    },
    {
      title: '',
      rows: [
        {
          name: '店铺其他相关资质信息',
          note: '(图片最多可上传10张图片，格式支持JPG、PNG、JPEG)',
          pictures: other_qualifications.split(',').filter(Boolean),
        },
      ],
    },
  ]
}
