// Papers in the mall's object storage that the app fills in, and the font for it.
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import fontkit from '@pdf-lib/fontkit'
import { Hono } from 'hono'
import { PDFDocument, rgb } from 'pdf-lib'

/** Noto Sans with the letters of GB 2312, under the SIL Open Font License. */
const readFont = () => readFile(join(import.meta.dirname, '../media/contract-font.ttf'))

/** The places of what is filled in are agreed with the app. */
const lines: [text: string, x: number, y: number, size?: number][] = [
  ['LP 押金合同', 238, 742, 22],
  ['为保证双方权益，就渠道押金的缴纳、使用与退还，甲乙双方约定如下：', 60, 690, 12],
  ['一、乙方一次性缴纳押金，合同期内不作他用。', 60, 660, 12],
  ['二、合同期满且无违约，甲方于七个工作日内将押金原路退还。', 60, 636, 12],
  ['三、乙方的收款账户以下列信息为准，如有变更应当日告知甲方。', 60, 612, 12],
  ['四、本合同一式两份，自双方签署之日起生效。', 60, 588, 12],
  ['乙方信息', 60, 490, 14],
  ['姓名', 120, 452],
  ['身份证号', 120, 426],
  ['银行卡号', 120, 400],
  ['开户银行', 120, 378],
  ['手机号码', 120, 352],
  ['乙方签署', 60, 250, 14],
  ['签署人', 120, 216],
  ['用户编号', 120, 190],
  ['联系电话', 120, 162],
]

let template: Promise<Uint8Array<ArrayBuffer>> | undefined
async function draw() {
  const contract = await PDFDocument.create()
  contract.registerFontkit(fontkit)
  const font = await contract.embedFont(await readFont(), { subset: true })
  const page = contract.addPage([595, 842])
  for (const [text, x, y, size = 16] of lines) page.drawText(text, { x, y, size, font, color: rgb(0.2, 0.2, 0.25) })
  return (await contract.save()) as Uint8Array<ArrayBuffer>
}

export default () =>
  new Hono()
    .get('/storage/contract/deposit-contract.pdf', async (http) =>
      http.body(await (template ??= draw()), 200, { 'Content-Type': 'application/pdf' }),
    )
    .get('/storage/contract/contract-font.ttf', async (http) =>
      http.body(await readFont(), 200, { 'Content-Type': 'font/ttf' }),
    )
