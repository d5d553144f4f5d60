// Some plugins are published with what Xcode or Gradle refuses. This mends their copies in node_modules, so it has to run again whenever
// those are renewed.
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

const read = (...path) => readFileSync(join(...path), 'utf8')
const pathsIn = (folder) =>
  [...read(folder, 'Package.swift').matchAll(/path: "(.+?)"/g)].map(([, path]) => join(folder, path))

/** Xcode takes no package that names a folder which isn't there, and plugins leave out their tests. */
function addMissingFolders() {
  for (const folder of pathsIn('ios/App/CapApp-SPM').flatMap(pathsIn)) {
    if (existsSync(folder)) continue
    mkdirSync(folder, { recursive: true })
    writeFileSync(join(folder, 'None.swift'), '')
  }
}

/** One version of Android's build tools for all, and none of a server that newer versions of Gradle don't know. */
function alignBuilds() {
  const tools = /com\.android\.tools\.build:gradle:[\d.]+/
  const [ours] = tools.exec(read('android/build.gradle'))
  for (const [, folder] of read('android/capacitor.settings.gradle').matchAll(/new File\('(.+?)'\)/g)) {
    const file = join('android', folder, 'build.gradle')
    const text = read(file)
    const mended = text.replace(tools, ours).replace(/^\s*jcenter\(\)\n/m, '')
    if (mended !== text) writeFileSync(file, mended)
  }
}

export function mendPlugins() {
  addMissingFolders()
  alignBuilds()
}
