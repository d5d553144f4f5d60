import { expect, test } from 'vitest'
import type { UpgradeRecord } from '@/api/content/home'
import { chooseUpdate } from './app-update'

const pack = (type: 1 | 2, version: string, more: Partial<UpgradeRecord> = {}): UpgradeRecord => ({
  type,
  version,
  platform: 2,
  online_issue: 1,
  forced_update: 0,
  title: '',
  content: '',
  package_url: '',
  ...more,
})

const app = pack(1, '1.2.0')
const resources = pack(2, '1.2.6')

test.each([
  ['nothing for this kind of phone', [pack(1, '9.9.9', { platform: 1 })], '1.2.0', '1.2.0', false, undefined],
  ['not released', [pack(1, '1.3.0', { online_issue: 0 })], '1.2.0', '1.2.0', false, undefined],
  ['a newer whole app', [app, pack(1, '1.3.0')], '1.2.0', '1.2.0', true, '1.3.0'],
  [
    'a newer whole app goes before newer resources',
    [pack(2, '1.4.0'), pack(1, '1.3.0')],
    '1.2.0',
    '1.2.0',
    true,
    '1.3.0',
  ],
  ['newer resources', [resources, app], '1.2.0', '1.2.5', true, '1.2.6'],
  ['resources that are there already', [app, resources], '1.2.0', '1.2.6', true, undefined],
  ['up to date', [app], '1.2.0', '1.2.0', true, undefined],
])('%s', (_, items, installedApp, installedResources, published, chosen) => {
  const found = chooseUpdate(items, { app: installedApp, resources: installedResources })
  expect([found.published, found.update?.version]).toEqual([published, chosen])
})
