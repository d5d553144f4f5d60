// Makes the phone projects in a folder of their own and reads what they say about the app.
import assert from 'node:assert/strict'
import { execFileSync } from 'node:child_process'
import { cpSync, mkdirSync, mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { after, before, test } from 'node:test'
import { Window } from 'happy-dom'

const folder = mkdtempSync(join(tmpdir(), 'phones-'))
const read = (file) => new (new Window()).DOMParser().parseFromString(readFileSync(join(folder, file), 'utf8'), 'text/xml')

before(() => {
  for (const file of ['package.json', 'capacitor.config.ts', 'phones.yaml', 'scripts']) cpSync(file, join(folder, file), { recursive: true })
  symlinkSync(resolve('node_modules'), join(folder, 'node_modules'))
  mkdirSync(join(folder, 'dist'))
  writeFileSync(join(folder, 'dist/index.html'), '<!doctype html>')
  // `true` in place of CocoaPods, which would want the network.
  execFileSync('node', ['scripts/phones.mjs'], { cwd: folder, stdio: ['ignore', 'ignore', 'inherit'], env: { ...process.env, CAPACITOR_COCOAPODS_PATH: 'true' } })
})
after(() => rmSync(folder, { recursive: true, force: true }))

const otherApps = [...readFileSync('src/platform/device/other-apps.ts', 'utf8').matchAll(/android: '([\w.]+)', ios: '(\w+):/g)]

test('Android knows permissions, link scheme and other apps', () => {
  const manifest = read('android/app/src/main/AndroidManifest.xml')
  const names = (tag) => [...manifest.querySelectorAll(tag)].map((element) => element.getAttribute('android:name')?.split('.').at(-1))
  for (const permission of ['ACCESS_FINE_LOCATION', 'CAMERA', 'RECORD_AUDIO', 'POST_NOTIFICATIONS', 'REQUEST_INSTALL_PACKAGES']) {
    assert.ok(names('uses-permission').includes(permission), permission)
  }
  const scheme = [...manifest.querySelectorAll('data')].map((element) => element.getAttribute('android:scheme'))
  assert.deepEqual(scheme, ['pexi'])
  assert.ok(otherApps.length)
  for (const [, name] of otherApps) assert.ok(names('package').includes(name.split('.').at(-1)), name)
})

test('iOS gives a reason in Chinese for all it asks, and knows link scheme and other apps', () => {
  const keys = [...read('ios/App/App/Info.plist').querySelectorAll('plist > dict > key')]
  const value = (name) => keys.find((key) => key.textContent === name)?.nextElementSibling?.textContent ?? ''
  for (const thing of ['LocationWhenInUse', 'Camera', 'PhotoLibrary', 'PhotoLibraryAdd', 'Microphone']) {
    assert.match(value(`NS${thing}UsageDescription`), /^用于.+。$/, thing)
  }
  assert.match(value('CFBundleURLTypes'), /\bpexi\b/)
  assert.equal(value('CFBundleDisplayName'), 'Quvaro')
  for (const [, , scheme] of otherApps) assert.match(value('LSApplicationQueriesSchemes'), new RegExp(`\\b${scheme}\\b`))
})
