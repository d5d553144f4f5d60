// Pictures and videos: from the camera or the album, as they are, and back into the album.
import { chooseFrom, dialog, toast, whileLoading } from '@/platform/ui'
import { holdForeground, openOnce } from '../foreground'
import { storage } from '../storage'
import { deleteFromPhone, readFromPhone, toLocalAddress, writeToPhone } from './files'
import { fitPictures } from './fit-pictures'
import { DeviceError, toDeviceError } from './outcome'
import { attempt } from './played'
import { needCamera, offerSettings } from './permissions'
import { system } from './system'

declare module '@/platform/storage' {
  interface StorageValues {
    /** Still there at the next start when Android has ended the app meanwhile, because the camera needed its memory. */
    camera_open: boolean
  }
}

/** `both` lets the user choose. */
export type Source = 'album' | 'camera' | 'both'

export interface Picked {
  /** Shows the file at once and on every later page, until `freeLocalAddress` of `files.ts`. */
  address: string
  file: File
  /** In bytes. */
  size: number
}

const toPicked = (file: File): Picked => ({ address: toLocalAddress(file), file, size: file.size })

/** The web view's own chooser. It opens the camera on phones as well, without a limit to what the camera can do. */
function chooseFiles(kind: 'image' | 'video', { camera = false, many = false }) {
  const input = Object.assign(document.createElement('input'), {
    type: 'file',
    accept: `${kind}/*`,
    multiple: many,
    hidden: true,
  })
  if (camera) input.setAttribute('capture', 'environment')
  // An iPhone forgets one that stands nowhere, and with it the photo that is being taken.
  document.body.append(input)
  const opened = Date.now()
  const over = new AbortController()
  return new Promise<File[]>((resolve, reject) => {
    const cancel = () => reject(new DeviceError('cancelled'))
    input.addEventListener('change', () => resolve([...(input.files ?? [])]))
    input.addEventListener('cancel', cancel)
    // Older web views don't tell. But who taps on the app again has left the chooser, unless it has yet to open; and a file comes soon.
    const back = () => Date.now() - opened > 3000 && setTimeout(cancel, 1000)
    addEventListener('pointerdown', back, { capture: true, signal: over.signal })
    input.click()
  }).finally(() => {
    over.abort()
    input.remove()
  })
}

/** Stands for a file too large to be read: its size is all that anybody wants to know of it. */
const unread = (name: string, size: number) => Object.defineProperty(new File([], name), 'size', { value: size })

async function chooseFromAlbum(kind: 'image' | 'video', count: number, maxMb = Infinity) {
  if (!system.native) return chooseFiles(kind, { many: count > 1 })
  const { FilePicker } = await import('@capawesome/capacitor-file-picker')
  // Android knows only "one" and "any number".
  const limit = system.name === 'ios' || count === 1 ? count : 0
  const pick = () =>
    kind === 'image'
      ? // Nobody but an iPhone shows its HEIC pictures.
        FilePicker.pickImages({ limit, skipTranscoding: false, ordered: true })
      : FilePicker.pickVideos({ limit })
  // An iPhone's album is closed long before the files are there, when they lie with iCloud.
  const { files } = await (system.name === 'ios' ? whileLoading('', pick) : pick())
  return Promise.all(
    files.map(async ({ path, name, mimeType, size }) => {
      try {
        if (size > maxMb * 2 ** 20) return unread(name, size)
        return new File([await readFromPhone(path!)], name, { type: mimeType })
      } finally {
        // An iPhone's plugin makes a copy of each. Android gives the album's own file.
        if (system.name === 'ios') deleteFromPhone(path!)
      }
    }),
  )
}

async function openCamera(kind: 'image' | 'video') {
  if (system.native) {
    await needCamera()
    // The web view opens nothing long after a tap, and who has just read the system's question may have taken their time.
    const mayOpen = navigator.userActivation?.isActive ?? true
    if (!mayOpen && !(await dialog({ title: '提示', content: '现在可以使用相机了', confirmText: '拍摄' })))
      throw new DeviceError('cancelled')
  }
  storage.set('camera_open', true)
  const files = await holdForeground(chooseFiles(kind, { camera: true })).finally(() => storage.remove('camera_open'))
  return system.native && system.name === 'android' && kind === 'image' ? Promise.all(files.map(takeOut)) : files
}

/** Android's camera puts each photo into the app's own storage, where it would stay. */
async function takeOut(photo: File) {
  const taken = new File([await photo.arrayBuffer()], photo.name, { type: photo.type })
  deleteFromPhone(`Pictures/${photo.name}`, 'External')
  return taken
}

interface Choice {
  source?: Source
  count?: number
  cameraLabel?: string
  maxMb?: number
}

async function choose(kind: 'image' | 'video', { source = 'both', count = 1, cameraLabel = '拍摄', maxMb }: Choice) {
  const choice = source === 'both' ? await chooseFrom([cameraLabel, '从相册选择']) : source === 'camera' ? 0 : 1
  if (choice < 0) throw new DeviceError('cancelled')
  const files = await openOnce(() =>
    choice === 0 ? openCamera(kind) : holdForeground(chooseFromAlbum(kind, count, maxMb)),
  )
  if (!files.length) throw new DeviceError('cancelled')
  if (files.length > count) toast(`最多选择${count}张，已取前${count}张`)
  return { files: files.slice(0, count), taken: choice === 0 }
}

