// Pictures as others can take them: not larger than most pages allow, which today's cameras go beyond, and none of the HEIC kind, which
// only iPhones show.
import { toast, whileLoading } from '@/platform/ui'
import { DeviceError } from './outcome'

const largest = 5 * 2 ** 20
const isHeic = ({ name, type }: File) => /hei[cf]$/i.test(type || name)

/** The picture alone, upright, as a JPEG of about this many points at most. Nothing when it can't be read. */
export async function redraw(file: File, quality: number, points: number) {
  const image = Object.assign(new Image(), { src: URL.createObjectURL(file) })
  try {
    await image.decode()
    const { naturalWidth: width, naturalHeight: height } = image
    const scale = Math.min(1, Math.sqrt(points / (width * height)))
    const canvas = Object.assign(document.createElement('canvas'), { width: width * scale, height: height * scale })
    const pen = canvas.getContext('2d')!
    // Where the picture is transparent it would turn black.
    pen.fillStyle = '#fff'
    pen.fillRect(0, 0, canvas.width, canvas.height)
    pen.drawImage(image, 0, 0, canvas.width, canvas.height)
    const drawn = await new Promise<Blob | null>((done) => {
      canvas.toBlob(done, 'image/jpeg', quality)
    })
    return drawn && new File([drawn], file.name.replace(/(\.\w+)?$/, '.jpg'), { type: drawn.type })
  } catch {
    return null
  } finally {
    URL.revokeObjectURL(image.src)
  }
}

const refusal = 'HEIC格式的照片别人看不到，请换一张，或在相机设置中关闭“高效/HEIF”'

/** With `whole` a photo keeps what its file says besides, such as the place. */
export async function fitPictures(files: File[], whole = false) {
  const isFine = (file: File) => !isHeic(file) && (whole || file.size <= largest || file.type === 'image/gif')
  if (files.every(isFine)) return files
  return whileLoading('照片处理中', async () => {
    const fitting: File[] = []
    // One after the other, for each takes much memory.
    for (const file of files) {
      const drawn = isFine(file) ? file : await redraw(file, 0.85, 7_000_000)
      if (drawn || !isHeic(file)) fitting.push(drawn ?? file)
    }
    if (!fitting.length) throw new DeviceError('failed', refusal)
    if (fitting.length < files.length) toast(refusal, { ms: 4000 })
    return fitting
  })
}
