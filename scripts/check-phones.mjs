// Makes the phone projects in a folder of their own, and reads in them whether Xcode, Gradle, the stores and the plugins get what they want.
import assert from 'node:assert/strict'
import { execFileSync } from 'node:child_process'
import {
  cpSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { after, before, test } from 'node:test'
import { Window } from 'happy-dom'

const folder = mkdtempSync(join(tmpdir(), 'phones-'))
const text = (...file) => readFileSync(join(folder, ...file), 'utf8')
const read = (file) => new new Window().DOMParser().parseFromString(text(file), 'text/xml')

const android = 'android/app/src/main'
const manifest = () => read(`${android}/AndroidManifest.xml`)
const named = (tag) => [...manifest().querySelectorAll(tag)].map((element) => element.getAttribute('android:name'))

/** What the iPhone's project says under this key. */
const info = (name) =>
  [...read('ios/App/App/Info.plist').querySelectorAll('plist > dict > key')].find(
    ({ textContent }) => textContent === name,
  )?.nextElementSibling?.textContent ?? ''

const plugins = Object.keys(JSON.parse(readFileSync('package.json', 'utf8')).dependencies)
  .map((name) => resolve('node_modules', name))
  .filter((path) => existsSync(join(path, 'Package.swift')))
/** What the plugins' own files say, each thing once. */
const said = (file, pattern) => [
  ...new Set(
    plugins.flatMap((path) => [...readFileSync(join(path, file), 'utf8').matchAll(pattern)].map(([, one]) => one)),
  ),
]

before(() => {
  for (const file of [
    'package.json',
    'capacitor.config.ts',
    'phones.yaml',
    'wechat.yaml',
    'scripts',
    'src/views/page/app-logo.vue',
  ])
    cpSync(file, join(folder, file), { recursive: true })
  symlinkSync(resolve('node_modules'), join(folder, 'node_modules'))
  mkdirSync(join(folder, 'dist'))
  writeFileSync(join(folder, 'dist/index.html'), '<!doctype html>')
  writeFileSync(
    join(folder, 'dist/build.json'),
    JSON.stringify({
      kind: 'production',
      version: '2.0.3',
      server: 'https://real.example/',
      packageKey: 'key',
      wechat: { app: 'wx0', link: 'https://real.example/app/' },
    }),
  )
  execFileSync('node', ['scripts/phones.mjs'], { cwd: folder, stdio: ['ignore', 'ignore', 'inherit'] })
})
after(() => rmSync(folder, { recursive: true, force: true }))

test('the plugins get the permissions that they ask for, with a reason in Chinese on iOS', () => {
  const permissions = named('uses-permission')
  // Nobody needs the files of other apps, nor an alarm at the very second. Updates of the app install themselves.
  const wanted = said('README.md', /(android\.permission\.(?!\w*(?:STORAGE|MEDIA|ALARM))\w+)/g)
  for (const permission of [...wanted, 'android.permission.REQUEST_INSTALL_PACKAGES'])
    assert.ok(permissions.includes(permission), permission)
  const things = said('README.md', /(NS\w+UsageDescription)/g)
  assert.ok(things.length > 4)
  for (const thing of things) assert.match(info(thing), /^用于.+。$/, thing)
})

test("Apple's store reads why the plugins look at what it guards", () => {
  const privacy = text('ios/App/App/PrivacyInfo.xcprivacy')
  for (const kind of said('README.md', /(NSPrivacyAccessedAPICategory\w+)/g)) assert.ok(privacy.includes(kind), kind)
  assert.match(text('ios/App/App.xcodeproj/project.pbxproj'), /PrivacyInfo\.xcprivacy in Resources \*\/,/)
})

test("Apple's store takes no icon with an alpha channel", () => {
  const icon = readFileSync(join(folder, 'ios/App/App/Assets.xcassets/AppIcon.appiconset/AppIcon-512@2x.png'))
  assert.deepEqual([icon.readUInt32BE(16), icon.readUInt32BE(20), icon[25]], [1024, 1024, 2])
})

test('Xcode finds every folder that the packages name', () => {
  const pathsIn = (path) =>
    [...readFileSync(join(path, 'Package.swift'), 'utf8').matchAll(/path: "(.+?)"/g)].map(([, to]) => join(path, to))
  const folders = pathsIn(join(folder, 'ios/App/CapApp-SPM')).flatMap(pathsIn)
  assert.ok(folders.length)
  assert.deepEqual(
    folders.filter((path) => !existsSync(path)),
    [],
  )
})

test('Gradle builds all plugins by the same tools, for the phones that they are made for', () => {
  const variables = text('android/variables.gradle')
  const ours = (name) => new RegExp(`${name} = '?([\\d.]+)`).exec(variables)[1]
  assert.equal(said('android/build.gradle', /tools\.build:gradle:([\d.]+)/g).length, 1)
  for (const name of ['kotlin_version', 'minSdkVersion', 'compileSdkVersion']) {
    const theirs = said('android/build.gradle', new RegExp(`rootProject\\.ext\\.${name}\\b.*: '?([\\d.]+)`, 'g'))
    const newer = (one, other) => one.localeCompare(other, 'en', { numeric: true })
    assert.ok(newer(ours(name), theirs.sort(newer).at(-1)) >= 0, name)
  }
})

test('whatever the Android project names is there', () => {
  const library = resolve('node_modules/@capacitor/android/capacitor/src/main/res')
  const folders = [join(folder, android, 'res'), library].flatMap((res) =>
    readdirSync(res).map((name) => join(res, name)),
  )
  const files = folders.flatMap((path) => readdirSync(path).map((name) => join(path, name)))
  const sources = files.filter((file) => file.endsWith('.xml')).map((file) => readFileSync(file, 'utf8'))
  const config = JSON.parse(text(android, 'assets/capacitor.config.json')).plugins
  const names = [...sources, text(android, 'AndroidManifest.xml'), `"@drawable/${config.LocalNotifications.smallIcon}"`]
    .flatMap((source) => [...source.matchAll(/[">]@(\w+)\/([\w.]+)/g)])
    .filter(
      ([, kind, name]) =>
        !sources.some((source) => source.includes(`<${kind} name="${name}"`)) &&
        !files.some((file) => new RegExp(`/${kind}[\\w-]*/${name}\\.\\w+$`).test(file)),
    )
  assert.deepEqual([...new Set(names.map(([, ...name]) => name.join('/')))], [])
})

const otherApps = [
  ...readFileSync('src/platform/device/other-apps.ts', 'utf8').matchAll(/android: '([\w.]+)', ios: '(\w+):/g),
]

test('the app sees the other apps that it opens, and hears of its own links', () => {
  assert.ok(otherApps.length)
  for (const [, name, scheme] of otherApps) {
    assert.ok(named('queries > package').includes(name), name)
    assert.match(info('LSApplicationQueriesSchemes'), new RegExp(`\\b${scheme}\\b`))
  }
  assert.ok(manifest().querySelector('data[android\\:scheme="pexi"]'))
  assert.match(info('CFBundleURLTypes'), /\bpexi\b/)
})

test('no copy of an Android phone holds the session', () => {
  const application = manifest().querySelector('application')
  assert.equal(application.getAttribute('android:allowBackup'), 'false')
  const rules = application.getAttribute('android:dataExtractionRules').replace('@xml/', '')
  assert.equal(
    read(`${android}/res/xml/${rules}.xml`).querySelectorAll('device-transfer > exclude[domain=root]').length,
    1,
  )
})

test('both bear the version that was built, by which updates are offered', () => {
  assert.match(text('android/app/build.gradle'), /versionCode 20003\s+versionName "2\.0\.3"/)
  assert.match(text('ios/App/App.xcodeproj/project.pbxproj'), /MARKETING_VERSION = 2\.0\.3;/)
})

test('both check the signatures of resource packages', () => {
  for (const file of [`${android}/assets/capacitor.config.json`, 'ios/App/App/capacitor.config.json'])
    assert.equal(JSON.parse(text(file)).plugins.LiveUpdate.publicKey, 'key')
})

test('WeChat finds its way back into the app', () => {
  const [answering] = named('activity').filter((name) => name.endsWith('.WechatResponseActivity'))
  assert.ok(
    existsSync(`node_modules/@capgo/capacitor-wechat/android/src/main/java/${answering.replaceAll('.', '/')}.java`),
  )
  for (const name of ['WXEntryActivity', 'WXPayEntryActivity']) {
    const way = manifest().querySelector(
      `activity[android\\:name="${answering}"] ~ activity-alias[android\\:name=".wxapi.${name}"]`,
    )
    assert.equal(way?.getAttribute('android:targetActivity'), answering, name)
  }
  assert.match(info('CFBundleURLTypes'), /\bwx0\b/)
  assert.match(text('ios/App/App/App.entitlements'), /applinks:real\.example/)
  assert.equal(text('ios/App/App.xcodeproj/project.pbxproj').match(/OTHER_LDFLAGS = .*-ObjC/g)?.length, 2)
})
