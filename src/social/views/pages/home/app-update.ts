// Which of the published packages the app on this phone should get.
import type { UpgradeRecord } from '@/api/content/home'
import { newestPackage, versionNumber } from '@/infrastructure/utils/versions'

const numberOf = ({ version }: UpgradeRecord) => versionNumber(version)

/**
 * The newest whole app, or resources that are newer still once the phone has caught up with that app.
 * `published` is false when there is no whole app for this kind of phone, `update` missing when the phone is up to date.
 */
export function chooseUpdate(packages: readonly UpgradeRecord[], installed: { app: string; resources: string }) {
  const app = newestPackage(packages, 1)
  if (!app) return { published: false }
  const resources = newestPackage(packages, 2)
  const caughtUp = numberOf(app) <= versionNumber(installed.resources)
  const chosen = caughtUp && resources && numberOf(resources) > numberOf(app) ? resources : app
  const isNewer = numberOf(chosen) > versionNumber(chosen.type === 1 ? installed.app : installed.resources)
  return { published: true, update: isNewer ? chosen : undefined }
}

/** The older home page takes whatever is the newest. */
export function chooseNewest(packages: readonly UpgradeRecord[], installed: { app: string }) {
  const newest = newestPackage(packages)
  return {
    published: newest !== undefined,
    update: newest && numberOf(newest) > versionNumber(installed.app) ? newest : undefined,
  }
}
