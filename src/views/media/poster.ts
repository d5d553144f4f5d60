// Posters: pictures and texts on white, of exactly the size that is asked for, whatever the screen.
//
//     await savePoster([600, 1000], async () => [
//       { picture: background, box: [0, 0, 600, 845] },
//       { text: goods.name, at: [42, 968], font: '24px sans-serif', color: '#1120EC', width: 380, lines: 2 },
//       { code: link, box: [445, 845, 155, 155] },
//     ])
import { localFile } from '@/platform/device/files'
import { saveToAlbum } from '@/platform/device/media'
import { download } from '@/platform/network'
import { toast, whileLoading } from '@/platform/ui'

type Point = readonly [x: number, y: number]
type Box = readonly [x: number, y: number, width: number, height: number]

/** Later items lie over earlier ones. */
export type PosterItem =
  | { picture: string; box: Box; round?: boolean }
  /** A QR code, white around it. */
  | { code: string; box: Box }
  /**
   * Begins at the left end of its first baseline. With a width it stays within that: in one line, or as many as it may
   * have, and what is left over ends in "…".
   */
  | { text: string; at: Point; font: string; color?: string; width?: number; lines?: number }

/** The file is downloaded first: a picture of another host would taint the canvas. */
export async function loadPicture(address: string) {
  const local = URL.createObjectURL(localFile(address) ?? (await download(address)))
  const image = new Image()
  image.src = local
  await image.decode().finally(() => URL.revokeObjectURL(local))
  return image
}

/** Fills the box and keeps the picture's proportions. */
function drawPicture(
  pen: CanvasRenderingContext2D,
  image: HTMLImageElement,
  { box: [x, y, width, height], round }: { box: Box; round?: boolean },
) {
  const scale = Math.min(image.naturalWidth / width, image.naturalHeight / height)
  const [w, h] = [width * scale, height * scale]
  pen.save()
  if (round) {
    pen.beginPath()
    pen.ellipse(x + width / 2, y + height / 2, width / 2, height / 2, 0, 0, 2 * Math.PI)
    pen.clip()
  }
  pen.drawImage(image, (image.naturalWidth - w) / 2, (image.naturalHeight - h) / 2, w, h, x, y, width, height)
  pen.restore()
}

/** As a paragraph breaks: between words where there are any, anywhere in Chinese. */
export function breakLines(text: string, width: number, most: number, measure: (text: string) => number) {
  const pieces = (text.match(/[!-~]+|./gsu) ?? []).flatMap((piece) => (measure(piece) > width ? [...piece] : piece))
  const lines = ['']
  for (const piece of pieces) {
    if (piece === '\n') lines.push('')
    else if (lines.at(-1) && measure(lines.at(-1) + piece) > width) lines.push(piece.trim())
    else lines.push(lines.pop() + piece)
  }
  if (lines.length <= most) return lines
  let last = [...lines[most - 1]!]
  while (last.length && measure(`${last.join('')}…`) > width) last = last.slice(0, -1)
  return [...lines.slice(0, most - 1), `${last.join('')}…`]
}

function drawText(
  pen: CanvasRenderingContext2D,
  { text, at: [x, y], font, color = '#000000', width = Infinity, lines = 1 }: Extract<PosterItem, { text: string }>,
) {
  pen.font = font
  pen.fillStyle = color
  const height = parseFloat(/[\d.]+(?=px)/.exec(font)![0]) * 1.4
  breakLines(text, width, lines, (part) => pen.measureText(part).width).forEach((line, n) =>
    pen.fillText(line, x, y + n * height),
  )
}

/** Two squares of white belong to a code, or scanners take what is beside it for a part of it. */
const quietZone = 2

function drawCode(
  pen: CanvasRenderingContext2D,
  { size, path }: { size: number; path: string },
  [x, y, width, height]: Box,
) {
  pen.fillStyle = '#FFFFFF'
  pen.fillRect(x, y, width, height)
  pen.save()
  pen.translate(x, y)
  pen.scale(width / (size + 2 * quietZone), height / (size + 2 * quietZone))
  pen.translate(quietZone, quietZone)
  pen.fillStyle = '#000000'
  pen.fill(new Path2D(path))
  pen.restore()
}

/** What has to be there before an item can be drawn. */
async function prepare(item: PosterItem) {
  if ('picture' in item) return { item, image: await loadPicture(item.picture) }
  if ('code' in item) return { item, shape: (await import('./qr-shape')).qrShape(item.code) }
  return { item }
}

/** Rejects with a sentence when a picture can't be had. */
export async function drawPoster([width, height]: Point, items: readonly PosterItem[]) {
  const ready = await Promise.all(items.map(prepare)).catch(() => {
    throw '图片加载失败，请稍后重试'
  })
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const pen = canvas.getContext('2d')!
  pen.fillStyle = '#FFFFFF'
  pen.fillRect(0, 0, width, height)
  for (const { item, image, shape } of ready) {
    if ('text' in item) drawText(pen, item)
    else if ('code' in item) drawCode(pen, shape!, item.box)
    else drawPicture(pen, image!, item)
  }
  return new Promise<Blob>((resolve, reject) => {
    canvas.toBlob((file) => (file ? resolve(file) : reject('图片生成失败，请稍后重试')), 'image/png')
  })
}

/** Draws a poster into the album. Resolves with whether it is there; the user has been told. */
export async function savePoster(size: Point, design: () => Promise<readonly PosterItem[]>) {
  const poster = await whileLoading('图片生成中...', async () => drawPoster(size, await design()))
  const saved = await saveToAlbum(poster).then(
    () => true,
    () => false,
  )
  toast(saved ? '图片已保存到相册' : '分享失败')
  return saved
}
