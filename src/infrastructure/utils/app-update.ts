// Brings a new version of the app onto the phone, once the user has agreed or where nobody needs to be asked.
import { ref } from 'vue'
import type { UpgradeRecord } from '@/api/content/home'
import { restartApp } from '@/platform/device/app'
import { openAppStore } from '@/platform/device/browser'
import { DeviceError } from '@/platform/device/outcome'
import { dialog } from '@/platform/ui'

/** A new version has to be installed first: nothing from outside leads past it. */
export const mustUpdate = ref(false)

async function install(
  { type, package_url, version, digest, signature }: UpgradeRecord,
  onProgress?: (percent: number) => void,
) {
  // The start does without it.
  const { downloadPackage } = await import('@/platform/device/app-package')
  const installPackage = await downloadPackage(
    {
      kind: type === 1 ? 'app' : 'resources',
      url: package_url,
      version,
      digest,
      signature,
    },
    onProgress,
  )
  await installPackage()
}

/** Without a word to the user, also when it fails. Resolves with whether the new version is there at the next start. */
export const installSilently = (update: UpgradeRecord) =>
  install(update).then(
    () => true,
    (error) => {
      console.warn('the update was not installed', error)
      return false
    },
  )

/** Tells the progress in percent: 1 at once, and 0 when it is over, however it ended. The user hears of the outcome. */
export async function installUpdatePackage(update: UpgradeRecord, onProgress: (percent: number) => void) {
  // An iPhone takes whole apps from the store only.
  if (update.type === 1 && update.platform === 1) return openAppStore(update.package_url)
  const report = (percent: number) => onProgress(Math.max(1, percent))
  try {
    report(0)
    await install(update, report).finally(() => onProgress(0))
  } catch (error) {
    const { reason, message } = error as DeviceError
    const content = reason === 'failed' ? '更新没有完成，请检查网络后重试' : message
    if (reason !== 'cancelled') await dialog({ title: '更新失败', content, showCancel: false }, null)
    return
  }
  if (update.forced_update === 1 || (await dialog({ title: '安装成功是否重启？' }, null))) await restartApp()
}
