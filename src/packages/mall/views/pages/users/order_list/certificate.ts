// A trade certificate as a picture: 710 x 1152, each text at its place.
import type { TradeCertificate } from '@/api/mall/orders'
import { resolveImageUrl } from '@/infrastructure/utils/images'
import type { PosterItem } from '@/views/media/poster'

export const background = resolveImageUrl('/images/mall/certificate-img1.png')
export const size = [710, 1152] as const

export const explanation = [
  '1.本证书由Quvaro基于蚂蚁区块链签发，以证明该文件自存证时间起即存在，且内容完整，无法被篡改。',
  '2.该身份和交易信息等，将保存在蚂蚁区块链上。(扫码了解以上信息)',
]

/** The goods in two lines of 19 Chinese characters. Anything else is half as wide. */
export function wrapCertificateText(text: string) {
  const lines: string[] = []
  let rest = text
  while (rest && lines.length < 2) {
    let width = 0
    let end = 0
    while (end < rest.length && width < 19) width += /[\u4E00-\u9FA5\u3400-\u4DBF]/.test(rest[end++]!) ? 1 : 0.5
    lines.push(rest.slice(0, end))
    rest = rest.slice(end)
  }
  if (rest) lines[1] = `${lines[1]!.slice(0, -1)}...`
  return lines
}

export const wrapHash = (hash: string) =>
  [hash.slice(0, 33), hash.length > 64 ? `${hash.slice(33, 63)}...` : hash.slice(33)].filter(Boolean)

export function certificateDesign({
  product_name,
  merchant_name,
  amount,
  uid,
  create_time,
  tx_hash,
  image_url,
}: TradeCertificate): PosterItem[] {
  const black = (text: string, x: number, y: number, px = 24): PosterItem => ({
    text,
    at: [x, y],
    font: `${px}px sans-serif`,
  })
  const grey = (text: string, x: number, y: number, px = 24): PosterItem => ({
    text,
    at: [x, y],
    font: `${px}px sans-serif`,
    color: '#999999',
  })
  const [first, second] = explanation as [string, string]
  return [
    { picture: background, box: [0, 0, ...size] },
    { picture: image_url, box: [255, 620, 200, 200] },
    black('交易数据确权证书', 180, 180, 44),
    black('品名：', 88, 244),
    ...wrapCertificateText(product_name).map((line, n) => grey(line, 160, 244 + 32 * n)),
    black('来源：', 88, 328),
    grey(merchant_name, 160, 328),
    black('价值：', 88, 380),
    grey(`${amount}元`, 160, 380),
    black('用户ID：', 88, 432),
    grey(String(uid), 184, 432),
    black('完成交易上链时间：', 88, 484),
    grey(create_time, 304, 484),
    black('哈希值：', 88, 536),
    ...wrapHash(tx_hash).map((line, n) => grey(line, 184, 536 + 28 * n)),
    grey('支付宝扫码查看该确权证书', 223, 856, 22),
    black('证书说明：', 88, 898),
    ...[first.slice(0, 27), first.slice(27), second.slice(0, 26), second.slice(26)].map((line, n) =>
      grey(line, 88, 940 + 32 * n, 22),
    ),
  ]
}
