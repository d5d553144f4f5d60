// Files of the app itself: what was picked, drawn or recorded has a local address; what was downloaded can be kept and opened.
import { DeviceError } from './outcome'
import { attempt } from './played'
import { system } from './system'

const local = new Map<string, Blob>()

/** An address that pictures and players take at once. It holds for every page, until it is freed or the app ends. */
export function toLocalAddress(file: Blob) {
  const address = URL.createObjectURL(file)
  local.set(address, file)
  return address
}

/** The file behind a local address, to upload it or to read it. Nothing once it is freed. */
export const localFile = (address: string) => local.get(address)

export function freeLocalAddress(address: string) {
  if (local.delete(address)) URL.revokeObjectURL(address)
}

const partSize = 3 * 2 ** 20

function toBase64(blob: Blob) {
  return new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result).replace(/^.*?,/, ''))
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(blob)
  })
}

/** Copies a file out to where plugins and other apps can read it. In parts, since the bridge takes texts only. */
export async function writeToPhone(name: string, file: Blob, { keep = false } = {}) {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const to = { path: name, directory: keep ? Directory.Data : Directory.Cache }
  await Filesystem.writeFile({ ...to, data: await toBase64(file.slice(0, partSize)) })
  for (let at = partSize; at < file.size; at += partSize) {
    await Filesystem.appendFile({ ...to, data: await toBase64(file.slice(at, at + partSize)) })
  }
  return (await Filesystem.getUri(to)).uri
}

/** The content of such a file, or of one that a plugin has put there. */
export async function readFromPhone(path: string) {
  const { Capacitor } = await import('@capacitor/core')
  return (await fetch(Capacitor.convertFileSrc(path))).blob()
}

/** Runs in the background; a failure does no harm. By its whole address Android 11 and 12 may not give a file free. */
export const deleteFromPhone = (path: string, folder?: 'Cache' | 'External') =>
  void import('@capacitor/filesystem')
    .then(({ Directory, Filesystem }) => Filesystem.deleteFile({ path, directory: folder && Directory[folder] }))
    .catch(() => {})

/** Addresses of a browser's kept files, by the path that the user sees. */
const kept = new Map<string, string>()

/** Keeps a downloaded document for the user. Returns the path to show and to open it by. */
export const keepFile = (title: string, file: Blob) =>
  attempt('keepFile', async () => {
    // A title may hold slashes, and must not lead to another folder.
    const name = title.replace(/^.*[\\/]/, '').replace(/^\.+/, '') || 'file'
    if (system.native) return writeToPhone(name, file, { keep: true })
    const path = `/files/${name}`
    kept.set(path, URL.createObjectURL(file))
    return path
  })

/** Opens a kept file in the system's viewer. `missing` when no app on the phone reads this kind. */
export const openFile = (path: string) =>
  attempt('openFile', async () => {
    if (system.native) {
      const { FileOpener } = await import('@capacitor-community/file-opener')
      return FileOpener.open({ filePath: path }).catch((error) => {
        throw new DeviceError('missing', '手机上没有能打开此文件的应用', error)
      })
    }
    const address = kept.get(path)
    if (!address || !window.open(address, '_blank')) throw new DeviceError('failed', '文件打不开')
  })
