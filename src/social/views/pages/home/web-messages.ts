// What web pages may ask of the app: to save a picture, to open an address outside, or to be closed, as a cashier's "back" does.
import { openInBrowser } from '@/platform/device/browser'
import { saveToAlbum } from '@/platform/device/media'
import { download } from '@/platform/network'
import { toast } from '@/platform/ui'

async function savePicture(address: string) {
  if (!/^https?:/i.test(address)) return
  const file = await download(address).catch(() => undefined)
  if (file)
    await saveToAlbum(file, address).then(
      () => toast('图片已保存'),
      () => toast('保存失败'),
    )
}

/** A message is `{ data: […] }`; only the first item counts. */
export async function obeyWebPage(message: unknown, close: () => unknown) {
  const [item] = [(message as { data?: unknown } | null)?.data].flat()
  if (typeof item === 'string' && item) await openInBrowser(item)
  const { url, action } = (item ?? {}) as { url?: unknown; action?: unknown }
  if (typeof url === 'string' && url) await savePicture(url)
  if (action === 'close') await close()
}
