// Reads QR codes and bar codes.
import { chooseFrom } from '@/platform/ui'
import { holdForeground, openOnce } from '../foreground'
import { pickImages } from './media'
import { freeLocalAddress } from './files'
import { DeviceError } from './outcome'
import { needCamera } from './permissions'
import { attempt } from './played'
import { system } from './system'

interface Detector {
  detect: (image: Blob) => Promise<{ rawValue: string }[]>
}
const { BarcodeDetector } = globalThis as { BarcodeDetector?: new () => Detector }

async function scanPicture(Reader: new () => Detector) {
  const [picture] = await pickImages({ source: 'album' })
  freeLocalAddress(picture!.address)
  const [code] = await new Reader().detect(picture!.file)
  if (!code) throw new DeviceError('failed', '图片中没有二维码')
  return code.rawValue
}

/** A browser reads a picture where it can, and takes the text of a code everywhere. */
async function scanInBrowser() {
  const way = BarcodeDetector ? await chooseFrom(['输入二维码内容', '识别图片中的二维码']) : 0
  if (way === 1) return scanPicture(BarcodeDetector!)
  const text = way === 0 && window.prompt('扫一扫：请输入二维码内容')
  if (!text) throw new DeviceError('cancelled')
  return text
}

/** The text of the code. */
export const scan = () =>
  attempt('scan', async () => {
    if (!system.native) return scanInBrowser()
    const { CapacitorBarcodeScanner, CapacitorBarcodeScannerTypeHint } = await import('@capacitor/barcode-scanner')
    return openOnce(async () => {
      await needCamera()
      const { ScanResult } = await holdForeground(
        CapacitorBarcodeScanner.scanBarcode({
          hint: CapacitorBarcodeScannerTypeHint.ALL,
          scanInstructions: '将二维码或条形码放入框内',
        }),
      )
      return ScanResult
    })
  })
