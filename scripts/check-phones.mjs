// Makes the phone projects in a folder of their own and reads what they say about the app.
import assert from 'node:assert/strict'
import { execFileSync } from 'node:child_process'
import { cpSync, mkdirSync, mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { after, before, test } from 'node:test'
import { Window } from 'happy-dom'

const folder = mkdtempSync(join(tmpdir(), 'phones-'))
const read = (file) =>
  new new Window().DOMParser().parseFromString(readFileSync(join(folder, file), 'utf8'), 'text/xml')

before(() => {
  for (const file of ['package.json', 'capacitor.config.ts', 'phones.yaml', 'wechat.yaml', 'scripts'])
    cpSync(file, join(folder, file), { recursive: true })
  symlinkSync(resolve('node_modules'), join(folder, 'node_modules'))
  mkdirSync(join(folder, 'dist'))
  writeFileSync(join(folder, 'dist/index.html'), '<!doctype html>')
  writeFileSync(
    join(folder, 'dist/build.json'),
    JSON.stringify({
      kind: 'production',
      server: 'https://real.example/',
      packageKey: 'key',
      wechat: { app: 'wx0', link: 'https://real.example/app/' },
    }),
  )
  execFileSync('node', ['scripts/phones.mjs'], { cwd: folder, stdio: ['ignore', 'ignore', 'inherit'] })
})
after(() => rmSync(folder, { recursive: true, force: true }))

const otherApps = [
  ...readFileSync('src/platform/device/other-apps.ts', 'utf8').matchAll(/android: '([\w.]+)', ios: '(\w+):/g),
]

test('Android knows permissions, link scheme and other apps', () => {
  const manifest = read('android/app/src/main/AndroidManifest.xml')
  const names = (tag) =>
    [...manifest.querySelectorAll(tag)].map((element) => element.getAttribute('android:name')?.split('.').at(-1))
  for (const permission of [
    'ACCESS_FINE_LOCATION',
    'CAMERA',
    'RECORD_AUDIO',
    'POST_NOTIFICATIONS',
    'REQUEST_INSTALL_PACKAGES',
  ]) {
    assert.ok(names('uses-permission').includes(permission), permission)
  }
  const scheme = [...manifest.querySelectorAll('data')].map((element) => element.getAttribute('android:scheme'))
  assert.deepEqual(scheme, ['pexi'])
  assert.ok(otherApps.length)
  for (const [, name] of otherApps) assert.ok(names('package').includes(name.split('.').at(-1)), name)
})

test('no copy of an Android phone holds the session', () => {
  const application = read('android/app/src/main/AndroidManifest.xml').querySelector('application')
  assert.equal(application.getAttribute('android:allowBackup'), 'false')
  const rules = application.getAttribute('android:dataExtractionRules').replace('@xml/', '')
  assert.equal(
    read(`android/app/src/main/res/xml/${rules}.xml`).querySelectorAll('device-transfer > exclude[domain=root]').length,
    1,
  )
})

test('both check the signatures of resource packages', () => {
  for (const file of ['android/app/src/main/assets/capacitor.config.json', 'ios/App/App/capacitor.config.json']) {
    assert.equal(JSON.parse(readFileSync(join(folder, file), 'utf8')).plugins.LiveUpdate.publicKey, 'key')
  }
})

test('iOS gives a reason in Chinese for all it asks, and knows link scheme and other apps', () => {
  const keys = [...read('ios/App/App/Info.plist').querySelectorAll('plist > dict > key')]
  const value = (name) => keys.find((key) => key.textContent === name)?.nextElementSibling?.textContent ?? ''
  for (const thing of ['LocationWhenInUse', 'Camera', 'PhotoLibrary', 'PhotoLibraryAdd', 'Microphone']) {
    assert.match(value(`NS${thing}UsageDescription`), /^用于.+。$/, thing)
  }
  assert.match(value('CFBundleURLTypes'), /\bpexi\b/)
  assert.equal(value('CFBundleDisplayName'), 'Quvaro')
  for (const [, , scheme] of otherApps)
    assert.match(value('LSApplicationQueriesSchemes'), new RegExp(`\\b${scheme}\\b`))
})

test('WeChat finds its way back into the app', () => {
  for (const name of ['WXEntryActivity', 'WXPayEntryActivity']) {
    assert.ok(
      read('android/app/src/main/AndroidManifest.xml').querySelector(`activity[android\\:name=".wxapi.${name}"]`),
      name,
    )
    assert.match(
      readFileSync(join(folder, `android/app/src/main/java/com/quvaro/app/wxapi/${name}.java`), 'utf8'),
      /extends WechatResponseActivity/,
    )
  }
  const schemes = [...read('ios/App/App/Info.plist').querySelectorAll('string')].map((element) => element.textContent)
  assert.ok(schemes.includes('wx0') && schemes.includes('pexi'))
  assert.match(readFileSync(join(folder, 'ios/App/App/App.entitlements'), 'utf8'), /applinks:real\.example/)
})
