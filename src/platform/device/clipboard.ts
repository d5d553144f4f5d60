// Puts a text on the clipboard.
import { dialog } from '@/platform/ui'
import { DeviceError } from './outcome'
import { attempt } from './played'
import { system } from './system'

/** Browsers allow it only right after a tap, so a text that had to be fetched first is offered for another one. */
async function copyInBrowser(text: string) {
  const write = async () => navigator.clipboard.writeText(text)
  await write().catch(async () => {
    if (!(await dialog({ content: text, confirmText: '复制' }))) throw new DeviceError('cancelled')
    await write()
  })
}

export const copyText = (text: string) =>
  attempt('copyText', async () => {
    if (!system.native) return copyInBrowser(text)
    const { Clipboard } = await import('@capacitor/clipboard')
    await Clipboard.write({ string: text })
  })
