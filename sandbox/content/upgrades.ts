// Published versions of the app, with files that can really be downloaded.
import { createHash, sign } from 'node:crypto'
import type { UpgradeRecord, homeApi } from '@/api/content/home'
import { strToU8, zipSync } from 'fflate'
import { version as built } from '../../package.json'
import { answer, operations } from '../core/server'
import { slice, type World } from '../core/world'
import { packageKey } from './package-key'

type Release = Pick<UpgradeRecord, 'platform' | 'type' | 'version' | 'forced_update' | 'content'>

const contentOf = ({ version }: Release) =>
  zipSync(
    { 'index.html': strToU8(`<!doctype html><title>Quvaro ${version}</title>`) },
    { mtime: '2027-01-01', level: 9 },
  )

const nameOf = ({ platform, type, version }: Release) =>
  `quvaro-${platform === 1 ? 'ios' : 'android'}-${version}.${type === 1 ? 'apk' : 'zip'}`

/** At first the stores have what is installed. */
const releases = slice(() =>
  ([1, 2] as const).map((platform): Release => ({
    platform,
    type: 1,
    version: built,
    forced_update: 0,
    content: '第一个版本。',
  })),
)

const notes = '首页打开更快了。地图上能看到附近的驿站。修复了几个小问题'

/** A new version for both kinds of phones, as `POST /sandbox/control/release`. */
export function release(
  world: World,
  { type = 1, version, forced_update = 0, content = notes }: Partial<Release> & { version: string },
) {
  for (const platform of [1, 2] as const) releases(world).push({ platform, type, version, forced_update, content })
}

export function packageFile(world: World, name: string) {
  const found = releases(world).find((one) => nameOf(one) === name)
  return found && contentOf(found)
}

export default operations({
  'GET upgrade/list': answer<typeof homeApi.upgrade_list>(({ world }) => ({
    items: releases(world).map((one) => ({
      ...one,
      online_issue: 1,
      title: `Quvaro ${one.version}`,
      package_url: `/sandbox/packages/${nameOf(one)}`,
      digest: createHash('sha256').update(contentOf(one)).digest('hex'),
      signature: one.type === 2 ? sign('sha256', contentOf(one), packageKey).toString('base64') : undefined,
    })),
  })),
})
