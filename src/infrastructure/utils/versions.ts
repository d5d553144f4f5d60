// Which version is the newer one.
import type { UpgradeRecord } from '@/api/content/home'
import { system } from '@/platform/device/system'

/**
 * How versions are compared, here and by those who publish them: all digits joined to one number, so 1.2.3 is 123.
 * 1.10.0 is then above 2.0.0, and whoever numbers a release must mind that.
 */
export const versionNumber = (version: string) => Number(version.replaceAll('.', ''))

const firstVersion = 100

/** The newest published package for this phone, of one type or of both: 1 whole apps, 2 resources. */
export function newestPackage(packages: readonly UpgradeRecord[], type?: UpgradeRecord['type']) {
  const platform = system.name === 'ios' ? 1 : 2
  return packages
    .filter((pack) => pack.platform === platform && pack.online_issue === 1 && (!type || pack.type === type))
    .filter(({ version }) => versionNumber(version) > firstVersion)
    .sort((a, b) => versionNumber(b.version) - versionNumber(a.version))[0]
}
