// Writes somebody's particulars into the deposit contract.
import fontkit from '@pdf-lib/fontkit'
import { PDFDocument } from 'pdf-lib'
import type { BankCard } from '@/api/mall/payouts'
import type { MallUserInfo } from '@/api/mall/shared'

export interface Paper {
  template: ArrayBuffer
  font: ArrayBuffer
}

export async function fillContract(
  { template, font: letters }: Paper,
  user: MallUserInfo,
  card: Partial<Pick<BankCard, 'bank_name' | 'card_number'>>,
) {
  const contract = await PDFDocument.load(template)
  contract.registerFontkit(fontkit)
  // All of it: cut down to the letters that are used, many fonts lose some of them.
  const font = await contract.embedFont(letters)
  const page = contract.getPage(0)
  const { width, height } = page.getSize()
  const write = (value: string | number | undefined, x: number, y: number) =>
    page.drawText(String(value || '--'), { x, y, size: 16, font })

  // Where the paper leaves room, in points from its lower left corner.
  write(user.nickname, 255, height - 390)
  write(user.auth_id_number, 235, height - 416)
  write(card.card_number, 235, height - 442)
  write(card.bank_name, 235, height - 464)
  write(user.phone, 235, height - 490)
  write(user.nickname, width - 330, 216)
  write(user.uid, width - 330, 190)
  write(user.phone, width - 330, 162)
  return new File([(await contract.save()) as Uint8Array<ArrayBuffer>], 'template.pdf', { type: 'application/pdf' })
}
