// Scans codes. Ours begin with a word that tells what they are for, wherever it stands in the text.
import { DeviceError } from '@/platform/device/outcome'
import { scan } from '@/platform/device/scanner'
import { toast } from '@/platform/ui'

/** The text of any code; nothing when the user has left the camera. */
export const scanCode = () =>
  scan().catch((error: DeviceError) => {
    if (error.reason !== 'cancelled') throw error
    toast('已取消扫一扫')
  })

/** `zelpo:` is a store's treasure card, `bzhx:` a prize to be redeemed. Nothing when it was another code or none. */
export async function scanFor(prefix: 'zelpo:' | 'bzhx:') {
  const text = await scanCode()
  if (text === undefined) return undefined
  // What stands behind the prefix, up to the next one.
  const code = text.split(prefix)[1]
  if (code === undefined) toast('请扫描正确的二维码')
  return code
}