/** `whole` is for whoever reads what a photo's file says besides the picture. */
export async function pickImages({ whole, ...how }: Pick<Choice, 'count' | 'source'> & { whole?: boolean } = {}) {
  const files = await attempt('pickImages', async () => fitPictures((await choose('image', how)).files, whole))
  return files.map(toPicked)
}

/** `seconds` limits what is filmed now, not what the album holds. Whoever names `maxMb` looks at the size: a larger one comes unread. */
export async function pickVideo({
  source,
  seconds,
  maxMb,
}: Pick<Choice, 'source' | 'maxMb'> & { seconds?: number } = {}) {
  return toPicked(
    await attempt('pickVideo', async () => {
      const {
        files: [file],
        taken,
      } = await choose('video', { source, maxMb, cameraLabel: seconds ? `拍摄（最长${seconds}秒）` : undefined })
      // Cameras run on a little after the limit.
      if (taken && seconds && (await videoSeconds(file!)) > seconds + 1)
        throw new DeviceError('failed', `视频不能超过${seconds}秒`)
      return file!
    }),
  )
}

function loadVideo(address: string, until: 'loadedmetadata' | 'loadeddata') {
  const video = Object.assign(document.createElement('video'), {
    muted: true,
    playsInline: true,
    preload: 'auto',
    crossOrigin: 'anonymous',
  })
  return new Promise<HTMLVideoElement>((resolve, reject) => {
    const fail = () => reject(new DeviceError('failed', '视频无法读取', video.error))
    video.addEventListener(until, () => resolve(video))
    video.onerror = fail
    // What has a length can be sent, though its cover stays black.
    setTimeout(() => (video.readyState ? resolve(video) : fail()), 10_000)
    video.src = address
    // An iPhone loads no picture before it plays, or before it is asked for a moment. While it saves its battery it plays nothing by itself.
    video.play().then(
      () => video.pause(),
      () => {
        video.currentTime = 0.001
      },
    )
  })
}

async function videoSeconds(file: File) {
  const address = URL.createObjectURL(file)
  try {
    return (await loadVideo(address, 'loadedmetadata')).duration
  } finally {
    URL.revokeObjectURL(address)
  }
}

/** The first picture of a video, to stand for it while it is uploaded. */
export async function videoCover(address: string) {
  const video = await loadVideo(address, 'loadeddata')
  const canvas = Object.assign(document.createElement('canvas'), { width: video.videoWidth, height: video.videoHeight })
  canvas.getContext('2d')!.drawImage(video, 0, 0)
  const cover = await new Promise<Blob | null>((done) => canvas.toBlob(done, 'image/jpeg', 0.85))
  if (!cover) throw new DeviceError('failed', '视频无法读取')
  return new File([cover], 'cover.jpg', { type: 'image/jpeg' })
}

/** Width and height in the picture's own pixels. */
export function imageSize(address: string) {
  return new Promise<{ width: number; height: number }>((resolve, reject) => {
    const image = new Image()
    image.onload = () => resolve({ width: image.naturalWidth, height: image.naturalHeight })
    image.onerror = () => reject(new DeviceError('failed', '图片加载失败'))
    image.src = address
  })
}

const albumName = 'Quvaro'

/** On Android an app writes to albums of its own only. */
async function ownAlbum() {
  const { Media } = await import('@capacitor-community/media')
  const find = async () => (await Media.getAlbums()).albums.find(({ name }) => name === albumName)?.identifier
  return (await find()) ?? (await Media.createAlbum({ name: albumName }).then(find))
}

const endings: Record<string, string> = { jpeg: 'jpg', quicktime: 'mov', 'svg+xml': 'svg' }

/** What the album needs to know of a file. Some come without a type; then the address tells, or how they begin. */
async function kindOf(file: Blob, from: string) {
  const [, kind, subtype] = /^(image|video)\/([\w+]+)/.exec(file.type) ?? []
  const ending = subtype
    ? (endings[subtype] ?? subtype)
    : (/\.(\w+)(?:[?#]|$)/.exec(from)?.[1]?.toLowerCase() ??
      (/^ftyp(?!hei|mif|avif)/.test(await file.slice(4, 12).text()) ? 'mp4' : 'jpg'))
  return { ending, isVideo: kind === 'video' || /^(mp4|mov|m4v|webm|3gp)$/.test(ending) }
}

/** Resolves once the picture or video is in the album. Downloading comes before and can fail by itself. */
export const saveToAlbum = (file: Blob, from = '') =>
  attempt('saveToAlbum', async () => {
    const { ending, isVideo } = await kindOf(file, from)
    const name = `quvaro-${Date.now()}.${ending}`
    if (system.native) {
      const { Media } = await import('@capacitor-community/media')
      const path = await writeToPhone(name, file)
      try {
        const albumIdentifier = system.name === 'android' ? await ownAlbum() : undefined
        await holdForeground(
          isVideo ? Media.saveVideo({ path, albumIdentifier }) : Media.savePhoto({ path, albumIdentifier }),
        )
      } catch (error) {
        const failure = toDeviceError(error)
        if (failure.reason === 'refused') void offerSettings()
        throw failure
      } finally {
        deleteFromPhone(name, 'Cache')
      }
      return
    }
    const address = URL.createObjectURL(file)
    Object.assign(document.createElement('a'), { href: address, download: name }).click()
    setTimeout(() => URL.revokeObjectURL(address), 60_000)
  })
