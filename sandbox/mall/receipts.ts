// The titles that buyers want on their invoices.
import type { createReceiptApi, deleteReceiptApi, getReceiptDetailApi, getReceiptListApi, InvoiceTitle, updateReceiptApi } from '@/api/mall/user'
import { answer, operations, type Call } from '../core/server'
import { slice } from '../core/world'
import { deny } from '../trade/records'
import { buyer } from '../world/people'

type Owned = InvoiceTitle & { owner: string, user_receipt_id: number, is_default: 0 | 1 }

const none = { duty_paragraph: '', bank_name: '', bank_code: '', address: '', tel: '' }
const titles = slice((): Owned[] => [
  { ...none, owner: buyer.user_code, user_receipt_id: 1, receipt_type: 1, receipt_title_type: 1, receipt_title: '林一舟', email: 'yizhou@example.com', is_default: 1 },
  {
    owner: buyer.user_code, user_receipt_id: 2, receipt_type: 2, receipt_title_type: 2, receipt_title: '深圳一舟设计有限公司', duty_paragraph: '91440300MA5EXAMPLE',
    email: 'finance@example.com', bank_name: '招商银行深圳福田支行', bank_code: '6225880100000000', address: '深圳市福田区福华路88号', tel: '075583200000', is_default: 0,
  },
])

const ownTitles = ({ world, me }: Call) => titles(world).filter(({ owner }) => owner === me.user_code)

function own(call: Call) {
  const found = ownTitles(call).find(({ user_receipt_id }) => user_receipt_id === Number(call.params.id))
  if (!found) throw deny('发票抬头不存在')
  return found
}

function write(call: Call, title: Owned) {
  const { receipt_type, receipt_title_type, receipt_title, duty_paragraph, email, bank_name, bank_code, address, tel, is_default } = call.data
  if (!receipt_title) throw deny('发票抬头不能为空')
  if (duty_paragraph && !/^[a-z\d]+$/i.test(duty_paragraph)) throw deny('税号只能是字母和数字')
  if (Number(is_default)) for (const other of ownTitles(call)) other.is_default = 0
  Object.assign(title, {
    receipt_type: Number(receipt_type), receipt_title_type: Number(receipt_title_type), receipt_title, duty_paragraph,
    email, bank_name, bank_code, address, tel, is_default: Number(is_default) ? 1 : 0,
  })
  return null
}

export default operations({
  'GET user/receipt/lst': answer<typeof getReceiptListApi>((call) =>
    ownTitles(call).filter(({ is_default }) => !Number(call.data.is_default) || is_default)),
  'GET user/receipt/detail/:id': answer<typeof getReceiptDetailApi>(own),
  'POST user/receipt/create': answer<typeof createReceiptApi>((call) => {
    const all = titles(call.world)
    const title = { owner: call.me.user_code, user_receipt_id: Math.max(0, ...all.map(({ user_receipt_id }) => user_receipt_id)) + 1 } as Owned
    write(call, title)
    all.push(title)
    return null
  }),
  'POST user/receipt/update/:id': answer<typeof updateReceiptApi>((call) => write(call, own(call))),
  'POST user/receipt/delete/:id': answer<typeof deleteReceiptApi>((call) => {
    const all = titles(call.world)
    all.splice(all.indexOf(own(call)), 1)
    return null
  }),
})
