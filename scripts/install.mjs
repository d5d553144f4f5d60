// Runs before `npm start` and `npm run check`: brings in what is missing, so that either works on a fresh clone.
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { createHash } from 'node:crypto'

const run = (command, ...args) =>
  spawnSync(command, args, { stdio: 'inherit', shell: process.platform === 'win32' }).status === 0
const exists = (command) => spawnSync(process.platform === 'win32' ? 'where' : 'which', [command]).status === 0

const mark = 'node_modules/.installed'
const lock = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex')
if (!existsSync(mark) || readFileSync(mark, 'utf8') !== lock) {
  if (!run('npm', 'ci', '--no-audit', '--no-fund')) process.exit(1)
  // Another version of the tools may find what the last one has not.
  rmSync('.cache/types.tsbuildinfo', { force: true })
  writeFileSync(mark, lock)
}

if (process.argv.includes('--browser')) {
  const { findChromium } = await import('./chromium.mjs')
  const hasWebkit = () => exists('WebKitWebDriver') && exists('Xvfb')
  if (!(findChromium() && hasWebkit()) && process.getuid?.() === 0 && exists('apt-get')) {
    // Some packages would ask something, and wait.
    process.env.DEBIAN_FRONTEND = 'noninteractive'
    const install = (...packages) => run('apt-get', 'install', '-y', '-q', ...packages)
    run('apt-get', 'update', '-q')
    // On Debian and its kin the browser comes with the fonts that pictures of Chinese pages need.
    if (!findChromium()) install('chromium', 'fonts-noto-cjk', 'fonts-noto-color-emoji')
    if (!hasWebkit()) install('--no-install-recommends', 'webkit2gtk-driver', 'xvfb')
  }
  if (!hasWebkit()) console.log('Without WebKit (Debian: webkit2gtk-driver, xvfb) no test sees the app as iPhones do.')
  if (!findChromium()) {
    console.error(
      'The browser tests need Chromium or Chrome. Install it (Debian: sudo apt-get install chromium, macOS: brew install --cask chromium)',
    )
    console.error('or name it: CHROMIUM=/path/to/chromium npm run check')
    process.exit(1)
  }
}
