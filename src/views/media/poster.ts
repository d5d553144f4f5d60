// Posters: pictures and texts on white, of exactly the size that is asked for, whatever the screen.
//
//     await savePoster([600, 1000], async () => [
//       { picture: background, box: [0, 0, 600, 845] },
//       { text: '推荐人：138****0001', at: [42, 968], font: '24px sans-serif', color: '#1120EC' },
//     ])
import { localFile } from '@/platform/device/files'
import { saveToAlbum } from '@/platform/device/media'
import { download } from '@/platform/network'
import { toast, whileLoading } from '@/platform/ui'

type Point = readonly [x: number, y: number]
type Box = readonly [x: number, y: number, width: number, height: number]

/** Later items lie over earlier ones. A text begins at the left end of its baseline. */
export type PosterItem =
  | { picture: string, box: Box }
  | { text: string, at: Point, font: string, color?: string }

/** Any picture's file comes to the phone first, so that no other host's picture locks the canvas. */
export async function loadPicture(address: string) {
  const local = URL.createObjectURL(localFile(address) ?? await download(address))
  const image = new Image()
  image.src = local
  await image.decode().finally(() => URL.revokeObjectURL(local))
  return image
}

/** Fills the box and keeps the picture's proportions. */
function drawPicture(pen: CanvasRenderingContext2D, image: HTMLImageElement, [x, y, width, height]: Box) {
  const scale = Math.min(image.naturalWidth / width, image.naturalHeight / height)
  const [w, h] = [width * scale, height * scale]
  pen.drawImage(image, (image.naturalWidth - w) / 2, (image.naturalHeight - h) / 2, w, h, x, y, width, height)
}

/** Rejects with a sentence when a picture can't be had. */
export async function drawPoster([width, height]: Point, items: readonly PosterItem[]) {
  const pictures = await Promise.all(items.map((item) => 'picture' in item ? loadPicture(item.picture) : undefined))
    .catch(() => { throw '图片加载失败，请稍后重试' })
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const pen = canvas.getContext('2d')!
  pen.fillStyle = '#FFFFFF'
  pen.fillRect(0, 0, width, height)
  items.forEach((item, n) => {
    if ('picture' in item) return drawPicture(pen, pictures[n]!, item.box)
    pen.font = item.font
    pen.fillStyle = item.color ?? '#000000'
    pen.fillText(item.text, ...item.at)
  })
  return new Promise<Blob>((resolve, reject) => {
    canvas.toBlob((file) => file ? resolve(file) : reject('图片生成失败，请稍后重试'), 'image/png')
  })
}

/** Draws a poster into the album. Resolves with whether it is there; the user has been told. */
export async function savePoster(size: Point, design: () => Promise<readonly PosterItem[]>) {
  const poster = await whileLoading('图片生成中...', async () => drawPoster(size, await design()))
  const saved = await saveToAlbum(poster).then(() => true, () => false)
  toast(saved ? '图片已保存到相册' : '分享失败')
  return saved
}
