import { expect, test } from 'vitest'
import { takePhone } from './app'

/** A photo as a phone held upright stores it: lying on its side, with a mark that tells so. Red above, blue below. */
async function photo() {
  const canvas = Object.assign(document.createElement('canvas'), { width: 1200, height: 800 })
  const pen = canvas.getContext('2d')!
  for (const [n, colour] of ['red', 'blue'].entries()) {
    pen.fillStyle = colour
    pen.fillRect(n * 600, 0, 600, 800)
  }
  const content = await new Promise<Blob | null>((done) => {
    canvas.toBlob(done, 'image/jpeg', 1)
  })
  // An EXIF segment with a single entry: orientation 6.
  const mark = [
    0xff,
    0xe1,
    0,
    34,
    ...new TextEncoder().encode('Exif\0\0MM'),
    0,
    42,
    0,
    0,
    0,
    8,
    0,
    1,
    0x01,
    0x12,
    0,
    3,
    0,
    0,
    0,
    1,
    0,
    6,
    0,
    0,
    0,
    0,
    0,
    0,
  ]
  return [content!.slice(0, 2), new Uint8Array(mark), content!.slice(2)].reduce(async (all, part) => {
    return [...(await all), ...new Uint8Array(await new Blob([part]).arrayBuffer())]
  }, Promise.resolve<number[]>([]))
}

/** Size and some points of the picture that a row of the profile shows. */
async function read(image: HTMLImageElement | SVGElement) {
  const picture = Object.assign(new Image(), { src: (image as HTMLImageElement).src, crossOrigin: 'anonymous' })
  await picture.decode()
  const { naturalWidth: width, naturalHeight: height } = picture
  const pen = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!
  pen.drawImage(picture, 0, 0)
  const colourAt = (x: number, y: number) =>
    [...pen.getImageData(width * x, height * y, 1, 1).data].map((part) => Math.round(part / 255)).join('')
  return { width, height, points: [colourAt(0.1, 0.7), colourAt(0.9, 0.7), colourAt(0.5, 0.8)] }
}

test('a new avatar is the part of the photo that was pulled into the frame', async () => {
  const { page, top, open, hears } = await takePhone({ as: 'buyer' })
  await open('packages/pexi/views/pages/personal-data/index')
  await top.getByRole('button', { name: '头像' }).click()
  const chooser = page.waitForEvent('filechooser')
  await top.getByRole('button', { name: '更换图片' }).first().click()
  await page.getByText('从相册选择').click()
  // As large as cameras make them: it is drawn anew before anybody sees it.
  const buffer = Buffer.concat([Buffer.from(await page.evaluate(photo)), Buffer.alloc(5 * 2 ** 20)])
  await (await chooser).setFiles({ name: 'photo.jpg', mimeType: 'image/jpeg', buffer })

  // Further than the picture reaches: its upper edge springs back to that of the frame.
  const image = top.getByRole('img', { name: '待裁剪的图片' })
  // Until its page stands still.
  await image.hover()
  const { x, y } = (await image.boundingBox())!
  await page.mouse.move(x + 100, y + 100)
  await page.mouse.down()
  await page.mouse.move(x + 150, y + 400, { steps: 8 })
  await page.mouse.up()
  await top.getByRole('button', { name: '上传' }).click()

  await hears('保存成功')
  const avatar = top.getByRole('button', { name: '头像' }).locator('img')
  const [red, blue] = ['1001', '0011']
  await expect.poll(() => avatar.evaluate(read)).toEqual({ width: 1080, height: 1080, points: [red, red, blue] })
})
