// What pages ask of the phone at a tap, with the message that tells how it went.
import { copyText } from '@/platform/device/clipboard'
import { DeviceError } from '@/platform/device/outcome'
import { dial } from '@/platform/device/phone'
import { download } from '@/platform/network'
import { toast } from '@/platform/ui'

/** True when it worked, which is told. Texts that come from HTML may spell their blanks out. */
export async function copyToClipboard(value: string | number, success = '复制成功') {
  try {
    await copyText(String(value).replaceAll('&nbsp;', ' '))
    toast(success)
    return true
  } catch (error) {
    if (!(error instanceof DeviceError && error.reason === 'cancelled')) toast('复制失败')
    return false
  }
}

export async function callPhone(number: string | undefined) {
  if (!number) return toast('请传入手机号！', { ms: 1000 })
  await dial(number).catch(() => toast('拨打电话失败！', { ms: 1000 }))
}

/** Saves a picture or video from the net into the album. */
export async function saveNetworkImage(address: string) {
  const file = await download(address).catch(() => {
    throw '下载失败，请检查网络'
  })
  const { saveToAlbum } = await import('@/platform/device/media')
  await saveToAlbum(file, address).catch((error: DeviceError) => {
    throw error.reason === 'failed' ? '保存失败，请稍后重试' : error
  })
  toast('保存成功')
}
