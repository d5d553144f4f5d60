import { execFile } from 'node:child_process'
import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { standIns } from '../src/app/stand-ins'
import { faults } from './real-build'

const defaults = Object.entries(standIns('http://localhost'))
const real = Object.fromEntries(
  defaults.map(([name, standIn]) => [
    name,
    /^(http|ws):/.test(standIn) ? standIn.replace(/:.*/, 's://real.example/') : 'real',
  ]),
)

test.each([
  ['is missing', { VITE_AGENT_KEY: '' }, 'VITE_AGENT_KEY is missing'],
  ['is not encrypted', { VITE_BASE_URL: 'http://real.example/' }, 'VITE_BASE_URL has to begin with https://'],
  ['WeChat needs', { VITE_WECHAT_APP_ID: 'wx0' }, 'VITE_WECHAT_LINK has to begin with https://'],
  ['is no websocket', { VITE_CHAT_SOCKET: 'https://real.example/' }, 'VITE_CHAT_SOCKET has to begin with wss://'],
])('no production build with a setting that %s', (_, changes, fault) => {
  expect(faults({ ...real, ...changes })).toEqual([fault])
})

let folder: string
beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'build-'))
})
afterAll(() => rm(folder, { recursive: true }))

test('a production build holds no sample accounts, tools or keys of the sandbox', async () => {
  const build = (env: object) =>
    promisify(execFile)('npx', ['--no', 'vite', 'build', '--outDir', folder], {
      env: { ...process.env, NODE_ENV: 'production', ...env },
    })
  await expect(build({ VITE_APP_ENV: 'prod' })).rejects.toThrow('VITE_BASE_URL is missing')
  await build({ VITE_APP_ENV: 'prod', ...real })

  const files = (await readdir(folder, { recursive: true })).filter((name) => /\.(js|html|json)$/.test(name))
  const code = (await Promise.all(files.map((name) => readFile(join(folder, name), 'utf8')))).join('\n')
  expect(code.includes('https://real.example/')).toBe(true)
  const keys = defaults.map(([, standIn]) => standIn).filter((standIn) => !/^(http|ws):|^localhost$/.test(standIn))
  expect(
    [...keys, '1380000000', 'quvaro123', 'loginAs', 'control/', '/sandbox/'].filter((leftover) =>
      code.includes(leftover),
    ),
  ).toEqual([])
})
